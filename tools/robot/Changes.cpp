/*
 * Makes one random change to the player's goods, friends, quests, shop, clock, language or window,
 * and tells in words what it was. ChangeSomething draws a function from a weighted list and calls
 * it; an empty answer means that this change isn't possible now, and another is drawn. Some
 * functions call the game's rules directly, others hand a line to the robot's own commands through
 * Do. The choices come from the one generator passed along, so the order and number of draws
 * decide what follows.
 */
#include "tools/robot/Changes.h"
#include "core/GameManager.h"
#include "core/Lessons.h"
#include "engine/base/Random.h"
#include "engine/device/Screen.h"
#include "rules/characters/CharacterLists.h"
#include "rules/characters/Characters.h"
#include "rules/characters/Collections.h"
#include "rules/characters/LevelUp.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/Items.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/WishLamps.h"
#include "rules/quests/QuestProgress.h"
#include "rules/quests/QuestRules.h"
#include "rules/quests/SavedQuest.h"
#include "rules/shop/ShopRules.h"
#include "rules/shop/ShopSale.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/Quest.h"
#include "tables/Shop.h"
#include "tables/Zone.h"
#include "tools/robot/Commands.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/Language.h"
#include "util/LocalPrefs.h"
#include "util/PopupId.h"
#include "util/TimeStamp.h"

