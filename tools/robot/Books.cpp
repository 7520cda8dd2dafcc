// Whether what a game that died has left is whole.
#include "tools/robot/Books.h"
#include "core/GameManager.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/device/Application.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/Items.h"
#include "rules/goods/RewardManager.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/Shop.h"
#include "tests/rules/Ledger.h"
#include "tools/robot/Commands.h"

namespace {
using UserData::SavedShopBuyRecord;

// The defaulted comparison covers all three parts, so a single changed count is enough for a new
// note.
struct Inventory {
    std::map<int, int> goods;  // Count of each item, by its id.
    std::map<int, int> bought; // When each product was bought last: counts start again with each run.
    int friends = 0;           // Levels of all friends together: they cost gold too.
    bool operator==(const Inventory&) const = default;
};

Inventory CountAll() {
    Inventory all;
    // A count of zero is stored too: a later rise from 0 to 5 is then a gain in Compare, while an
    // item missing from the note counts as unchanged.
    for (const auto& [id, item] : Table::Item.GetRows())
        if (Books::IsCounted(item)) all.goods[id] = RewardManager::GetCount(id);
    for (const auto* record : SavedShopBuyRecord::GetAllRecords())
        if (record->clientCount > 0) all.bought[record->id] = record->time;
    for (const auto* character : UserData::SavedCharacter::GetAllCharacterInfo())
        all.friends += character->level + character->partCount;
    return all;
}

std::filesystem::path NoteFile() {
    return Application::DataFolder() / "books.txt";
}

class Bookkeeper : public Component {
public:
    void OnLateFrame() override { Note(); }

    static void Note() {
        // Before the data is loaded there is nothing to count, and a note of that would replace
        // the one Compare still needs.
        if (!GameManager::IsDataLoaded()) return;
        const Inventory now = CountAll();
        // Stores the new count and compares it with the old one in one step, so a frame without a
        // change writes no file.
        if (now == std::exchange(last_, now)) return;
        std::string text;
        for (const auto& [id, count] : now.goods) text += fmt::format("goods {} {}\n", id, count);
        for (const auto& [id, time] : now.bought) text += fmt::format("bought {} {}\n", id, time);
        text += fmt::format("friends 0 {}\n", now.friends);
        Files::Replace(NoteFile(), text);
    }
    static void Forget() { // Changes by hand from here to the next note.
        // The old count has to go along with the file: otherwise an unchanged count would look
        // already noted, and no new file would be written.
        last_ = {};
        std::filesystem::remove(NoteFile());
    }

private:
    inline static Inventory last_;
    DESCRIBE_HERE(Bookkeeper, Component)
};

Inventory ReadNote() {
    Inventory all;
    for (const std::string& line : Text::Split(Files::Read(NoteFile()).Text(), "\n")) {
        char kind[16] = "";
        int id = 0, count = 0;
        // The limit of 15 leaves room for the closing null in kind. Lines without all three parts
        // are skipped, such as the empty one after the last line break.
        if (std::sscanf(line.c_str(), "%15s %d %d", kind, &id, &count) != 3) continue;
        if (kind[0] == 'f')
            all.friends = count;
        else
            (kind[0] == 'g' ? all.goods : all.bought)[id] = count;
    }
    return all;
}

// Between the last note and the death at most one purchase was stored: whole, or not at all.
void Compare() {
    const Inventory before = ReadNote(), now = CountAll();
    const Table::tb_Shop* bought = nullptr;
    for (const auto& [id, time] : now.bought) {
        const auto known = before.bought.find(id);
        // A purchase noted with the same time is an old one. One noted at 5000 and now at 5060, or
        // not noted at all, is new.
        if (known != before.bought.end() && time == known->second) continue;
        if (std::exchange(bought, Table::Shop.TryGetShopById(id))) throw Fault("two purchases in one frame");
    }
    Ledger since; // The garden may have given something on arrival.
    since.Read();
    int gains = 0;
    for (const auto& [id, count] : now.goods) {
        const auto known = before.goods.find(id);
        // What the ledger explains is taken out first: with 100 noted, 130 now and 50 from the
        // ledger, the change is 130 - 50 - 100 = -20.
        const int change = known == before.goods.end() ? 0 : count - since.GetChange(id) - known->second;
        const bool isPaid = bought && Items::GetIdOfGoodsType(bought->ShopGoodsType) == id;
        // At a price of 300, a loss of 300 of the paying item passes and one of 301 doesn't,
        // unless the friends' levels differ too. A negative change implies that the item was
        // noted, so known can be read below.
        if (change < 0 && !(isPaid && change >= -bought->Price) && now.friends == before.friends)
            throw Fault(
                fmt::format("item {}: there were {}, there are {}, and nothing was bought", id, known->second, count));
        if (change == 0 && isPaid && bought->Price > 0) throw Fault(fmt::format("product {} was not paid", bought->Id));
        gains += change > 0;
    }
    const auto* item =
        bought && bought->DataGroupType == DataGroupType::Item ? Table::Item.TryGetItemById(bought->TargetId) : nullptr;
    // Goods that aren't counted can't show a gain here, so only a counted item has to raise some
    // count.
    if (item && Books::IsCounted(*item) && gains == 0) throw Fault(fmt::format("product {} gave nothing", bought->Id));
    const auto* character = bought && bought->DataGroupType == DataGroupType::Character
                                ? Table::Character.TryGetCharacterById(bought->TargetId)
                                : nullptr;
    if (character && !UserData::SavedCharacter::SkinExist(character->ReferenceId, character->Id))
        throw Fault(fmt::format("product {} gave nobody", bought->Id));
}

const Command books("books", [](std::string_view) {
    Do("scene Lobby");
    if (!std::filesystem::exists(NoteFile())) return; // No session has written any yet.
    Compare();
    // Not reached if Compare throws. After a good comparison the note has served, and must not be
    // held against later changes.
    std::filesystem::remove(NoteFile());
});
}

bool Books::IsCounted(const Table::tb_Item& item) {
    constexpr ItemType kinds[] = {ItemType::Gold, ItemType::Diamond, ItemType::Skinpart, ItemType::Starter,
                                  ItemType::Ingame};
    return std::ranges::find(kinds, item.Type) != std::end(kinds) && item.Id < FixedItemId::FreeGold;
}

void Books::Keep() {
    // A second call finds the first keeper and adds none.
    if (FindComponents(Bookkeeper::StaticType()).empty())
        SceneObject::Create("books")->Add<Bookkeeper>()->GetObject()->KeepForever();
}
void Books::Note() {
    Bookkeeper::Note();
}
void Books::Forget() {
    Bookkeeper::Forget();
}
