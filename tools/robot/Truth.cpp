// Whether screens and popups show what is true, whatever happens while they are open. For a quarter of an hour, by
// players whom nobody has been before:
//
//     printf 'seed %s\nlives 15 truth # 20' $RANDOM | build/check/robot /dev/stdin
#include "core/GameManager.h"
#include "core/Lessons.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SceneLoadingManager.h"
#include "core/StateWatch.h"
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "rules/events/PassState.h"
#include "rules/passes/PassSettlement.h"
#include "rules/shop/ShopManager.h"
#include "scenes/characters/CharacterScene.h"
#include "scenes/passes/PassPopups.h"
#include "scenes/passes/PassScene.h"
#include "scenes/stage/StageScene.h"
#include "tables/Character.h"
#include "tables/Tutorial.h"
#include "tools/robot/Changes.h"
#include "tools/robot/Commands.h"
#include "tools/robot/Sight.h"
#include "ui/GalleryExamples.h"
#include "ui/PopupScene.h"
#include "userdata/RowCache.h"
#include "userdata/UserData.h"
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

Details LookAround() {
    // Another play has another board, score, goals and heart; a lesson's bubble may stand over a friend who bobs; the
    // others come and go by themselves.
    constexpr std::string_view restless[] = {
        "Ingame/ui/board/",         "/uiScoreInfo/",    "/gridMission/",     "/heartCost/",
        "/activatorStartBtn/hint/", "/objGetEff/burst", "/focusMessageView/"};
    const bool isCovered = PopupScene::GetOpenPopupCount() > 0; // Then a pass counts new medals later.
    Details details = Sight::AllDetails();
    std::erase_if(details, [&](const auto& entry) {
        const auto isIn = [&](std::string_view part) { return entry.first.find(part) != std::string::npos; };
        return std::ranges::any_of(restless, isIn) || (isCovered && isIn("/safe/medals/"));
    });
    return details;
}

// What is seen for some seconds: always, and at least once. What moves for ever may be anywhere.
struct Look {
    Details always, once;

    static Look Take() {
        Run(100);
        StateWatch::ShowAgain(); // As each second does, but here the clock stands.
        Run(50);
        Look look{LookAround(), {}};
        look.once = look.always;
        for (int i = 0; i < 5; ++i) {
            Run(47);
            Details now = LookAround();
            look.always = look.always - (look.always - now);
            look.once.merge(now - look.once);
        }
        std::erase_if(look.always, [](const auto& entry) { return !entry.second.isInView; });
        for (const auto& [path, detail] : look.once - look.always)
            if (detail.place) look.once.insert({path, {"", Rect()}});
        return look;
    }
    Details operator-(const Look& other) const { return always - other.once; }
};

bool IsHome() {
    return GameManager::GetCurrentSceneType() == SceneType::Lobby && PopupScene::GetOpenPopupCount() == 0;
}
void Leave() {
    if (Lessons::isPlaying) Lessons::Get().SkipTutorial(true);
    while (PopupScene::GetOpenPopupCount() > 0) PopupScene::ClosePopup(PopupId::None);
    const SceneType scene = GameManager::GetCurrentSceneType();
    if (scene != SceneLoadingManager::GetMainSceneType()) SceneLoadingManager::GetController(scene)->CloseScene();
}
// Whoever leaves has seen what was new. That is undone, so that it is new again at the next visit.
void LeaveUnseen() {
    struct Undone {};
    try {
        UserData::Database().GetConnection().Transaction([] {
            Leave();
            throw Undone();
        });
    } catch (const Undone&) {
        UserData::RowCache::ReadAllAnew();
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
        WaitForNewSteps();
        return true;
    } catch (const Fault&) { // It is gone, or something lies over it.
        return false;
    }
}

std::string LastOf(const std::string& path) {
    return path.substr(path.rfind('/', path.rfind('/') - 1) + 1);
}

struct Place {
    std::string name;
    std::function<void()> open;
    std::vector<std::string> taps = {}; // The paths of what is tapped then.
    bool isFromNewLobby = false;        // So that all screens are made anew.

    bool Open() const try { // False if the way is closed, or changes something itself and leads elsewhere next time.
        if (GameManager::IsDataLoaded()) LeaveUnseen();
        if (isFromNewLobby) Do("scene Lobby");
        ComeHome();
        Random::SetNumbers(1);
        open();
        Run(taps.empty() ? 2 : 120); // Some refuse taps at first.
        WaitForNewSteps();
        const int stored = UserData::Database().CountChanges();
        return std::ranges::all_of(taps, Tap) && UserData::Database().CountChanges() == stored;
    } catch (const Fault&) {
        return false;
    }
    std::string Describe() const {
        std::string text = name;
        for (const std::string& path : taps) text += " > " + LastOf(path);
        return text;
    }
};

// The present screen, if it can say how to show the same again.
std::optional<Place> FindScreen(std::string name) {
    const SceneType scene = GameManager::GetCurrentSceneType();
    const auto* controller = SceneLoadingManager::GetController(scene); // None between two screens.
    const auto param = controller ? controller->GetEscapeParam() : std::nullopt;
    // Panels over a friend's page are left with it, as is the week of the pass's quests.
    if (!param || Sight::Find("ui/friend/over") || Sight::Find("periods")) return std::nullopt;
    return Place{std::move(name), [=] { SceneEscapeEventManager::Open(scene, param); }};
}

