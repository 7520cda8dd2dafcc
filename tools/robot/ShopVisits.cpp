// Visits to the shop by chance: from every place that leads there, with random goods, on random days, by somebody who
// taps whatever takes touches and finds home again.
//
//     visits SEED COUNT     ends the script when goods, purchases or what is left behind don't add up
//     deadly N              the game dies at its Nth commit to the player's file: before anything has opened that
//     books                 what such a game has left is whole: nothing was paid without goods
#include "core/GameManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/device/Application.h"
#include "rules/characters/SyncDataCharacter.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/WishLamps.h"
#include "rules/shop/ShopManager.h"
#include "rules/shop/SyncDataShopBuyRecord.h"
#include "scenes/shop/UIShopOffer.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/Shop.h"
#include "tools/robot/Commands.h"
#include "tools/robot/Sight.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"
#include <csignal>
#include <random>
#include <sqlite3.h>
#include <unistd.h>

namespace {
using UserData::SyncDataShopBuyRecord;

// ---- What the player has, and has bought ----

struct Books {
    std::map<int, int> goods;  // by item
    std::map<int, int> bought; // when each product was bought last: counts begin anew with each run
    int friends = 0;           // of all friends, which cost gold too
    bool operator==(const Books&) const = default;
};

bool IsCounted(const Table::tb_Item& item) { // others come by themselves, or run out
    constexpr ItemType Kinds[] = {ItemType::Gold, ItemType::Diamond, ItemType::Skinpart, ItemType::Starter,
                                  ItemType::Ingame};
    return std::ranges::find(Kinds, item.Type) != std::end(Kinds) && item.Id < FixedItemId::FreeGold;
}

Books CountAll() {
    Books books;
    for (const auto& [id, item] : Table::Item.GetRows())
        if (IsCounted(item)) books.goods[id] = RewardManager::GetCount(id);
    for (const auto* record : SyncDataShopBuyRecord::GetAllShopBuyRecord())
        if (record->clientCount > 0) books.bought[record->id] = record->time;
    for (const auto* character : UserData::SyncDataCharacter::GetAllCharacterInfo())
        books.friends += character->level + character->partCount;
    return books;
}

std::filesystem::path BooksFile() {
    return Application::DataFolder() / "books.txt";
}

// Notes after each frame what there is, for the next start.
class Bookkeeper : public Component {
public:
    void OnLateFrame() override { Note(); }

