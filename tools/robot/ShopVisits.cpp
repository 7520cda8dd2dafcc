// Visits to the shop by chance: from every place that leads there, with random goods, on random days, by somebody who
// taps whatever takes touches and finds home again.
#include "core/GameManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Log.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/SavedChoice.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/WishLamps.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopManager.h"
#include "scenes/shop/ShopPurchases.h"
#include "scenes/shop/ShopWays.h"
#include "tables/Item.h"
#include "tables/Shop.h"
#include "tests/rules/Ledger.h"
#include "tools/robot/Books.h"
#include "tools/robot/Commands.h"
#include "tools/robot/Sight.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/PopupId.h"
#include "util/TimeStamp.h"
#include <random>

namespace {
using UserData::SavedShopBuyRecord;

// One visitor makes all visits of a command. The random numbers, the daily sales and the count of
// purchases run on from visit to visit, while the ledger begins anew each time. A visit prepares,
// goes to the shop, acts, comes home and then checks the sums.
class Visitor {
public:
    explicit Visitor(unsigned seed) : random_(seed) {}

    void Visit() {
        Prepare();
        // Takes in what Prepare has logged before the ledger begins, so that the preparation isn't
        // counted as part of the visit.
        ReadLog();
        ledger_.Begin();
        // About one visit in eight starts from a stage, with a number from 5 to 8. The way to buy
        // turns is open to such visits only.
        if (Chance(12)) Do(fmt::format("stage {}", 5 + Pick(4)));
        GoToShop();
        // From 4 to 15 actions, fewer if the visitor is home before that.
        for (int i = 4 + Pick(12); i > 0 && !IsHome(); --i) Act();
        // Must come before Check, since choices may still be pending until ComeHome has answered
        // them.
        ComeHome();
        Check();
    }

private:
    // Gives 0 to count - 1, so count must be above 0. The standard fixes the numbers of mt19937
    // but not those of its distributions; with the plain remainder a seed means the same visits
    // with every library.
    int Pick(int count) { return int(random_() % unsigned(count)); }
    bool Chance(int percent) { return Pick(100) < percent; }
    // Runs the frames and then the rest of a loading screen, if one has come up, so the next
    // action meets a finished scene.
    static void Wait(int frames) {
        Run(frames);
        if (SceneLoadingManager::IsChangingScene())
            RunUntil([] { return !SceneLoadingManager::IsChangingScene(); }, "the end of the loading screen");
    }

    void Prepare() {
        if (Chance(4)) Do(fmt::format("cleared {} 3", 4 + Pick(55)));
        if (Chance(4)) Do("scene Title");
        Do("scene Lobby");
        // Up to four days forward, so that daily goods and limits are met on different days.
        if (Chance(25) && !IsDeadly()) Do(fmt::format("clock +{}", Pick(4 * TimeStamp::SecondsPerDay)));
        ComeHome();
        Books::Forget();
        constexpr int amounts[] = {0, 200, 700, 3'000, 60'000};
        for (const int item : {FixedItemId::Gold, FixedItemId::Diamond, FixedItemId::Skinpart}) {
            constexpr MorvLogType cause = MorvLogType::Cheat;
            // Adds the difference to the amount drawn: with 500 there and 200 drawn it adds -300.
            RewardManager::AddItem(item, amounts[Pick(5)] - RewardManager::GetCount(item), cause,
                                   ClientLogManager::NewKey(cause));
        }
        // After the loop, so that it sees the amounts set above.
        Books::Note();
    }

