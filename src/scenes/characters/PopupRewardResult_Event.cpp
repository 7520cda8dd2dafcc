/*
 * Shows granted rewards in one of several forms, with a closed box in front of them when the
 * result calls for it. Setup picks the form and the box, and a tap reaches CloseStep, which opens
 * the box and has ShowResult lay out the gifts when the animation ends. A later tap closes the
 * popup. The steps share form_, box_, isOpening_ and lines_, which CleanUp resets.
 */
#include "scenes/characters/PopupRewardResult_Event.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "rules/characters/Characters.h"
#include "scenes/characters/Names.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/Texts.h"
#include "ui/FigureObject.h"
#include "ui/Parts.h"
#include "ui/RewardResults.h"
#include "ui/ScreenHelpers.h"
#include "ui/UIAnimations.h"
#include "userdata/UserData.h"
#include "util/PoolManager.h"

DESCRIBED(RewardResultForm)
DESCRIBED(PopupRewardResult_Event)

namespace {
// Each gift beyond five takes 35 from the cell width, down to 140. Seven gifts get 250 - 35 * 2 =
// 180, while nine would get 110 and so stay at 140.
constexpr int CellWidth = 250, NarrowerPerLine = 35, LinesAtFullWidth = 5, NarrowestCell = 140;
constexpr std::string_view PlainBoxAtlas = "Items", PlainBox = "Box_1_Closed", EventAtlas = "Event";

bool IsCharacter(const RewardInfo& line) {
    return line.type == DataGroupType::Character;
}
}

// Both attendance bonuses share one form, and a type without a case of its own falls back to
// Normal.
PopupRewardResult_Event::FormKind PopupRewardResult_Event::GetFormKind(RewardResultFormType type) {
    using enum RewardResultFormType;
    switch (type) {
    case Event_Coffee: return FormKind::Coffee;
    case Event_Attend: return FormKind::AttendanceNormal;
    case Event_AttendBonus:
    case Event_AttendLastBonus: return FormKind::AttendanceBonus;
    case Event_OneTimeReward: return FormKind::OneTimeReward;
    case Event_CouponReward: return FormKind::CouponReward;
    case Event_BlockMaking: return FormKind::BlockMaking;
    case Event_ServerReward: return FormKind::ServerReward;
    case Event_NormalBox: return FormKind::NormalBox;
    case Event_DiceEvent: return FormKind::DiceEventReward;
    default: return FormKind::Normal;
    }
}

void PopupRewardResult_Event::Setup(RewardResultFormType type, std::string_view titleKey, std::string_view subtitleKey,
                                    RewardLines lines) {
    kind_ = GetFormKind(type);
    // The kind's number is the index, so the forms must stand in the order of FormKind. A kind
    // beyond the end, or an empty place, gives null and the popup closes below.
    form_ = size_t(kind_) < _arrayResultForm.size() ? _arrayResultForm[size_t(kind_)].Get() : nullptr;
    for (const auto& form : _arrayResultForm) SetShown(form, form == form_);
    if (!form_) return OnClose(true);
    HoldScreen(RewardSound::Shimmer);

    // May leave the list empty; ShowResult then closes the popup after the box has opened.
    if (type == RewardResultFormType::Event_AttendLastBonus) std::erase_if(lines, IsCharacter); // revealed afterwards
    lines_ = std::move(lines);
    GameUtil::SetLocaleText(form_->LabelTitle, titleKey.empty() ? ResultText::Title : titleKey);
    SetShown(form_->LabelSub, !subtitleKey.empty());
    if (!subtitleKey.empty()) GameUtil::SetLocaleText(form_->LabelSub, subtitleKey);

    isOpening_ = false;
    if (_eventBoxOpenAnimation)
        _eventBoxOpenAnimation->SetBoxType(type == RewardResultFormType::Event_AttendLastBonus ? EventBoxType::LastBonus
                                                                                               : EventBoxType::Normal);
    // With no box this lays out the gifts at once, so form_, kind_ and lines_ must be set by now.
    ShowBox(form_->IsSkipBoxAnimation ? Box::None : ChooseBox(type, lines_));
    if (form_->IsShowCharacter) ShowFigure(kind_ == FormKind::CouponReward);
    PlayOpenTween();
}