namespace {
// Each returns what it has changed, or nothing if that isn't possible now.
using Chance = RandomGenerator&;

// The upper end of Range has to be exclusive, since an index equal to the size would be past the
// last element. The list must not be empty. Stepping with std::next lets it work on maps as well
// as arrays, and the element is returned as a copy.
template <class List> auto PickFrom(const List& list, Chance chance) {
    return *std::next(list.begin(), chance.Range(0, int(std::distance(list.begin(), list.end()))));
}
constexpr MorvLogType Cause = MorvLogType::Cheat;

std::string ChangeGoods(Chance chance) {
    using namespace FixedItemId;
    constexpr std::array often{
        Gold,          Diamond,      Heart,          NHeart,        Skinpart,      Qelcoin,        EventCoin,
        StarterStripe, StartSpinner, StarterRainbow, BoosterHammer, BoosterStripe, BoosterRainbow, StarterPointBooster};
    constexpr std::array amounts{0, 1, 30, 700, 60'000};
    // Two times in three the item comes from the short list, else from the whole table, so that
    // rare items get their turn without crowding out the ones that matter on most screens.
    const int item = chance.Range(0, 3) > 0 ? PickFrom(often, chance) : PickFrom(Table::Item.GetRows(), chance).first;
    const int count = PickFrom(amounts, chance);
    if (Items::GetMaxCount(Table::Item.TryGetItemById(item)) < 1) return {}; // Nobody can have it.
    RewardManager::ApplyItem(ItemApplyMode::Set, item, count, Cause, ClientLogManager::NewKey(Cause));
    return fmt::format("{} of item {}", count, item);
}

std::string GiveCharms(Chance chance) {
    const int id = PickFrom(Table::Character.BaseCharacterIds, chance), count = chance.Range(1, 60);
    // Goes through the command a script would use, so both take the same path.
    Do(fmt::format("charms {} {}", id, count));
    return fmt::format("{} charms for {}", count, id);
}

std::string MeetFriend(Chance chance) {
    const int id = PickFrom(Table::Character.GetRows(), chance).first;
    // A friend can be met only once; the empty answer makes ChangeSomething draw again.
    if (UserData::SavedCharacter::IsOwned(id)) return {};
    Do(fmt::format("own {}", id));
    return fmt::format("meeting {}", id);
}

std::string RaiseLevel(Chance chance) {
    const int id = PickFrom(Characters::GetOwnedIds(), chance);
    return Characters::LevelUp(id) ? fmt::format("the next level of {}", id) : "";
}

std::string ProgressQuests(Chance chance) {
    QuestProgressUpdater::Batch batch;
    // About one quest in four adds a step of 1 to 29 to the batch. The updater gets them all in
    // one call, so several quests can move at the same moment.
    for (const auto& [id, row] : Table::Quest.GetRows())
        if (chance.Range(0, 4) == 0) batch.emplace_back(row.QuestConditionType, chance.Range(1, 30));
    QuestProgressUpdater::ApplyQuestUpdates(batch);
    return "progress of quests";
}

std::string ClaimQuest(Chance) {
    // Claims the first achieved quest that is still active, and returns at once: the loop doesn't
    // go on over records that the claim may have changed.
    for (const auto* quest : UserData::SavedQuest::GetAllQuestInfo())
        if (const auto* row = Table::Quest.TryGetActiveQuestById(quest->questId);
            row && quest->state == RewardStateType::Achieved) {
            Rewards::ClaimReward(Rewards::ClaimOf(*row), {row->DataGroupType, row->RewardId, row->RewardCount});
            return fmt::format("the reward of quest {}", row->Id);
        }
    return {};
}

std::string BuySomething(Chance chance) {
    if (PopupScene::IsActive(PopupId::PurchasePackage)) return {}; // There it stays as bought until the popup closes.
    // Holds pointers to the table's own rows, so the row picked below is the original and not a
    // copy. The list is filled anew at each call, as both the clock and earlier purchases change
    // what can be bought.
    std::vector<const Table::tb_Shop*> products;
    for (const auto& [id, row] : Table::Shop.GetRows())
        if (Shop::IsGoodsOnSale(row, TimeStamp::GetServerNow()) && Shop::CanBuyProduct(row, PurchaseCheck::Buy))
            products.push_back(&row);
    if (products.empty()) return {};
    const Table::tb_Shop& row = *PickFrom(products, chance);
    // The grant runs as one transaction, so that its parts are stored together.
    UserData::Transaction([&] { Shop::GrantPurchasedProduct(row); });
    return fmt::format("the purchase of {}", row.Id);
}

std::string UseLamp(Chance chance) {
    const int zone = PickFrom(Table::Zone.GetOpenZones(), chance)->Id;
    // A wish that is already under way can't be started again, so then the change is to pay for
    // its early end. If that payment is refused, the answer is empty.
    if (const WishLamp* lamp = WishLamps::TryGetByTeamId(WishLamps::PlayersTeam)) {
        const int minutes = lamp->GetRemainingMinutes();
        return WishLamps::PayInstantCompletion(TimeStamp::GetServerNow(), minutes) ? "an early end of the wish" : "";
    }
    const int id = PickFrom(Characters::GetOwnedIds(), chance);
    WishLamps::Start(WishLamps::PlayersTeam, 40, {{id, Characters::GetOwnedLevel(id), 0, {}}}, zone);
    return fmt::format("{} sets out for zone {}", id, zone);
}

std::string MoveClock(Chance chance) {
    // The limit is drawn first and the time within it second, so short steps stay as frequent as
    // long ones. The limits are 90 seconds, about 67 minutes, 25 hours and about 23 days.
    constexpr std::array longest{90, 4'000, 90'000, 2'000'000};
    const int seconds = chance.Range(1, PickFrom(longest, chance));
    const bool isAway = chance.Range(0, 3) == 0;
    Do(fmt::format("{} {}", isAway ? "away" : "clock", seconds));
    return fmt::format("{} seconds{}", seconds, isAway ? " away" : "");
}

std::string PassMidnight(Chance chance) {
    // Lands from 0 to 89 seconds after midnight: with 600 seconds left and 45 drawn, the clock
    // moves by 645.
    Do(fmt::format("clock +{}", TimeStamp::GetTomorrowStart() - TimeStamp::GetServerNow() + chance.Range(0, 90)));
    return "midnight";
}

std::string ChangeLanguage(Chance chance) {
    // Only the options change the language, and they open from the lobby alone.
    const int others = PopupScene::GetOpenPopupCount() - int(PopupScene::IsActive(PopupId::Option));
    if (GameManager::GetCurrentSceneType() != SceneType::Lobby || others > 0) return {};
    const std::string code(Language::GetLanguageCode(LanguageType(chance.Range(0, int(LanguageType::Max)))));
    LocalPrefs::SetLanguageCode(code);
    return "the language " + code;
}

std::string ResizeWindow(Chance chance) {
    // Shapes of 16:9, 4:3, 20:9 and an upright 9:16, so that layouts have to adapt both ways.
    constexpr std::array<std::pair<int, int>, 4> sizes{{{1280, 720}, {960, 720}, {1600, 720}, {720, 1280}}};
    const auto [width, height] = PickFrom(sizes, chance);
    Screen::Resize(width, height);
    return fmt::format("a window of {} x {}", width, height);
}
}

std::string ChangeSomething(RandomGenerator& chance) {
    // A function listed more than once is drawn more often: ChangeGoods and MoveClock have 3 of
    // the 17 places each. All share one signature, which the array needs; that is why ClaimQuest
    // takes a generator it doesn't use.
    constexpr std::array changes{ChangeGoods,    ChangeGoods, ChangeGoods,  GiveCharms,     MeetFriend,  RaiseLevel,
                                 ProgressQuests, ClaimQuest,  BuySomething, BuySomething,   UseLamp,     MoveClock,
                                 MoveClock,      MoveClock,   PassMidnight, ChangeLanguage, ResizeWindow};
    // At the title nobody plays yet, and while a lesson is given nobody else does anything.
    if (!GameManager::IsDataLoaded() || Lessons::isPlaying) return ResizeWindow(chance);
    // Ends because ResizeWindow can be drawn and its answer is never empty.
    for (;;)
        if (std::string what = PickFrom(changes, chance)(chance); !what.empty()) return what;
}
