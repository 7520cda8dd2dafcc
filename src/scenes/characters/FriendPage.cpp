/*
 * Shows one friend with figure, level, charms, ability and costumes, and handles levelling up,
 * choosing a companion and moving to the neighbours. ShowCharacter sets base_, the friend as such,
 * and ShowState then fills the page in parts; row_ is the costume that is shown and comes from
 * ShowCostume. Most methods use base_ without a check, so they need a ShowCharacter that
 * succeeded. The arrows follow order_, which Open fills and Close clears. The figure and the two
 * sequences belong to the friend on show and must be given back or stopped when that changes.
 */
#include "scenes/characters/FriendPage.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Abilities.h"
#include "rules/characters/CharacterLists.h"
#include "rules/characters/Characters.h"
#include "rules/characters/LevelUp.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "rules/goods/RewardManager.h"
#include "rules/shop/ShopManager.h"
#include "rules/stages/PlayState.h"
#include "scenes/characters/Names.h"
#include "scenes/characters/UICharacterSkillInfo.h"
#include "scenes/characters/Wardrobe.h"
#include "scenes/shop/ShopWays.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Grade.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/StarAdventure.h"
#include "tables/TableManager.h"
#include "ui/CharacterLooks.h"
#include "ui/FigureObject.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/Prices.h"
#include "ui/RefundRule.h"
#include "ui/TextColors.h"
#include "ui/Tooltips.h"
#include "ui/UIBaseTooltip.h"
#include "ui/UICharacterAbilityStat.h"
#include "ui/UICostUnit.h"
#include "ui/UIMoney.h"
#include "userdata/Reddots.h"
#include "userdata/UserData.h"

DESCRIBED(FriendPage)

using UserData::SavedCharacter;

namespace {
constexpr std::string_view TopText = "FRIEND_TOP";                                                // {0}.
constexpr std::string_view NeedsCharms = "FRIEND_NEEDS_CHARMS", SurplusText = "FRIEND_SURPLUS";   // {0}.
constexpr std::string_view TrialText = "FRIEND_ON_TRIAL", CostumesText = "FRIEND_COSTUMES_OWNED"; // {0}.
constexpr std::string_view MeetText = "FRIEND_MEET_{}";    // The number is that of a GetType.
constexpr std::string_view StarsText = "PROFILE_BY_STARS"; // {0}: how many.
constexpr std::string_view ChooseText = "FRIEND_CHOOSE", ChosenText = "FRIEND_CHOSEN";
constexpr std::string_view LevelUpSound = "level-up";
}

// ---- Life ----

void FriendPage::Open() {
    UICharacterBaseView::Open();
    stUIMoney->ResetForScene(SceneType::Character);
    stUIMoney->ShowCurrency(GoodsType::Gold, true);
    if (order_.empty()) { // Kept while the page is open, or a friend who grows would jump under the arrows.
        // Owned friends come first and the others after them, each part sorted by the sort that
        // the player chose.
        order_ = Characters::GetOwnedSorted(Characters::ChosenSort);
        std::ranges::copy(Characters::GetNotOwnedSorted(Characters::ChosenSort), std::back_inserter(order_));
    }
    SetShown(objLevelUpFx, false);
}

void FriendPage::Close() {
    UICharacterBaseView::Close();
    // An empty order makes the next Open sort again. With base_ gone, ShowState and MarkSeen do
    // nothing, and CharacterId gives 0.
    order_.clear();
    row_ = base_ = nullptr;
    Figures::Return(figure_);
}

bool FriendPage::HandleBack() {
    for (const auto& panel : panels) {
        // A panel that is still moving counts as open, so a quick second press does not fall
        // through to the scene. One press closes one panel, the first in the list, and true tells
        // the scene to stay.
        if (!panel->IsOpen() && !panel->IsMoving()) continue;
        panel->Close();
        return true;
    }
    return false;
}

void FriendPage::OnHidden() {
    for (const auto& panel : panels) panel->Hide(); // Who comes back from the shop sees the page.
    MarkSeen();
}

void FriendPage::MarkSeen() {
    if (!base_) return;
    // A friend with enough charms keeps the dot even after a visit, because there is still
    // something to do here.
    if (!Characters::GetLevelUpState(base_->Id).HasEnoughParts())
        UserData::RemoveReddot(ReddotType::Character, base_->Id);
    constexpr int seen = -1;
    if (UserData::GetPassTrialCharacterReddot() == base_->Id) UserData::SetPassTrialCharacterReddot(seen);
}