    // By one of the ways, or with something that the player wants and may not be able to pay.
    void GoToShop() {
        // Starts at 1, so the entry with the value 0 is left out and SummonCharacter is the last
        // that can come.
        const auto entry = ShopEntryType(1 + Pick(int(ShopEntryType::SummonCharacter)));
        const bool isOfFriends = entry == ShopEntryType::Character || entry == ShopEntryType::SummonCharacter;
        const bool isInLobby = SceneLoadingManager::GetMainSceneType() == SceneType::Lobby;
        if (isOfFriends && isInLobby) Do("scene Character");
        // Returning early is no fault: the visit goes on with Act from wherever the visitor is.
        if (entry == ShopEntryType::TurnAdd && !isInLobby) return; // Offered only once a stage is lost.
        if (entry == ShopEntryType::WishLampComplete && !WishLamps::TryGetByTeamId(1)) return;
        // Six times in ten the shop opens at a random tab. Otherwise an active product is bought
        // directly, without its shop being seen.
        if (Chance(60)) return ShopWays::OpenShop(ShopTab(Pick(int(ShopTab::Max))), entry, 0), Wait(20);
        std::vector<const Table::tb_Shop*> rows;
        for (const auto& [id, row] : Table::Shop.GetRows())
            if (row.IsActive) rows.push_back(&row);
        // Needs at least one active product, as Pick would divide by zero with none.
        ShopPurchases::BuyProduct(rows[size_t(Pick(int(rows.size())))]);
        Wait(20);
    }

    // Whatever takes touches, and often a price.
    void Tap(bool isTwice) {
        std::vector<Seen> all = Sight::Touchable();
        const auto isBuying = [](const Seen& seen) { return seen.object->Name == "buttonBuy"; };
        // In six cases of ten, if a price can be touched, everything else is struck from the list.
        if (Chance(60) && std::ranges::any_of(all, isBuying))
            std::erase_if(all, [&](const Seen& seen) { return !isBuying(seen); });
        if (all.empty()) return;
        const Vector2 point = all[size_t(Pick(int(all.size())))].place.Center();
        const std::string tap = fmt::format("tap {},{}", int(point.x), int(point.y));
        Do(tap);
        // The second tap hits the same point with no wait between them, as an impatient finger
        // would, so one price may be pressed twice.
        if (isTwice) Do(tap);
    }

    // Of 100 choices 82 are taps, 12 of them double, 10 the back key, 4 a clock just before
    // midnight and 4 a drag. With the exit popup open, the taps become back keys too.
    void Act() {
        const bool isElsewhere =
            PopupScene::GetOpenPopupCount() == 0 && !SceneLoadingManager::IsSceneShown(SceneType::Shop);
        // With no popup open and the shop not shown, the fixed 90 leads to the back key.
        const int choice = isElsewhere ? 90 : Pick(100); // Other screens have spending of their own.
        if (choice < 82 && !PopupScene::IsActive(PopupId::GameExit)) {
            Tap(choice < 12);
        } else if (choice < 92) {
            Do("key back");
        } else if (choice < 96 && !IsDeadly()) { // Midnight comes with any popup open.
            // Sets the clock to one second before the next day: with an hour left it moves 3,599
            // seconds. The day then changes during the frames that follow.
            Do(fmt::format("clock +{}", TimeStamp::GetTomorrowStart() - TimeStamp::GetServerNow() - 1));
            Wait(180);
        } else
            Do("drag 1000 400 300 400");
        Wait(10 + Pick(60));
        ReadLog();
    }

    // A stage with nothing over it counts as home here too. ComeHome goes on from there to the
    // lobby.
    static bool IsHome() {
        return PopupScene::GetOpenPopupCount() == 0 && !SceneLoadingManager::IsChangingScene() &&
               GameManager::GetCurrentSceneType() == SceneLoadingManager::GetMainSceneType();
    }
    // Some questions stay, or come back, until they are answered. That of the charms covers all others.
    static std::optional<Seen> FindAnswer() {
        return Sight::Find(PopupScene::IsActive(PopupId::RewardSelectPiece) ? "\"Give\"" : "\"OK\"");
    }
    // Tries until the lobby has been quiet for four rounds in a row, because a popup may still
    // come up after the first.
    void ComeHome() {
        size_t choices = UserData::GetPendingChoices().size(); // Each asks on its own.
        for (int tries = 0, quiet = 0; quiet < 4; ++tries) {
            const size_t left = UserData::GetPendingChoices().size();
            // The exchange stores the new number and returns the old. When a choice has been
            // answered the tries start again, so the limit of 150 holds for each choice and not
            // for their sum.
            if (left < std::exchange(choices, left)) tries = 0;
            if (tries > 150)
                throw Fault(fmt::format("the visitor doesn't find home from {} with {} popups",
                                        EnumText(GameManager::GetCurrentSceneType()), PopupScene::GetOpenPopupCount()));
            if (!IsHome()) {
                quiet = 0;
                // Three tries in four press the back key; the fourth looks for an answer, or taps
                // anything if there is none. With the exit popup open it is always the back key,
                // so the game isn't left.
                if (tries % 4 < 3 || PopupScene::IsActive(PopupId::GameExit))
                    Do("key back");
                else if (const auto yes = FindAnswer())
                    Do(fmt::format("tap {},{}", yes->place.Center().x, yes->place.Center().y));
                else
                    Tap(false);
            } else if (SceneLoadingManager::GetMainSceneType() != SceneType::Lobby)
                Do("scene Lobby");
            else
                ++quiet;
            Wait(15);
            ReadLog();
        }
    }