    static void Note() {
        if (!GameManager::IsDataLoaded()) return;
        const Books now = CountAll();
        if (now == std::exchange(last_, now)) return;
        std::string text;
        for (const auto& [id, count] : now.goods) text += fmt::format("goods {} {}\n", id, count);
        for (const auto& [id, time] : now.bought) text += fmt::format("bought {} {}\n", id, time);
        text += fmt::format("friends 0 {}\n", now.friends);
        Files::Replace(BooksFile(), text);
    }
    static void Forget() { // what is changed by hand from here to the next note
        last_ = {};
        std::filesystem::remove(BooksFile());
    }

private:
    inline static Books last_;
    DESCRIBE_HERE(Bookkeeper, Component)
};

Books ReadBooks() {
    Books books;
    for (const std::string& line : Text::Split(Files::Read(BooksFile()).Text(), "\n")) {
        char kind[16] = "";
        int id = 0, count = 0;
        if (std::sscanf(line.c_str(), "%15s %d %d", kind, &id, &count) != 3) continue;
        if (kind[0] == 'f')
            books.friends = count;
        else
            (kind[0] == 'g' ? books.goods : books.bought)[id] = count;
    }
    return books;
}

// Between the last note and the death at most one purchase was stored: whole, or not at all.
void CompareBooks() {
    const Books before = ReadBooks(), now = CountAll();
    const Table::tb_Shop* bought = nullptr;
    for (const auto& [id, time] : now.bought) {
        const auto known = before.bought.find(id);
        if (known != before.bought.end() && time == known->second) continue;
        if (std::exchange(bought, Table::Shop.TryGetShopById(id))) throw Fault("two purchases in one frame");
    }
    int gains = 0;
    for (const auto& [id, count] : now.goods) {
        const auto known = before.goods.find(id);
        const int change = known == before.goods.end() ? 0 : count - known->second;
        const bool isPaid = bought && GameUtil::GetItemIdOfGoodsType(bought->ShopGoodsType) == id;
        if (change < 0 && !(isPaid && change >= -bought->Price) && now.friends == before.friends)
            throw Fault(
                fmt::format("item {}: there were {}, there are {}, and nothing was bought", id, known->second, count));
        if (change == 0 && isPaid && bought->Price > 0) throw Fault(fmt::format("product {} was not paid", bought->Id));
        gains += change > 0;
    }
    const auto* item =
        bought && bought->DataGroupType == DataGroupType::Item ? Table::Item.TryGetItemById(bought->TargetId) : nullptr;
    if (item && IsCounted(*item) && gains == 0) throw Fault(fmt::format("product {} gave nothing", bought->Id));
    const auto* character = bought && bought->DataGroupType == DataGroupType::Character
                                ? Table::Character.TryGetCharacterById(bought->TargetId)
                                : nullptr;
    if (character && !UserData::SyncDataCharacter::SkinExist(character->ReferenceId, character->Id))
        throw Fault(fmt::format("product {} gave nobody", bought->Id));
}

// ---- Somebody who visits the shop ----

bool isDeadly = false; // then time doesn't jump: the next start would not know of it

class Visitor {
public:
    explicit Visitor(unsigned seed) : random_(seed) {}

    void Visit() {
        Prepare();
        ReadLog();
        const Books before = CountAll();
        logged_.clear();
        if (Chance(12)) Do(fmt::format("stage {}", 5 + Pick(4)));
        GoToShop();
        for (int i = 4 + Pick(12); i > 0 && !IsHome(); --i) Act();
        ComeHome();
        Check(before);
    }

private:
    int Pick(int count) { return int(random_() % unsigned(count)); }
    bool Chance(int percent) { return Pick(100) < percent; }
    static void Wait(int frames) {
        Run(frames);
        if (SceneLoadingManager::IsChangingScene())
            RunUntil([] { return !SceneLoadingManager::IsChangingScene(); }, "the end of the loading screen");
    }

    void Prepare() {
        if (Chance(4)) Do(fmt::format("cleared {} 3", 4 + Pick(55)));
        if (Chance(4)) Do("scene Title");
        Do("scene Lobby");
        if (Chance(25) && !isDeadly) Do(fmt::format("clock +{}", Pick(4 * TimeStamp::SecondsPerDay)));
        ComeHome();
        Bookkeeper::Forget();
        constexpr int Amounts[] = {0, 200, 700, 3'000, 60'000};
        for (const int item : {FixedItemId::Gold, FixedItemId::Diamond, FixedItemId::Skinpart}) {
            constexpr morvLogType cause = morvLogType::Cheat;
            RewardManager::AddItem(item, Amounts[Pick(5)] - RewardManager::GetCount(item), cause,
                                   ClientLogManager::CreateLogContext(cause).Key);
        }
        Bookkeeper::Note();
    }

    // By one of the ways, or with something that the player wants and may not be able to pay.
    void GoToShop() {
        const auto entry = ShopEntryType(1 + Pick(int(ShopEntryType::SummonCharacter)));
        const bool isOfFriends = entry == ShopEntryType::Character || entry == ShopEntryType::SummonCharacter;
        const bool isInLobby = SceneLoadingManager::GetMainSceneType() == SceneType::Lobby;
        if (isOfFriends && isInLobby) Do("scene Character");
        if (entry == ShopEntryType::TurnAdd && !isInLobby) return; // not before the stage is lost
        if (entry == ShopEntryType::WishLampComplete && !ServerData::TryGetWishLampByTeamId(1)) return;
        if (Chance(60)) return ShopManager::OpenShop(ShopTab(Pick(int(ShopTab::Max))), entry, 0), Wait(20);
        std::vector<const Table::tb_Shop*> rows;
        for (const auto& [id, row] : Table::Shop.GetRows())
            if (row.IsActive) rows.push_back(&row);
        ShopManager::BuyProduct(rows[size_t(Pick(int(rows.size())))]);
        Wait(20);
    }