int FriendPage::CharacterId() const {
    // This is the id of the costume, not of the friend. ShowCharacter accepts both, since it
    // reduces the id to its group first.
    return row_ ? row_->Id : 0;
}

// ---- The friend ----

void FriendPage::ShowCharacter(int characterId) {
    // Must run before base_ changes, as it concerns the friend that the player is leaving.
    MarkSeen();
    base_ = Table::Character.TryGetActiveCharacterById(Characters::GetGroupId(characterId));
    // Without a costume from before, ShowCostume sees a change and spawns the new figure.
    row_ = nullptr;
    // The grade is checked here because ShowCostume reads its row without asking again. After a
    // Close, CharacterScene finds the page inactive and returns to the list.
    if (!base_ || !Table::Grade.TryGetGradeById(base_->Grade)) return Close();
    StopSequence(notice_); // It was about the friend before, as any toast and tooltip.
    SetShown(labelNotify, false);
    PopupScene::ReleaseToast();
    PopupScene::ClearTooltip();
    // Open panels still hold the friend before, so they are opened again with the new id.
    if (uiPanelSelectSkin->IsOpen()) OpenWardrobe();
    if (uiCharacterSkillInfo->IsOpen()) uiCharacterSkillInfo->Open(base_->Id);
    ShowNow();
}

void FriendPage::ShowState() {
    if (!base_) return;
    // Comes first because it sets row_, which ShowCompanion needs below.
    ShowCostume();
    ShowLevel();
    ShowAbility();
    ShowTrial();
    ShowCompanion();
    SetShown(stUIMoney, SavedCharacter::IsOwned(base_->Id));
    // The dot invites to open the wardrobe, so it is hidden while that is already there.
    const bool isInWardrobe = uiPanelSelectSkin->GetObject()->IsActiveSelf();
    SetShown(objSkinBtnReddot, !isInWardrobe && SavedCharacter::CheckCharacterSkinReddot(base_->Id));
    SetShown(objTrialReddot, SavedCharacter::CheckCharacterPassReddot(base_->Id));
}

void FriendPage::ShowCostume() {
    const auto* worn = Table::Character.TryGetActiveCharacterById(Characters::GetShownId(base_->Id));
    // If the shown costume has no active row, the base look takes its place, so row_ is set from
    // here on.
    const auto* before = std::exchange(row_, worn ? worn : base_);
    // A refresh with the same costume keeps the figure, so its animation is not interrupted.
    if (row_ != before) ShowFigure();
    // There may be no figure if spawning failed, and the rest of the page works without it.
    if (figure_) figure_->SetGrey(!Characters::IsThere(base_->Id));
    labelName->SetText(Say(row_->Locale));
    labelGrade->SetText(Say(Table::Grade.TryGetGradeById(base_->Grade)->Locale));
    labelIntroduce->SetText(Say(base_->Desc));
    spriteGrade->SetSpriteName(CharacterLooks::BadgeOfGrade(base_->Grade));
    spriteGrade->SetDisabledLook(!SavedCharacter::IsOwned(base_->Id));
    spriteStonePiece->SetSpriteName(CharacterLooks::PartOfGrade(base_->Grade));
}

void FriendPage::ShowFigure() {
    Figures::Return(figure_);
    // The effect was played for the figure that has just been returned.
    StopSequence(levelUp_);
    SetShown(objLevelUpFx, false);
    figure_ = Figures::Spawn(row_->ChrPrefabs, transCharPos,
                             {.scale = TableManager::GetConstFloat(ConstKey::FriendFigureScale, 1), .hasSounds = true});
    if (figure_) figure_->Play(CharacterAniState::Front_Special);
}

