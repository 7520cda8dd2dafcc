// Whether screens and popups show what is true, whatever happens while they are open.
//
//     truth SEED [COUNT [NAME]]     opens one by chance, lets something change, and compares what is seen with the same
//                                   opened anew; COUNT times. With a NAME, as Shop or Lobby: only those with that in
//                                   theirs. Whatever differs ends the script, once all are through
#include "core/GameManager.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "rules/characters/CharacterLists.h"
#include "rules/characters/LevelUp.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/quests/QuestProgress.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopManager.h"
#include "rules/shop/ShopRules.h"
#include "scenes/characters/CharacterScene.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/Quest.h"
#include "tables/Shop.h"
#include "tools/robot/Commands.h"
#include "tools/robot/Sight.h"
#include "ui/GalleryExamples.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/Language.h"
#include "util/LocalPrefs.h"
#include "util/PopupId.h"
#include "util/TimeStamp.h"

namespace {
using Sight::Details;

Details operator-(const Details& details, const Details& others) {
    Details rest;
    for (const auto& [path, detail] : details) {
        const auto [begin, end] = others.equal_range(path);
        if (std::none_of(begin, end, [&](const auto& other) { return other.second == detail; }))
            rest.insert({path, detail});
    }
    return rest;
}

Details Unite(Details details, Details others) {
    details.merge(others);
    return details;
}
Details WithoutPaths(Details details, const Details& others) {
    std::erase_if(details, [&](const auto& entry) { return others.contains(entry.first); });
    return details;
}

// What is seen for a second: always, and at least once. So whatever moves for ever says nothing.
struct Look {
    Details always, once;

    static Look Take() {
        Run(150);
        Look look{Sight::AllDetails(), {}};
        look.once = look.always;
        for (int i = 0; i < 5; ++i) {
            Run(13);
            Details now = Sight::AllDetails();
            look.always = look.always - (look.always - now);
            look.once.merge(now - look.once);
        }
        return look;
    }
    Details operator-(const Look& other) const { return always - other.once; }
};

bool IsHome() {
    return GameManager::GetCurrentSceneType() == SceneType::Lobby && PopupScene::GetOpenPopupCount() == 0;
}
void ComeHome() {
    for (int quiet = 0; quiet < 3; quiet = IsHome() ? quiet + 1 : 0) { // Gifts and news come first.
        while (PopupScene::GetOpenPopupCount() > 0) PopupScene::ClosePopup(PopupId::None);
        const SceneType scene = GameManager::GetCurrentSceneType();
        if (SceneLoadingManager::GetMainSceneType() != SceneType::Lobby)
            Do("scene Lobby");
        else if (scene != SceneType::Lobby)
            SceneLoadingManager::GetController(scene)->CloseScene();
        Run(20);
    }
}

std::string Where() {
    std::string where(EnumText(GameManager::GetCurrentSceneType()));
    for (int id = 0; id < int(PopupId::Max); ++id)
        if (PopupScene::IsActive(PopupId(id))) where += fmt::format(" {}", EnumText(PopupId(id)));
    return where;
}

bool Tap(const std::string& path) {
    try {
        Do("tap " + path);
        RunUntil([] { return !SceneLoadingManager::IsChangingScene(); }, "the end of the loading screen");
        Run(30);
        return true;
    } catch (const Fault&) { // It is gone, or something lies over it.
        return false;
    }
}

struct Place {
    std::string name;
    std::function<void()> open;
    std::vector<std::string> taps = {}; // The paths of what is tapped then.

