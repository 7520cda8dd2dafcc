// The gallery's examples of rewards.
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/SavedChoice.h"
#include "rules/log/ClientLogManager.h"
#include "scenes/rewards/PopupBaseReward.h"
#include "scenes/rewards/PopupRewardCharacter.h"
#include "scenes/rewards/PopupRewardResultEvent.h"
#include "scenes/rewards/PopupRewardSelectPiece.h"
#include "ui/GalleryExamples.h"
#include "ui/PopupScene.h"
#include "ui/RewardResults.h"
#include "userdata/UserData.h"
#include "util/ItemKinds.h"

namespace {
constexpr int Clover = 100'100, Violet = 101'000, Maple = 101'100, CharmsForOne = 213, Present = 306;

RewardLines MakeGifts(int count) {
    const RewardLines gifts{{DataGroupType::Item, FixedItemId::Gold, 500},
                            {DataGroupType::Characterpart, Clover, 5},
                            {DataGroupType::Item, FixedItemId::Diamond, 15},
                            {DataGroupType::Characterpart, Violet, 2}};
    RewardLines lines;
    // The four gifts repeat in order, so 10 lines are two full rounds and then the first two
    // again. No two lines are merged, which lets a long list be shown with few kinds.
    for (int i = 0; i < count; ++i) lines.push_back(gifts[size_t(i) % gifts.size()]);
    return lines;
}

void ShowEvent(RewardResultFormType form, int count) {
    if (auto* popup = PopupScene::Open<PopupRewardResultEvent>(PopupId::RewardResultEvent))
        popup->Setup(form, {}, "From Maple, for watering the tomatoes.", MakeGifts(count));
}
void ShowNextEvent() {
    static int form = 0;
    // Starts at 1 and wraps after the last form, so 0 is never shown. If the last value were 6,
    // the calls would give 1 to 6 and then 1 again, as 6 % 6 + 1 = 1.
    form = form % int(RewardResultFormType::Event_DiceEvent) + 1;
    ShowEvent(RewardResultFormType(form), 3);
}

void ShowSurplus() { // At the top level charms turn into gold.
    auto* popup = PopupScene::Open<PopupRewardResult>(PopupId::RewardResult);
    auto* clover = UserData::SavedCharacter::GetSavedCharacter(Clover);
    // The example borrows the player's own saved character: the highest level is set just for
    // Setup, which has to see it to show the surplus.
    const int level = std::exchange(clover->level, Characters::GetMaxLevel(Clover));
    if (popup) popup->Setup({}, {{DataGroupType::Characterpart, Clover, 5}}, 0, true);
    // Put back even if the popup didn't open, or the player would keep the highest level.
    clover->level = level;
}

// Each entry pairs a name with a function that takes no arguments, so examples that need some wrap
// their call in a lambda.
const GalleryExample examples[] = {
    {"Reward: gifts",
     [] {
         if (auto* popup = PopupScene::Open<PopupRewardResult>(PopupId::RewardResult))
             popup->SetupWithDesc({}, "From Maple, for watering the tomatoes.", MakeGifts(4), 0, true);
     }},
    {"Reward: many gifts",
     [] {
         // More lines than there are different gifts, to show how the popup lays out a long list.
         if (auto* popup = PopupScene::Open<PopupRewardResult>(PopupId::RewardResult))
             popup->Setup({}, MakeGifts(10), 0, true);
     }},
    {"Reward: box",
     [] {
         if (auto* popup = PopupScene::Open<PopupRewardResult>(PopupId::RewardResult))
             popup->Setup({}, MakeGifts(3), Present, true);
     }},
    {"Reward: finished zone",
     [] {
         if (auto* popup = PopupScene::Open<PopupBaseReward>(PopupId::BaseReward))
             popup->SetupWithRewards(PopupBaseReward::RewardKind::ZoneClear, Present, MakeGifts(4), "ZONE_LILYLAKE");
     }},
    {"Reward: new friend",
     [] {
         if (auto* popup = PopupScene::Open<PopupRewardCharacter>(PopupId::RewardCharacter)) popup->Setup(Violet, true);
     }},
    {"Reward: charms to choose",
     [] {
         auto* popup = PopupScene::Open<PopupRewardSelectPiece>(PopupId::RewardSelectPiece);
         // The popup needs a choice that is waiting, and front() needs a list that isn't empty. If
         // there is none, five of the item are really given to the player, and logged as a cheat.
         // A choice that already waits is shown instead, and nothing is given.
         if (UserData::GetPendingChoices().empty())
             RewardManager::GiveReward(DataGroupType::Item, CharmsForOne, 5, MorvLogType::Cheat,
                                       ClientLogManager::NewKey(MorvLogType::Cheat));
         if (popup) popup->SetupFromChoice({}, {}, *UserData::GetPendingChoices().front(), {});
     }},
    {"Reward: wish lamp",
     [] {
         if (auto* popup = PopupScene::Open<PopupRewardResultWishLamp>(PopupId::RewardResultWishLamp))
             popup->Setup({}, MakeGifts(5), MakeGifts(2));
     }},
    {"Reward: surplus", ShowSurplus},
    {"Reward: attendance", [] { ShowEvent(RewardResultFormType::Event_AttendBonus, 3); }},
    {"Reward: coupon", [] { ShowEvent(RewardResultFormType::Event_CouponReward, 2); }},
    {"Reward: service", [] { ShowEvent(RewardResultFormType::Event_ServerReward, 7); }},
    {"Reward: next event", ShowNextEvent},
    {"Friends: buy a costume", [] {
         if (auto* popup = PopupScene::Open<PopupPurchaseSkinInfo>(PopupId::PurchaseSkinInfo))
             popup->Setup(Maple + 1, true);
     }}};
}