void FriendPage::ShowLevel() {
    const bool isOwned = SavedCharacter::IsOwned(base_->Id);
    const LevelUpState state = Characters::GetLevelUpState(base_->Id);
    labelLevel->SetText(Say(FriendText::Level, state.level));
    // No next level means that the top is reached. An owned friend shows either the top label or
    // the button, and a friend who is not owned shows neither.
    SetShown(labelLevelMax, isOwned && !state.next);
    SetShown(buttonLevelUp, isOwned && state.next);
    SetShown(labelLevelUp, isOwned && state.next);
    refundRule->SetVisible(isOwned && state.next);
    // Only the look changes: the button still takes the press, and OnClicked_LevelUp answers it
    // with a notice about the missing charms.
    buttonLevelUp->Get<SpriteWidget>()->SetDisabledLook(!state.HasEnoughParts());
    SetShown(objGaugeUp, isOwned && state.HasEnoughParts());
    ShowWayToMeet();
    ShowCharms(state);
}

void FriendPage::ShowWayToMeet() {
    const bool isOwned = SavedCharacter::IsOwned(base_->Id);
    // Friends who come from stars count as having a way at once; for the others HasWayToMeet
    // decides.
    const bool hasWay = !isOwned && (base_->AcquireType == ::GetType::Star || HasWayToMeet());
    SetShown(buttonNeedUnlock, hasWay);
    // The number is put into the key first, and the finished key is then looked up as a text.
    if (hasWay) buttonNeedUnlock->GetBelow<Label>(true)->SetText(Say(fmt::format(MeetText, int(base_->AcquireType))));
    const auto* step = base_->AcquireType == ::GetType::Star
                           ? Table::StarAdventure.TryGetActiveStarAdventureById(base_->GetTableId)
                           : nullptr;
    // The condition appears in one of two places: next to the button if there is a way, or alone
    // if there is none. A known star step gives the number of stars, otherwise the friend's own
    // text is used. For an owned friend both labels are empty.
    labelGetCondition->SetText(!hasWay ? "" : step ? Say(StarsText, step->Point) : Say(base_->LocaleAcquire));
    labelOnlyCondition->SetText(isOwned || hasWay ? "" : Say(base_->LocaleAcquire));
}

void FriendPage::ShowCharms(const LevelUpState& state) {
    labelPieceGauge->SetColor(CharacterLooks::ColorOfGauge(!state.next));
    if (state.next) {
        labelPieceGauge->SetText(fmt::format("{}/{}", state.parts, state.next->PartCount));
        // The bar stops at full while the label shows the true count: 15 of 20 fills 0.75 of it,
        // and 30 of 20 fills it once. The lower limit of 1 keeps a part count of 0 from dividing
        // by zero.
        spritePieceGauge->SetValue(std::min(float(state.parts) / float(std::max(state.next->PartCount, 1)), 1.0f));
        cost->SetCost(GoodsType::Gold, state.next->ReqGold);
        Prices::ShowReady(*buttonLevelUp->GetBelow<Label>(true), state.HasEnoughParts());
    } else {
        labelPieceGauge->SetText(Say(TopText));
        spritePieceGauge->SetValue(1);
    }
}

void FriendPage::ShowAbility() {
    const auto* ability = Table::CharacterAbility.TryGetCharacterAbilityById(base_->Ability);
    // The level that the player owns counts here, and a level lent by the pass is left to
    // ShowTrial.
    const int level = Characters::GetOwnedLevel(base_->Id);
    const auto info = Abilities::GetInfo(base_->Id, level, IngameType::None);
    // Without the row or its values the former texts stay, and nothing below is updated.
    if (!ability || !info) return;
    spriteSkillIcon->SetSpriteName(ability->Icon);
    labelCurAbility->SetText(CharacterLooks::DescribeAbility(base_->Id, level));
    const bool hasNext = Characters::GetLevelUpState(base_->Id).next != nullptr;
    SetShown(objNext, hasNext);
    // The next level is described only if there is one, as level + 1 would otherwise lie beyond
    // the table of levels.
    labelNextAbility->SetText(hasNext ? CharacterLooks::DescribeAbility(base_->Id, level + 1) : "");

    constexpr float besideIcon = 10;
    const size_t costumes = SavedCharacter::GetCharacterSkins(base_->Id).size();
    const bool canWearThem = Characters::IsThere(base_->Id);
    SetShown(spriteSkinIcon, costumes > 0);
    spriteSkinIcon->SetDisabledLook(!canWearThem);
    const std::string bonus = Say(ability->SkinLocale, Abilities::FormatAbilityValue(info->skinBonus));
    labelSkinEquipInfo->SetText(fmt::format("{}  {}", Say(CostumesText, costumes), bonus));
    labelSkinEquipInfo->SetColor(costumes > 0 && canWearThem ? TextColor::Good : TextColor::Soft);
    // The text moves right by 10 to make room for the icon, and back to 0 when there are no
    // costumes and the icon is hidden.
    labelSkinEquipInfo->GetObject()->SetLocalPosition({costumes > 0 ? besideIcon : 0, -1, 0});
    ShowBonusIcons(objBonusStageType, *base_);
    // Comes last, after the texts and the visible parts that the layout has to arrange have
    // changed.
    tableSkillInfo->RepositionNow();
}