    // Whatever takes touches, and often a price.
    void Tap(bool isTwice) {
        std::vector<Seen> all = Sight::All();
        std::erase_if(all, [](const Seen& seen) { return !seen.takesTouches; });
        const auto isBuying = [](const Seen& seen) { return seen.object->Name == "button_Buy"; };
        if (Chance(60) && std::ranges::any_of(all, isBuying))
            std::erase_if(all, [&](const Seen& seen) { return !isBuying(seen); });
        if (all.empty()) return;
        const Vector2 point = all[size_t(Pick(int(all.size())))].place.Center();
        const std::string tap = fmt::format("tap {},{}", int(point.x), int(point.y));
        Do(tap);
        if (isTwice) Do(tap);
    }

    void Act() {
        const bool isElsewhere =
            PopupScene::GetOpenPopupCount() == 0 && !SceneLoadingManager::IsSceneShown(SceneType::Shop);
        const int choice = isElsewhere ? 90 : Pick(100); // other screens have spending of their own
        if (choice < 82 && !PopupScene::IsActive(PopupId::GameExit)) {
            Tap(choice < 12);
        } else if (choice < 92) {
            Do("key back");
        } else if (choice < 96 && !isDeadly) { // midnight, with whatever is open
            Do(fmt::format("clock +{}", TimeStamp::GetTomorrowStart() - TimeStamp::GetServerNow() - 1));
            Wait(180);
        } else
            Do("drag 1000 400 300 400");
        Wait(10 + Pick(60));
        ReadLog();
    }

    static bool IsHome() {
        return PopupScene::GetOpenPopupCount() == 0 && !SceneLoadingManager::IsChangingScene() &&
               GameManager::GetCurrentSceneType() == SceneLoadingManager::GetMainSceneType();
    }
    void ComeHome() {
        for (int tries = 0, quiet = 0; quiet < 4; ++tries) {
            if (tries > 150)
                throw Fault(fmt::format("the visitor doesn't find home from {} with {} popups",
                                        EnumText(GameManager::GetCurrentSceneType()), PopupScene::GetOpenPopupCount()));
            if (!IsHome()) {
                quiet = 0;
                if (tries % 4 < 3 || PopupScene::IsActive(PopupId::GameExit))
                    Do("key back");
                else
                    Tap(false); // some questions want an answer
            } else if (SceneLoadingManager::GetMainSceneType() != SceneType::Lobby)
                Do("scene Lobby");
            else
                ++quiet;
            Wait(15);
            ReadLog();
        }
    }

    // ---- Whether all adds up ----

    static int CountedAs(int64_t item) { // the log knows what was bought from what was found
        if (item == FixedItemId::FreeGold || item == FixedItemId::PaidGold) return FixedItemId::Gold;
        if (item == FixedItemId::FreeDiamond || item == FixedItemId::PaidDiamond) return FixedItemId::Diamond;
        return int(item);
    }

    void ReadLog() {
        for (const LogD& record : ClientLogManager::GetFinishedRecords()) {
            if (record.seq <= seen_) continue;
            seen_ = record.seq;
            int& change = logged_[CountedAs(record.entity_id)];
            switch (logId(record.log_id)) {
            case logId::ItemIncrease: change += int(record.use_num1); break;
            case logId::ItemDecrease: change -= int(record.use_num1); break;
            case logId::MoneyIncrease: change += int(record.use_num2); break;
            case logId::MoneyDecrease: change -= int(record.use_num2); break;
            case logId::UishopPurchase:
            case logId::InGamePurchase: CheckPurchase(record); break;
            default: break;
            }
        }
    }