// These begin a season or an offer of their own, or turn to the next page.
bool IsOtherEachTime(std::string_view example) {
    return example.starts_with("Pass: ") || example.ends_with(" season") || example.ends_with(" event") ||
           example.ends_with(" offer") || example.ends_with(" offers") || example == "Shop: with a present";
}

void EnterStage() {
    Do("give 2 1"); // The heart that it costs.
    Do("stage 12");
}

std::vector<Place> ListPlaces(int friendId, int lessonId) {
    std::vector<Place> places{{"Lobby", [] { Do("scene Lobby"), ComeHome(); }},
                              {"Lobby, offers", [] {}, {"cells/package"}},
                              {"Title", [] { Do("scene Title"); }},
                              {"Ingame", EnterStage},
                              {"Ingame, out of turns", [] {
                                   EnterStage();
                                   StageScene::GetInstance()->OfferTurns();
                               }}};
    for (int taps = 0; taps < 3; ++taps)
        places.push_back({fmt::format("Lesson {} after {} taps", lessonId, taps), [=] {
                              Do(fmt::format("lesson {}", lessonId));
                              Do(fmt::format("follow {}", taps));
                              if (!Lessons::isPlaying) throw Fault("the lesson is over");
                          }});
    const int group = Passes::GetCurrentGroup(), season = Passes::GetCurrentUniqueId();
    const auto addOfPass = [&](std::string_view part, std::function<void()> open) {
        places.push_back({fmt::format("Pass, {}", part), [=] {
                              const bool isRunning = group != 0 && Passes::GetCurrentUniqueId() == season;
                              isRunning ? open() : throw Fault("its season is over");
                          }});
    };
    const PopupId guide = Passes::IsQelGroup(group) ? PopupId::QelPassGuide : PopupId::BattlePassGuide;
    addOfPass("how it works", [=] { PopupScene::Show(guide, group); });
    addOfPass("offer", [=] { PassPopups::OpenSalesPitch(group); });
    addOfPass("thanks", [=] { PassPopups::OpenPurchased(group); });
    addOfPass("medals", PassPopups::OpenTickets);
    const auto add = [&](SceneType type, SceneParam param, std::string_view part) {
        places.push_back(
            {fmt::format("{} {}", EnumText(type), part), [=] { SceneEscapeEventManager::Open(type, param); }});
    };
    using enum CharacterScene::ViewType;
    add(SceneType::Character, {}, "list");
    add(SceneType::Character, {int(CharacterDetail), friendId}, std::to_string(friendId));
    add(SceneType::Character, {int(CharacterDetail), friendId, 1}, fmt::format("{}, wardrobe", friendId));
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

bool HasEndedPass() { // At the title nobody plays yet.
    return GameManager::IsDataLoaded() && Passes::IsEndedUnrewarded();
}

class Witness {
    int Pick(int count) { return chance_.Range(0, count); }
    template <class List> auto PickFrom(const List& list) {
        return *std::next(list.begin(), Pick(int(std::distance(list.begin(), list.end()))));
    }

public:
    explicit Witness(uint64_t seed) : chance_(seed) {}

    void Try(std::string_view name) {
        if (HasEndedPass()) Passes::SettleEnded(); // As the popup does that tells of its end.
        ComeHome();
        if (Pick(4) == 0) Do(fmt::format("cleared {} {}", UserData::GetMaxStageId() + Pick(9), 1 + Pick(3)));
        for (int i = Pick(4); i > 0; --i) ChangeSomething(chance_);
        std::optional<Place> place = FindPlace(name);
        if (!place) return;

        const std::string where = Where();
        const int popups = PopupScene::GetOpenPopupCount();
        std::string story = place->Describe();
        const int play = Pick(6);
        if (play < 2) story += ", " + (play == 0 ? PlayAbove(*place) : PlayWithin(*place));
        const Ref<SceneController> screen = SceneLoadingManager::GetController(SceneLoadingManager::GetMainSceneType());
        for (int i = Pick(2) + (play < 2 ? 0 : 1); i > 0; --i) story += ", " + ChangeSomething(chance_);
        while (PopupScene::GetOpenPopupCount() > popups) PopupScene::ClosePopup(PopupId::None);
        const Look kept = Look::Take();
        if (Where() != where || !screen) return; // It has closed by itself, or with the screen below it.
        if (HasEndedPass()) return;              // Coming home settles it, and more is new.

        if (!place->Open() || Where() != where) return;
        const Look anew = Look::Take();
        if ((kept - anew).empty() && (anew - kept).empty()) return;
        place->Open(); // What differs each time is no fault.
        const Look again = Look::Take();
        const Details restless = Unite(anew - again, again - anew);
        Note(WithoutPaths(kept - anew, restless), WithoutPaths(anew - kept, restless), story);
    }

    std::string Tell() const {
        std::string text;
        for (const auto& [path, finding] : found_) text += finding + "\n";
        return text;
    }

private:
    // Open, and often some taps away from where it began. Nothing if the same taps lead elsewhere next time.
    std::optional<Place> FindPlace(std::string_view name) {
        std::vector<Place> places =
            ListPlaces(PickFrom(Table::Character.BaseCharacterIds), PickFrom(Table::Tutorial.GetRows()).first);
        std::erase_if(places, [&](const Place& place) { return place.name.find(name) == std::string::npos; });
        if (places.empty()) throw Fault("no screen or popup is called so");
        Place place = PickFrom(places);
        place.Open();
        for (int i = Pick(3); i > 0; --i)
            if (const std::string path = TapSomething(); !path.empty()) place.taps.push_back(path);
        const std::string where = Where();
        if (PopupScene::IsActive(PopupId::OptionCredit)) return {}; // They rise by themselves.
        const auto isInList = [](const std::string& path) {
            return path.find("/view/") != std::string::npos || path.ends_with("/list"); // Then its middle was hit.
        };
        if (const auto screen = FindScreen(place.Describe()); screen && PopupScene::GetOpenPopupCount() == 0)
            place = *screen;
        else if (std::ranges::any_of(place.taps, isInList)) // It may have another order next time.
            return {};
        place.isFromNewLobby = Pick(3) == 0;
        // What is new at the first visit isn't at the second.
        const bool isOpen = place.Open() && place.Open() && Where() == where;
        return isOpen ? std::optional(place) : std::nullopt;
    }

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

    // Returns its path, or nothing if that is no way for the next time.
    std::string TapSomething() {
        std::vector<Seen> all = Sight::Touchable();
        std::erase_if(all, [](const Seen& seen) { // The neighbour may be another next time, and the story is long.
            const std::string& name = seen.object->Name;
            return name == "buttonLeft" || name == "buttonRight" || name == "intro";
        });
        if (all.empty() || PopupScene::IsActive(PopupId::GameExit)) return {};
        const std::string path = PickFrom(all).object->Path();
        return Tap(path) ? path : std::string();
    }

    // In popups over it, as a player would. What a tap does to the screen itself counts as nothing.
    std::string PlayAbove(Place& place) {
        const int popups = PopupScene::GetOpenPopupCount();
        if (!place.taps.empty()) return "nothing"; // They may have opened what closes now.
        std::string story = "taps on " + LastOf(TapSomething());
        const bool isOtherPage = story.find("tabs/") != std::string::npos; // It may bring gifts, too.
        if (PopupScene::GetOpenPopupCount() <= popups || isOtherPage) return place.Open(), "nothing";
        for (int i = Pick(4); i > 0 && PopupScene::GetOpenPopupCount() > popups; --i)
            story += " and " + LastOf(TapSomething());
        // Whoever lacks diamonds for gold is led to another page of the shop.
        if (const auto screen = popups == 0 ? FindScreen(place.name) : std::nullopt) place = *screen;
        return story;
    }

    // On the screen itself, where the same page can be opened again.
    std::string PlayWithin(Place& place) {
        std::string story = "taps on";
        for (int i = 1 + Pick(4); i > 0; --i) story += " " + LastOf(TapSomething());
        const SceneType scene = GameManager::GetCurrentSceneType();
        constexpr std::array simple{SceneType::Achieve, SceneType::StarAdventure, SceneType::QelPass};
        const bool isSamePage = place.taps.empty() && std::ranges::find(simple, scene) != simple.end() &&
                                story.find("tab") == std::string::npos;
        if (const auto screen = FindScreen(place.name))
            place = *screen;
        else if (!isSamePage)
            return place.Open(), "nothing";
        return story;
    }

    RandomGenerator chance_;
    std::map<std::string, std::string> found_;
};

const Command truth("truth", [](std::string_view words) {
    int seed = 1, count = 1, nameAt = int(words.size());
    const std::string text(words);
    std::sscanf(text.c_str(), "%d %d %n", &seed, &count, &nameAt);
    StopClock(true);
    Do("cleared 24 2");
    Do(fmt::format("clock +{}", seed % 12 * 7 * TimeStamp::SecondsPerDay)); // After twelve weeks all passes were open.
    Witness witness{uint64_t(seed)};
    for (int i = 0; i < count; ++i) witness.Try(text.substr(size_t(nameAt)));
    StopClock(false);
    if (const std::string found = witness.Tell(); !found.empty()) throw Fault("\n" + found);
});
}

void ComeHome() {
    for (int quiet = 0; quiet < 3; quiet = IsHome() ? quiet + 1 : 0) { // Gifts and news come first.
        Leave();
        if (SceneLoadingManager::GetMainSceneType() != SceneType::Lobby) Do("scene Lobby");
        Run(20);
    }
}

void WaitForNewSteps() {
    const auto isLightingUp = [] {
        const auto* pass =
            dynamic_cast<PassScene*>(SceneLoadingManager::GetController(GameManager::GetCurrentSceneType()));
        return pass && pass->IsBusy();
    };
    for (int i = 0; i < 30 && isLightingUp(); ++i) Run(60);
}