// The ability of a friend that the pass lends to the player, at its best.
void FriendPage::ShowTrial() {
    const bool isOnTrial = Passes::IsTrialCharacter(base_->Id);
    SetShown(labelTrialAbility, isOnTrial);
    const int level = Characters::GetLevelForPlay(base_->Id);
    if (isOnTrial) labelTrialAbility->SetText(Say(TrialText, CharacterLooks::DescribeAbility(base_->Id, level)));
}

void FriendPage::ShowCompanion() {
    // Compared by costume: if the companion wears another one than the page shows, the button
    // offers the choice again. The rays below compare by friend, so they stay lit in that case.
    const bool isCompanion = UserData::GetMainCharacterId() == row_->Id;
    buttonSelected->SetEnabled(SavedCharacter::IsOwned(base_->Id));
    buttonSelected->GetObject()->GetBelow<Label>(true)->SetText(Say(isCompanion ? ChosenText : ChooseText));
    SetShown(objCharacterSelected, isCompanion);
    // Grades count from 1 and the list from 0, so grade 3 lights the entry at index 2 and the
    // others are switched off.
    for (int i = 0; i < int(objGradeRays.size()); ++i)
        SetShown(objGradeRays[size_t(i)],
                 i == base_->Grade - 1 && Characters::IsSameBase(UserData::GetMainCharacterId(), base_->Id));
}

// ---- Growing ----

void FriendPage::OnClicked_LevelUp() {
    SoundManager::PlayButtonSound();
    // Read anew at the press, because charms may have changed since the page was filled. Charms
    // are checked before gold, so a player who lacks both hears about the charms and is not sent
    // to the shop.
    const LevelUpState state = Characters::GetLevelUpState(base_->Id);
    if (!state.HasEnoughParts()) return ShowNotice(Say(NeedsCharms));
    const int price = state.next->ReqGold;
    if (RewardManager::GetGold() < price)
        return ShopWays::OpenNotEnoughGoodsPopup(ShopTab::Gold, ShopEntryType::Character, price, 0);
    // The result is empty if the level did not rise, and then neither animation nor effect may
    // play. Otherwise it holds the surplus, which is worth a notice only above 0.
    const auto surplus = Characters::LevelUp(base_->Id);
    if (!surplus) return;
    if (figure_) figure_->Play(CharacterAniState::Front_Special);
    if (*surplus > 0) ShowNotice(Say(SurplusText, *surplus));
    // An earlier run would otherwise hide the effect of this one after its own two seconds.
    StopSequence(levelUp_);
    StartSequence(levelUp_, PlayLevelUp());
}

Sequence FriendPage::PlayLevelUp() {
    constexpr float seconds = 2;
    SoundManager::PlaySound(LevelUpSound);
    // Switched off before the part for the grade is chosen, so the effect starts afresh and with
    // the right part even if it was still visible.
    SetShown(objLevelUpFx, false);
    for (int i = 0; i < int(objGradeLevelUpFx.size()); ++i)
        SetShown(objGradeLevelUpFx[size_t(i)], i == base_->Grade - 1);
    SetShown(objLevelUpFx, true);
    co_await Seconds(seconds);
    SetShown(objLevelUpFx, false);
}

void FriendPage::ShowNotice(std::string_view text) {
    // While a notice is on show, a further text is dropped, so repeated presses do not start it
    // over. ShowCharacter stops the sequence, which makes room for a notice about the next friend.
    if (notice_) return;
    labelNotify->SetText(text);
    StartSequence(notice_, PlayNotice());
}