    void CheckPurchase(const LogD& record) {
        const auto* row = Table::Shop.TryGetShopById(int(record.entity_id));
        if (!row) return;
        if (record.data_str4.empty() && row->DataGroupType != DataGroupType::Pass)
            throw Fault(fmt::format("product {} was sold without goods", row->Id));
        const int day = record.client_time / TimeStamp::SecondsPerDay;
        if (row->LimitType == sellLimitType::Daily && !daily_.insert({row->Id, day}).second)
            throw Fault(fmt::format("product {} was sold twice on one day", row->Id));
        ++purchases;
    }

    void Check(const Books& before) {
        const Books now = CountAll();
        for (const auto& [id, count] : now.goods)
            if (count != before.goods.at(id) + logged_[id])
                throw Fault(fmt::format("item {}: there were {}, the log tells of {}, and there are {}", id,
                                        before.goods.at(id), logged_[id], count));
        for (const auto* record : SyncDataShopBuyRecord::GetAllShopBuyRecord()) {
            const auto* row = Table::Shop.TryGetShopById(record->id);
            if (row && row->LimitCount > 0 && record->clientCount > row->LimitCount)
                throw Fault(
                    fmt::format("product {} was sold {} times of {}", row->Id, record->clientCount, row->LimitCount));
        }
        for (const auto& [id, row] : Table::Shop.GetRows())
            if (const auto* timer = TimerManager::GetTimer(fmt::format(ShopManager::KeyShopFormat, id));
                timer && timer->IsHeard())
                throw Fault(fmt::format("a card still follows the time of product {}", id));
        if (!ShopManager::ProductsChanged.IsEmpty()) throw Fault("a screen still listens to the shop");
    }

    std::mt19937 random_;
    std::map<int, int> logged_;           // changes of goods in this visit
    std::set<std::pair<int, int>> daily_; // product and day
    int64_t seen_ = 0;

public:
    int purchases = 0;
};

const Command visits("visits", [](std::string_view words) {
    const size_t space = std::min(words.find(' '), words.size());
    const int seed = Text::ParseInt(words.substr(0, space)).value_or(1);
    const int count = Text::ParseInt(words.substr(std::min(space + 1, words.size()))).value_or(1);
    Do("scene Lobby");
    if (ShopManager::GetOpenStage() > UserData::GetMaxStageId()) Do("cleared 12 2");
    if (FindComponents(Bookkeeper::StaticType()).empty())
        SceneObject::Create("books")->Add<Bookkeeper>()->GetObject()->KeepForever();
    Visitor visitor{unsigned(seed)};
    for (int visit = 1; visit <= count; ++visit) {
        try {
            visitor.Visit();
        } catch (const Fault& fault) {
            throw Fault(fmt::format("seed {}, visit {}: {}", seed, visit, fault.what()));
        }
    }
    Log::Info("{} visits, {} purchases", count, visitor.purchases);
});

const Command books("books", [](std::string_view) {
    Do("scene Lobby");
    if (!std::filesystem::exists(BooksFile())) return; // nobody had come to write any
    CompareBooks();
    std::filesystem::remove(BooksFile());
});

// ---- Death ----

int commitsLeft = 0;

int OnCommit(void*) {
    if (--commitsLeft == 0) kill(getpid(), SIGKILL);
    return 0;
}
int OnOpen(sqlite3* database, const char**, const sqlite3_api_routines*) {
    sqlite3_commit_hook(database, OnCommit, nullptr);
    return SQLITE_OK;
}
const Command deadly("deadly", [](std::string_view commits) {
    isDeadly = true;
    commitsLeft = Text::ParseInt(commits).value_or(1);
    sqlite3_auto_extension(reinterpret_cast<void (*)()>(OnOpen));
});
}