    // ---- Whether all adds up ----

    void ReadLog() {
        // The ledger hands over each record that it reads, and purchases of both kinds are checked
        // on the way.
        ledger_.Read([this](const LogD& record) {
            const auto kind = LogId(record.log_id);
            if (kind == LogId::UishopPurchase || kind == LogId::InGamePurchase) CheckPurchase(record);
        });
    }

    void CheckPurchase(const LogD& record) {
        const auto* row = Table::Shop.TryGetShopById(int(record.entity_id));
        // Products that aren't in the table have no rules to check against, and they aren't
        // counted either.
        if (!row) return;
        // A pass may be sold without listed goods; for other products an empty list is a fault.
        if (record.data_str4.empty() && row->DataGroupType != DataGroupType::Pass)
            throw Fault(fmt::format("product {} was sold without goods", row->Id));
        const int day = record.client_time / TimeStamp::SecondsPerDay;
        // The insertion fails if the same product was already sold on that day, also by an earlier
        // visit. Products without a daily limit never enter the set.
        if (row->LimitType == SellLimitType::Daily && !daily_.insert({row->Id, day}).second)
            throw Fault(fmt::format("product {} was sold twice on one day", row->Id));
        ++purchases;
    }

    // Compares the counted items with the ledger first, then the purchases on record with their
    // limits. A limit of 0 means none.
    void Check() {
        for (const auto& [id, item] : Table::Item.GetRows())
            if (const std::string fault = Books::IsCounted(item) ? ledger_.FindFault(id) : ""; !fault.empty())
                throw Fault(fault);
        for (const auto* record : SavedShopBuyRecord::GetAllRecords()) {
            const auto* row = Table::Shop.TryGetShopById(record->id);
            if (row && row->LimitCount > 0 && record->clientCount > row->LimitCount)
                throw Fault(
                    fmt::format("product {} was sold {} times of {}", row->Id, record->clientCount, row->LimitCount));
        }
    }

    std::mt19937 random_;
    Ledger ledger_;
    std::set<std::pair<int, int>> daily_; // Product and day.

public:
    // Read by the command for its last line.
    int purchases = 0;
};

// Takes the seed first and then the count, the other way round from plays. The visits share one
// run of random numbers, so the third visit of a seed can only be repeated together with the first
// two.
const Command visits("visits", [](std::string_view words) {
    int seed = 1, count = 1;
    std::sscanf(std::string(words).c_str(), "%d %d", &seed, &count);
    Do("scene Lobby");
    // The shop opens from a certain stage on, so a player who isn't that far is helped there.
    if (ShopManager::GetOpenStage() > UserData::GetMaxStageId()) Do("cleared 12 2");
    Books::Keep();
    Visitor visitor{unsigned(seed)};
    for (int visit = 1; visit <= count; ++visit) {
        try {
            visitor.Visit();
        } catch (const Fault& fault) {
            // Adds the seed and the visit, which are what is needed to repeat the failure.
            throw Fault(fmt::format("seed {}, visit {}: {}", seed, visit, fault.what()));
        }
    }
    Log::Info("{} visits, {} purchases", count, visitor.purchases);
});
}