Sequence FriendPage::PlayNotice() {
    constexpr float growing = 0.3f, staying = 2;
    SceneObject* notice = labelNotify->GetObject();
    notice->SetActive(true);
    TweenScale::Begin(notice, growing, {0, 0, 1}, {1, 1, 1})->method = Easing::BounceIn;
    // The wait includes the growing, so the notice is gone 2.3 seconds after it appeared.
    co_await Seconds(growing + staying);
    notice->SetActive(false);
}

// ---- Other buttons ----

void FriendPage::OnClicked_Select() {
    SoundManager::PlayButtonSound();
    // Choosing the same costume again would set the flags below and save for nothing.
    if (UserData::GetMainCharacterId() == row_->Id) return;
    UserData::SetMainCharacter(row_->Id);
    // Set after the new companion is stored, so whoever reacts to the flags reads the new id.
    RewardManager::CharacterDataChanged = PlayState::MainCharacterChanged = true;
}

void FriendPage::OnClicked_RightArrow() {
    SoundManager::PlayButtonSound();
    MoveCharacter(1);
}
void FriendPage::OnClicked_LeftArrow() {
    SoundManager::PlayButtonSound();
    MoveCharacter(-1);
}

void FriendPage::MoveCharacter(int delta) {
    const int count = int(order_.size());
    const auto found = std::ranges::find(order_, base_->Id);
    // An empty order would lead to a division by zero in the next line.
    if (count == 0) return;
    // Adding the count keeps the left side from going negative, as % in C++ keeps the sign. With
    // five friends, left from index 0 gives (0 - 1 + 5) % 5 = 4, and right from index 4 gives (4 +
    // 1 + 5) % 5 = 0.
    ShowCharacter(order_[size_t((int(found - order_.begin()) + delta + count) % count)]);
}

void FriendPage::OnClicked_SkillInfo() {
    SoundManager::PlayButtonSound();
    PopupScene::ClearTooltip(); // A tooltip would cover the table.
    MarkSeen();
    uiCharacterSkillInfo->Open(base_->Id);
}

void FriendPage::OnClicked_SkinView() {
    SoundManager::PlayButtonSound();
    OpenWardrobe();
}

void FriendPage::OpenWardrobe() {
    // Also called by CharacterScene right after opening, when the page may have closed itself and
    // has no friend.
    if (base_) uiPanelSelectSkin->Open(base_->Id, {this, &FriendPage::OnSelectSkinUnit});
}

void FriendPage::OnClicked_AbilityTooltip() {
    SoundManager::PlayButtonSound();
    const auto* ability = Table::CharacterAbility.TryGetCharacterAbilityById(base_->Ability);
    if (!ability) return;
    std::string text = CharacterLooks::DescribeAbilityPlace(*ability);
    // Adds a line for each mode with a bonus, below the description of where the ability works.
    for (const IngameType mode : base_->BonusIngameType)
        text += "\n" + Say(fmt::format(FriendText::Bonus, int(mode)),
                           CharacterLooks::GetAbilityText(*ability, base_->GetBonusIngameValue(mode)));
    UIBaseTooltip::ShowText(transformAbilityTooltip, mainCamera, TooltipArrow::DownLeft, text);
}

void FriendPage::OnClicked_QelStoneTooltip() {
    SoundManager::PlayButtonSound();
    Tooltips::ShowReward(TooltipArrow::DownRight, DataGroupType::Characterpart, base_->Id, transformQelStoneTooltip,
                         mainCamera);
}

void FriendPage::OnClicked_NeedUnlock() {
    SoundManager::PlayButtonSound();
    // Only friends won by stars have a scene to go to from here; the others are handled by
    // TellHowToMeet.
    if (base_->AcquireType != ::GetType::Star) return TellHowToMeet();
    const int openStage = TableManager::GetConstInt(ConstKey::StarAdventureOpenStage);
    // Before that stage is reached, the player learns which one opens the scene instead of being
    // taken there.
    if (UserData::GetMaxStageId() < openStage) return PopupScene::ShowToast(Say(FriendText::Opens, openStage));
    // The scene gets the position in Steps, not the id: the third step is passed as 2. An id that
    // is not in the list opens nothing.
    const auto step = std::ranges::find(Table::StarAdventure.Steps, base_->GetTableId, &Table::tb_StarAdventure::Id);
    if (step != Table::StarAdventure.Steps.end())
        SceneEscapeEventManager::Open(SceneType::StarAdventure,
                                      SceneParam{int(step - Table::StarAdventure.Steps.begin())});
}