    bool Open() const {
        ComeHome();
        Random::SetNumbers(1);
        open();
        Run(2);
        return std::ranges::all_of(taps, Tap);
    }
    std::string Describe() const {
        std::string text = name;
        for (const std::string& path : taps) text += " > " + path.substr(path.rfind('/', path.rfind('/') - 1) + 1);
        return text;
    }
};

// These begin a season or an offer of their own, or turn to the next page.
bool IsOtherEachTime(std::string_view example) {
    return example.starts_with("Pass: ") || example.ends_with(" season") || example.ends_with(" event") ||
           example.ends_with(" offer") || example.ends_with(" offers") || example == "Shop: with a present";
}

std::vector<Place> ListPlaces() {
    std::vector<Place> places{{"Lobby", [] { Do("scene Lobby"), ComeHome(); }}};
    const auto add = [&](SceneType type, SceneParam param, std::string_view part) {
        places.push_back(
            {fmt::format("{} {}", EnumText(type), part), [=] { SceneEscapeEventManager::Open(type, param); }});
    };
    using enum CharacterScene::ViewType;
    add(SceneType::Character, {}, "list");
    for (const int id : Table::Character.BaseCharacterIds)
        add(SceneType::Character, {int(CharacterDetail), id}, std::to_string(id));
    add(SceneType::Character, {int(Collection)}, "collections");
    add(SceneType::Character, {int(PhotoAlbum)}, "albums");
    for (int tab = 0; tab < int(ShopTab::Max); ++tab) add(SceneType::Shop, {tab}, std::to_string(tab));
    for (int tab = 0; tab < 2; ++tab) {
        add(SceneType::QelPass, {tab}, std::to_string(tab));
        add(SceneType::BattlePass, {tab}, std::to_string(tab));
    }
    for (const SceneType type : {SceneType::Achieve, SceneType::StarAdventure, SceneType::WishLamp}) add(type, {}, "");
    for (const GalleryExample& example : GalleryExample::All())
        if (example.IsPopup() && !IsOtherEachTime(example.name)) places.push_back({example.name, example.open});
    return places;
}

class Witness {
    int Pick(int count) { return chance_.Range(0, count); }
    template <class List> auto PickFrom(const List& list) {
        return *std::next(list.begin(), Pick(int(std::distance(list.begin(), list.end()))));
    }

public:
    explicit Witness(uint64_t seed) : chance_(seed) {}

    void Try(std::string_view name) {
        std::vector<Place> places = ListPlaces();
        std::erase_if(places, [&](const Place& place) { return place.name.find(name) == std::string::npos; });
        if (places.empty()) throw Fault("no screen or popup is called so");
        if (Pick(4) == 0) Do(fmt::format("cleared {} {}", UserData::GetMaxStageId() + Pick(9), 1 + Pick(3)));
        for (int i = Pick(4); i > 0; --i) Change();
        Place place = PickFrom(places);
        place.Open();
        for (int i = Pick(3); i > 0; --i)
            if (const std::string path = TapSomething(); !path.empty()) place.taps.push_back(path);
        const std::string where = Where();
        // What is new at the first visit isn't at the second, and a way that changes something leads elsewhere next
        // time.
        const int stored = UserData::Database().CountChanges();
        if (!place.Open() || Where() != where) return;
        if (!place.taps.empty() && UserData::Database().CountChanges() != stored) return;
        const int popups = PopupScene::GetOpenPopupCount();
        std::string story = place.Describe() + ": " + Change();
        if (Pick(2) == 0) story += ", " + Change();
        while (PopupScene::GetOpenPopupCount() > popups) PopupScene::ClosePopup(PopupId::None);
        const Look kept = Look::Take();
        if (Where() != where) return; // It has closed by itself.
        if (!place.Open() || Where() != where) return;
        const Look anew = Look::Take();
        if ((kept - anew).empty() && (anew - kept).empty()) return;
        place.Open();
        const Look again = Look::Take();
        // What differs each time is no fault.
        const Details restless = Unite(anew - again, again - anew);
        Note(WithoutPaths(kept - anew, restless), WithoutPaths(anew - kept, restless), story);
    }

    std::string Tell() const {
        std::string text;
        for (const auto& [path, finding] : found_) text += finding + "\n";
        return text;
    }

private:
    // Once for each object, and for all cells of a list.
    void Note(const Details& old, const Details& anew, const std::string& story) {
        std::map<std::string, std::pair<std::string, std::string>> differences; // By path.
        const auto add = [&](const Details& details, auto side) {
            for (const auto& [path, detail] : details) {
                std::string& text = differences[path].*side;
                if (!text.empty()) text += ", ";
                text += detail.place ? fmt::format("{:.0f} x {:.0f} at {:.0f},{:.0f}", detail.place->width,
                                                   detail.place->height, detail.place->x, detail.place->y)
                                     : detail.text;
            }
        };
        add(old, &std::pair<std::string, std::string>::first);
        add(anew, &std::pair<std::string, std::string>::second);
        const auto orNothing = [](const std::string& text) { return text.empty() ? "nothing" : text; };
        for (const auto& [path, texts] : differences) {
            std::string kind = path;
            std::erase_if(kind, [](char c) { return c >= '0' && c <= '9'; });
            found_.try_emplace(kind, fmt::format("{}: {}; anew: {} ({})", path, orNothing(texts.first),
                                                 orNothing(texts.second), story));
        }
    }

