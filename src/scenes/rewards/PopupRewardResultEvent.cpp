/*
 * Shows the gifts of an event in the form that belongs to its type, from a box where one fits.
 * Setup picks form and box, and ShowBox either goes straight on to ShowResult or waits for a tap.
 * Taps arrive in CloseStep: the first opens the box, whose animation ends in ShowResult, and a
 * later one closes the popup. box_ and isOpening_ tell which of these stages has been reached.
 */
#include "scenes/rewards/PopupRewardResultEvent.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "scenes/rewards/Names.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/Texts.h"
#include "ui/FigureObject.h"
#include "ui/Parts.h"
#include "ui/RewardResults.h"
#include "ui/UIAnimations.h"
#include "userdata/UserData.h"

DESCRIBED(RewardResultForm)
DESCRIBED(PopupRewardResultEvent)

namespace {
// Up to 5 gifts get cells of 250. Each further one takes off 35: 7 gifts give 250 - 2 * 35 = 180,
// 8 give 145, and from 9 on the floor of 140 holds.
constexpr int CellWidth = 250, NarrowerPerLine = 35, LinesAtFullWidth = 5, NarrowestCell = 140;
constexpr std::string_view PlainBox = "Box_1_Closed", EventAtlas = "Event";

bool IsCharacter(const RewardInfo& line) {
    return line.type == DataGroupType::Character;
}
}