PopupRewardResult_Event::Box PopupRewardResult_Event::ChooseBox(RewardResultFormType type, const RewardLines& lines) {
    using enum RewardResultFormType;
    if (type == Event_AttendBonus || type == Event_AttendLastBonus) return Box::Event;
    // A character among the gifts rules out a box, whatever item the result came from.
    if (lines.empty() || std::ranges::any_of(lines, IsCharacter)) return Box::None;
    // The item that gave the gifts is asked of RewardManager, since the lines hold only what came
    // out of it.
    const auto* item = RewardManager::GetResultDataGroup() == DataGroupType::Item
                           ? Table::Item.TryGetItemById(RewardManager::GetResultId())
                           : nullptr;
    // Without such an item, two or more gifts share the plain box and a single one is shown
    // openly.
    if (!item) {
        _boxOpenAnimation->SetBoxSprites(PlainBoxAtlas, PlainBox);
        return lines.size() > 1 ? Box::Plain : Box::None;
    }
    if (!item->IsBoxItem && item->Type != ItemType::Package) return Box::None;
    // Box items from an atlas whose name begins with "Event" fall through to the event box, as
    // packages do.
    if (item->IsBoxItem && !item->Atlas.starts_with(EventAtlas)) {
        _boxOpenAnimation->SetBoxSprites(item->Atlas, item->Icon);
        return Box::Plain;
    }
    _eventBoxOpenAnimation->SetCustomBox(item->Atlas, item->Icon); // a package has no open picture
    return Box::Event;
}

void PopupRewardResult_Event::ShowBox(Box box) {
    box_ = box;
    SetShown(_boxOpenAnimation, box == Box::Plain);
    SetShown(_eventBoxOpenAnimation, box == Box::Event);
    if (box == Box::None) return ShowResult();
    // Takes away units left in the grid, so that no gifts are seen beside the closed box.
    RemoveUnits(form_->grid_Result);
    if (box == Box::Plain) _boxOpenAnimation->Play(BoxAnimState::Open);
    if (box == Box::Event) _eventBoxOpenAnimation->Play(EventBoxState::Idle);
    GameUtil::SetLocaleText(_labelClickDesc, ResultText::TapToOpen);
    SetShown(_labelClickDesc, true);
}

void PopupRewardResult_Event::ShowResult() {
    // Clears box_ but remembers whether there was one, so that the next tap closes the popup
    // instead of opening a box again.
    const bool wasInBox = std::exchange(box_, Box::None) != Box::None;
    isOpening_ = false;
    if (lines_.empty() && wasInBox) return OnClose(true);
    // These two forms keep the full cell width however many gifts there are.
    const bool isWide = kind_ == FormKind::ServerReward || kind_ == FormKind::DiceEventReward;
    const int more = isWide ? 0 : std::max(0, int(lines_.size()) - LinesAtFullWidth);
    form_->grid_Result->cellWidth = float(std::max(CellWidth - NarrowerPerLine * more, NarrowestCell));
    ShowUnits(form_->grid_Result, _objRewardResultSlot, lines_, true);
    SoundManager::PlaySound(RewardSound::Appears);
    GameUtil::SetLocaleText(_labelClickDesc, ResultText::TapToClose);
    SetShown(_labelClickDesc, true);
}

void PopupRewardResult_Event::ShowFigure(bool isHappy) {
    const auto* row = Table::Character.TryGetActiveCharacterById(UserData::GetMainCharacterId());
    // The figure is only decoration: without a row or a spawned object the rewards are still
    // shown.
    if (!row) return;
    figure_ = GameUtil::SpawnFigureCharacter(row->ChrPrefabs, 1, _transformCharacterPos, true, false, true, false);
    if (!figure_) return;
    figure_->SetSortingLayer(EnumText(SortingLayer::UIFigure));
    figure_->Play(isHappy ? CharacterAniState::Side_Happy_L : CharacterAniState::Side_Hello_L, {}, true);
}

void PopupRewardResult_Event::CloseStep(bool IsCallBackPlay) {
    // Taps are dropped while a box opens, and also until the plain box has come to rest after its
    // entrance.
    if (isOpening_ || (box_ == Box::Plain && !_boxOpenAnimation->IsIdle())) return;
    if (box_ != Box::None) {
        // Set before the animation starts, because ShowResult clears it at the end. A second tap
        // in between would otherwise start the opening again.
        isOpening_ = true;
        SetShown(_labelClickDesc, false);
        const Action show{this, &PopupRewardResult_Event::ShowResult};
        return box_ == Box::Plain ? _boxOpenAnimation->Play(BoxAnimState::Close, show)
                                  : _eventBoxOpenAnimation->Play(EventBoxState::Open, show);
    }
    // With the box gone, a tap closes the popup only once no gift in the grid is still appearing
    // or changing.
    if (!form_ || !IsAnyBusy(form_->grid_Result)) RewardPopup::CloseStep(IsCallBackPlay);
}

void PopupRewardResult_Event::CleanUp() {
    RewardPopup::CleanUp();
    // Emptying figure_ first means that a second CleanUp can't return the same figure twice.
    if (FigureObject* figure = std::exchange(figure_, {})) PoolManager::Despawn(figure->GetObject());
    // Needs the form's grid, so form_ is set to null only after this.
    if (form_) RemoveUnits(form_->grid_Result);
    lines_.clear();
    box_ = Box::None;
    isOpening_ = false;
    form_ = nullptr;
}
