/*
 * Shows one granted reward and, for charms, plays them into a gauge or turns them into gold.
 * SetRewardInfo stores the line and OnShown starts the display afresh, so a line may be set before
 * or after the object becomes active. The sequence for charms lowers comingCharms_, while
 * ShowState draws the gauge from the saved state minus the charms still on their way in the units
 * for the same id. OnHidden drops the reward, so SetRewardInfo has to come again before the next
 * showing.
 */
#include "ui/PopupResultUnit.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/LevelUp.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/PendingRewards.h"
#include "tables/Character.h"
#include "tables/Grade.h"
#include "tables/Profile.h"
#include "tables/Say.h"
#include "ui/CharacterLooks.h"
#include "ui/Icons.h"
#include "ui/Names.h"
#include "ui/Parts.h"
#include "ui/UIProfile.h"
#include "ui/UISlotItem.h"
#include "util/ItemKinds.h"

DESCRIBED(PopupResultUnit)

namespace {
constexpr std::string_view Appears = "Normal", BecomesGold = "ReplacedGold"; // Clips.
constexpr float SecondsPerCharm = 0.2f, SecondsOfCharms = 0.5f; // SecondsOfCharms: before they become gold.
const Curve UpAndBack{{{0, 0, 2, 2}, {0.5f, 1, 2, -2}, {1, 0, -2, -2}}};
}

void PopupResultUnit::SetRewardInfo(const RewardInfo& line, bool isGranted) {
    reward_ = line;
    if (line.isReplacedPiece) { // Shown as the charms that the gold replaces.
        reward_.type = DataGroupType::Characterpart;
        reward_.id = line.ReplacedId;
        reward_.count = line.displayCount;
    } else
        reward_.displayCount = 0; // Merged lines keep the first one's, which would be wrong.
    isGranted_ = isGranted;
    if (GetObject()->IsActive()) OnShown();
}

void PopupResultUnit::OnShown() {
    // A sequence left over from the previous reward would go on lowering comingCharms_ of the new
    // one.
    StopAllSequences();
    HideAll();
    if (reward_.type != DataGroupType::None) StartSequence(Show());
}

void PopupResultUnit::OnHidden() {
    gold_ = comingCharms_ = 0;
    reward_.type = DataGroupType::None;
}

void PopupResultUnit::HideAll() {
    gold_ = comingCharms_ = 0;
    for (UISlotItem* slot : {slotItemPiece.Get(), slotItemItem.Get()}) SetShown(slot, false);
    SetShown(slotProfile, false);
    SetShown(spriteProfileBg, false);
    SetShown(objLock, false);
    SetShown(objGlow, false);
    SetShown(levelGauge, false);
    SetShown(labelCharacterLevel, false);
    SetShown(labelCharacterName, false);
}

Sequence PopupResultUnit::Show() {
    if (animationReward) animationReward->Play(Appears);
    switch (reward_.type) {
    case DataGroupType::Profile: ShowProfile(); break;
    case DataGroupType::Character: ShowCharacter(); break;
    case DataGroupType::Item: ShowSlot(slotItemItem, reward_.type, reward_.id, reward_.count); break;
    case DataGroupType::Characterpart: co_await ShowCharms(); break;
    default: break;
    }
}

Sequence PopupResultUnit::ShowAnimation(std::string_view clip) {
    while (animationReward && animationReward->IsPlaying(clip)) co_await NextFrame();
}

// A displayCount other than 0 wins over count, so code that shows a different amount has to change
// displayCount first.
void PopupResultUnit::ShowSlot(UISlotItem* slot, DataGroupType kind, int id, int count) {
    SetShown(slot, true);
    if (!slot) return;
    slot->SetItem(kind, id, reward_.displayCount ? reward_.displayCount : count, {}, SlotLook::GreyWhenNotOwned);
    slot->SetClickable(false); // A tap on it continues, like one next to it.
}

// A background goes into its own sprite, other pictures into the slot. If that sprite is missing,
// the slot takes the background too; without an active row neither is shown.
void PopupResultUnit::ShowProfile() {
    const auto* row = Table::Profile.TryGetActiveProfileById(reward_.id);
    const bool isBackground = row && row->ProfileType == ProfileType::Background && spriteProfileBg;
    SetShown(spriteProfileBg, isBackground);
    if (isBackground) return Icons::Show(spriteProfileBg, row->Atlas, row->Icon);
    SetShown(slotProfile, row);
    if (row && slotProfile) slotProfile->SetProfileItem(reward_.id, {});
}