    // Returns its path, or nothing if that is no way for the next time. Arrows lead to a neighbour, who may be another.
    std::string TapSomething() {
        std::vector<std::string> paths;
        for (const Seen& seen : Sight::All())
            if (seen.takesTouches && seen.object->Name != "buttonLeft" && seen.object->Name != "buttonRight")
                paths.push_back(seen.object->Path());
        if (paths.empty() || PopupScene::IsActive(PopupId::GameExit)) return {};
        const std::string path = PickFrom(paths);
        return Tap(path) ? path : std::string();
    }

    std::string Change() {
        constexpr MorvLogType cause = MorvLogType::Cheat;
        const auto key = ClientLogManager::NewKey(cause);
        const auto friendId = [this] { return PickFrom(Table::Character.BaseCharacterIds); };
        switch (Pick(13)) {
        case 0:
        case 1:
        case 2: {
            constexpr std::array amounts{0, 1, 30, 700, 60'000};
            const int item = PickFrom(Table::Item.GetRows()).first, count = PickFrom(amounts);
            RewardManager::ApplyItem(ItemApplyMode::Set, item, count, cause, key);
            return fmt::format("having {} of item {}", count, item);
        }
        case 3: {
            const int id = friendId(), count = 1 + Pick(60);
            Do(fmt::format("charms {} {}", id, count));
            return fmt::format("{} charms for {}", count, id);
        }
        case 4: {
            const int id = PickFrom(Table::Character.GetRows()).first;
            Do(fmt::format("own {}", id));
            return fmt::format("meeting {}", id);
        }
        case 5: {
            const int id = PickFrom(Characters::GetOwnedIds());
            return fmt::format("level up of {}: {}", id, Characters::LevelUp(id).has_value());
        }
        case 6: {
            QuestProgressUpdater::Batch batch;
            for (const auto& [id, row] : Table::Quest.GetRows())
                if (Pick(4) == 0) batch.emplace_back(row.QuestConditionType, 1 + Pick(30));
            QuestProgressUpdater::ApplyQuestUpdates(batch);
            return "progress of quests";
        }
        case 7: {
            const auto& row = PickFrom(Table::Shop.GetRows()).second;
            if (!Shop::IsGoodsOnSale(row, TimeStamp::GetServerNow()) || !Shop::CanBuyProduct(row, PurchaseCheck::Buy))
                return Change();
            UserData::Transaction([&] { Shop::GrantPurchasedProduct(row); });
            return fmt::format("the purchase of {}", row.Id);
        }
        case 8: {
            if (!IsHome() && !PopupScene::IsActive(PopupId::Option)) return Change(); // The options change it.
            const std::string code(Language::GetLanguageCode(LanguageType(Pick(int(LanguageType::Max)))));
            LocalPrefs::SetLanguageCode(code);
            return "the language " + code;
        }
        case 9: {
            constexpr std::array<std::pair<int, int>, 4> sizes{{{1280, 720}, {960, 720}, {1600, 720}, {720, 1280}}};
            const auto [width, height] = PickFrom(sizes);
            Screen::Resize(width, height);
            return fmt::format("size {} {}", width, height);
        }
        case 10: {
            const int left = TimeStamp::GetTomorrowStart() - TimeStamp::GetServerNow();
            Do(fmt::format("clock +{}", left + Pick(100)));
            return "midnight";
        }
        default: {
            constexpr std::array longest{90, 4'000, 90'000, 2'000'000};
            const int seconds = Pick(PickFrom(longest));
            Do(fmt::format("clock +{}", seconds));
            return fmt::format("{} seconds", seconds);
        }
        }
    }

    RandomGenerator chance_;
    std::map<std::string, std::string> found_;
};

const Command truth("truth", [](std::string_view words) {
    int seed = 1, count = 1, nameAt = 0;
    const std::string text(words);
    std::sscanf(text.c_str(), "%d %d %n", &seed, &count, &nameAt);
    StopClock(true);
    Do("cleared 24 2");
    Witness witness{uint64_t(seed)};
    for (int i = 0; i < count; ++i) witness.Try(text.substr(size_t(nameAt)));
    StopClock(false);
    if (const std::string found = witness.Tell(); !found.empty()) throw Fault("\n" + found);
});
}