// The result is used as an index into arrayResultForm. Types without a case of their own share the
// Normal form.
PopupRewardResultEvent::FormKind PopupRewardResultEvent::GetFormKind(RewardResultFormType type) {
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

void PopupRewardResultEvent::Setup(RewardResultFormType type, std::string_view titleKey, std::string_view subtitleKey,
                                   RewardLines lines) {
    kind_ = GetFormKind(type);
    // A list too short for the kind gives null, and the popup then closes before it holds the
    // screen.
    form_ = size_t(kind_) < arrayResultForm.size() ? arrayResultForm[size_t(kind_)].Get() : nullptr;
    for (const auto& form : arrayResultForm) SetShown(form, form == form_);
    if (!form_) return OnClose();
    HoldScreen(RewardSound::Shimmer);

    // Friends are revealed afterwards.
    if (type == RewardResultFormType::Event_AttendLastBonus) std::erase_if(lines, IsCharacter);
    lines_ = std::move(lines);
    Texts::SetLocaleText(form_->labelTitle, titleKey.empty() ? ResultText::Title : titleKey);
    SetShown(form_->labelSub, !subtitleKey.empty());
    if (!subtitleKey.empty()) Texts::SetLocaleText(form_->labelSub, subtitleKey);

    isOpening_ = false;
    // The look of the event box has to be set before ShowBox starts its animation.
    if (eventBoxOpenAnimation)
        eventBoxOpenAnimation->SetBoxType(type == RewardResultFormType::Event_AttendLastBonus ? EventBoxType::LastBonus
                                                                                              : EventBoxType::Normal);
    // A form that skips the animation does not consult ChooseBox, not even for an attendance
    // bonus.
    ShowBox(form_->isSkipBoxAnimation ? Box::None : ChooseBox(type, lines_));
    if (form_->isShowCharacter) ShowFigure(kind_ == FormKind::CouponReward);
    PlayOpenTween();
}

PopupRewardResultEvent::Box PopupRewardResultEvent::ChooseBox(RewardResultFormType type, const RewardLines& lines) {
    using enum RewardResultFormType;
    // Decided before the list is looked at, so these come in a box even when it is empty.
    if (type == Event_AttendBonus || type == Event_AttendLastBonus) return Box::Event;
    if (lines.empty() || std::ranges::any_of(lines, IsCharacter)) return Box::None;
    // The source of the gifts is not among the arguments: it is read from RewardResults, and only
    // an item can name a box.
    const auto* item = RewardResults::GetDataGroup() == DataGroupType::Item
                           ? Table::Item.TryGetItemById(RewardResults::GetId())
                           : nullptr;
    if (!item) {
        boxOpenAnimation->SetBoxSprites(PlainBox);
        // Without a source item, two gifts or more come in the plain box, while a single one is
        // shown openly.
        return lines.size() > 1 ? Box::Plain : Box::None;
    }
    if (!item->IsBoxItem && item->Type != ItemType::Package) return Box::None;
    // Box items from other atlases use the plain box with their own icon. What passes this point
    // is a package or a box item of an event atlas, and both take the event box.
    if (item->IsBoxItem && !item->Atlas.starts_with(EventAtlas)) {
        boxOpenAnimation->SetBoxSprites(item->Icon);
        return Box::Plain;
    }
    eventBoxOpenAnimation->SetCustomBox(item->Atlas, item->Icon); // A package has no open picture.
    return Box::Event;
}

void PopupRewardResultEvent::ShowBox(Box box) {
    box_ = box;
    SetShown(boxOpenAnimation, box == Box::Plain);
    SetShown(eventBoxOpenAnimation, box == Box::Event);
    if (box == Box::None) return ShowResult();
    // The grid may still hold units of an earlier showing, which would be seen beside the shut
    // box.
    RemoveUnits(form_->gridResult);
    // Open is the entrance of a box that is still shut; the tap plays Close. The event box idles
    // until its tap plays Open.
    if (box == Box::Plain) boxOpenAnimation->Play(BoxAnimState::Open);
    if (box == Box::Event) eventBoxOpenAnimation->Play(EventBoxState::Idle);
    Texts::SetLocaleText(labelClickDesc, ResultText::TapToOpen);
    SetShown(labelClickDesc, true);
}

void PopupRewardResultEvent::ShowResult() {
    // Notes whether a box stood here and marks it as gone in one step, so that the next CloseStep
    // goes on to closing.
    const bool wasInBox = std::exchange(box_, Box::None) != Box::None;
    isOpening_ = false;
    // Happens when the last bonus held nothing but characters, which Setup has taken out: the box
    // opens and the popup ends. Without a box an empty list does not close it.
    if (lines_.empty() && wasInBox) return OnClose();
    // These two forms keep the full cell width, however many gifts there are.
    const bool isWide = kind_ == FormKind::ServerReward || kind_ == FormKind::DiceEventReward;
    const int more = isWide ? 0 : std::max(0, int(lines_.size()) - LinesAtFullWidth);
    form_->gridResult->cellWidth = float(std::max(CellWidth - NarrowerPerLine * more, NarrowestCell));
    ShowUnits(form_->gridResult, objRewardResultSlot, lines_, true);
    SoundManager::PlaySound(RewardSound::Appears);
    OfferToClose(labelClickDesc);
}

void PopupRewardResultEvent::ShowFigure(bool isHappy) {
    const auto* row = Table::Character.TryGetActiveCharacterById(UserData::GetMainCharacterId());
    // Without a row for the main character the gifts are shown all the same, only without a
    // figure.
    if (!row) return;
    figure_ = Figures::Spawn(row->ChrPrefabs, transformCharacterPos,
                             {.facesLeft = true, .facesFront = false, .hasSounds = true});
    if (!figure_) return;
    figure_->SetSortingLayer(EnumText(SortingLayer::UIFigure));
    figure_->PlayLooping(isHappy ? CharacterAniState::Side_Happy_L : CharacterAniState::Side_Hello_L);
}

void PopupRewardResultEvent::CloseStep(bool callBack) {
    // Swallows taps while a box is opening, and those during the entrance of the plain box.
    if (isOpening_ || (box_ == Box::Plain && !boxOpenAnimation->IsIdle())) return;
    if (box_ != Box::None) {
        // Set before the animation starts, so a second tap cannot start it again. box_ keeps its
        // value until ShowResult runs at the end.
        isOpening_ = true;
        SetShown(labelClickDesc, false);
        const Action show{this, &PopupRewardResultEvent::ShowResult};
        return box_ == Box::Plain ? boxOpenAnimation->Play(BoxAnimState::Close, show)
                                  : eventBoxOpenAnimation->Play(EventBoxState::Open, show);
    }
    // The popup stays while a unit has a replacement pending or the first look lasts. form_ is
    // null if Setup found no form, and then nothing holds it back.
    if (!form_ || !IsAnyBusy(form_->gridResult)) RewardPopup::CloseStep(callBack);
}

void PopupRewardResultEvent::CleanUp() {
    RewardPopup::CleanUp();
    Figures::Return(figure_);
    // Must come before form_ is cleared, since the grid is reached through it.
    if (form_) RemoveUnits(form_->gridResult);
    lines_.clear();
    box_ = Box::None;
    isOpening_ = false;
    form_ = nullptr;
}