void PopupResultUnit::ShowCharacter() {
    ShowSlot(slotItemPiece, reward_.type, reward_.id, reward_.count);
    const auto* row = Table::Character.TryGetActiveCharacterById(reward_.id);
    SetShown(labelCharacterName, row);
    if (row && labelCharacterName) labelCharacterName->SetText(Say(row->Locale));
}

// ---- Charms ----

Sequence PopupResultUnit::ShowCharms() {
    const bool isAtTop = !Characters::GetLevelUpState(reward_.id).next;
    // Set before ShowNow draws the gauge for the first time, so that it starts at the count from
    // before these charms. At the top level nothing is filled.
    comingCharms_ = isAtTop ? 0 : reward_.count;
    SetShown(levelGauge, true);
    SetShown(labelCharacterLevel, true);
    ShowNow();
    if (!isAtTop) co_return co_await FillGauge();
    gold_ = RewardManager::SplitSurplusCharacterParts(reward_.id, reward_.count).gold;
    if (gold_ > 0) co_await TurnIntoGold();
}

void PopupResultUnit::ShowState() {
    // The gauge is also hidden once charms have become gold. Drawing them again would put the
    // amount of gold on the charm slot, since displayCount holds it by then.
    if (reward_.type != DataGroupType::Characterpart || !levelGauge->GetObject()->IsActiveSelf()) return;
    ShowSlot(slotItemPiece, reward_.type, reward_.id, reward_.count); // Grey until its friend is there.
    const LevelUpState state = Characters::GetLevelUpState(reward_.id);
    const bool isThere = UserData::SavedCharacter::IsOwned(reward_.id);
    const int needed = state.next ? std::max(state.next->PartCount, 1) : 1;
    // Granted charms are already in state.parts, so pending ones are added only before the grant.
    // With 7 saved after a grant of 3, the gauge starts at 4 and climbs to 7. If a second unit for
    // the same id has 2 more to come, it starts at 2.
    int shown = state.parts + (isGranted_ ? 0 : PendingRewards::GetCount(reward_.id));
    for (const Component* unit : FindComponents(StaticType()))
        if (const auto& other = static_cast<const PopupResultUnit&>(*unit); other.reward_.id == reward_.id)
            shown -= other.comingCharms_;
    shown = std::max(0, shown);
    SetShown(objLock, !isThere);
    if (labelCharacterLevel) labelCharacterLevel->SetText(Say(RewardText::Level, state.level));
    labelGauge->SetColor(CharacterLooks::ColorOfGauge(!state.next));
    labelGauge->SetText(state.next ? fmt::format("{}/{}", shown, needed) : Say(RewardText::TopLevel));
    levelGauge->SetSilently(state.next ? float(shown) / float(needed) : 1);
    SetShown(objGaugeMax, state.next && isThere && shown >= needed); // Only friends who are there can grow.
}

Sequence PopupResultUnit::FillGauge() {
    ShowAgain(); // The gauges of others, which may be for the same animal, wait for these charms, too.
    co_await ShowAnimation(Appears);
    // Waits while its popup fades in.
    for (const Widget* self = Get<Widget>(); self && self->Alpha() < 1;) co_await NextFrame();
    SetShown(objGlow, true);
    while (comingCharms_ > 0) {
        co_await Seconds(SecondsPerCharm);
        --comingCharms_;
        ShowAgain();
        // The pulse lasts as long as one charm takes, so the label is back at its normal size when
        // the next one arrives.
        TweenScale::Begin(labelGauge->GetObject(), SecondsPerCharm, {1, 1, 1}, {1.5f, 1.5f, 1})->curve = UpAndBack;
    }
    SetShown(objGlow, false);
}

Sequence PopupResultUnit::TurnIntoGold() {
    co_await ShowAnimation(Appears);
    co_await Seconds(SecondsOfCharms);
    SetShown(levelGauge, false);
    SetShown(labelCharacterLevel, false);
    // A replaced line still has its number of charms here, and ShowSlot would print that instead
    // of the gold.
    reward_.displayCount = gold_;
    ShowSlot(slotItemItem, DataGroupType::Item, FixedItemId::Gold, gold_);
    if (animationReward) animationReward->Play(BecomesGold);
    // From here on HasPendingReplacement is false. The gold clip has started but need not have
    // ended.
    gold_ = 0;
}
