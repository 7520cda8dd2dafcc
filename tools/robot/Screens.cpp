// Pages of the book that the screens have by themselves, so that whatever is added to them gets its own.
#include "core/SceneLoadingManager.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Scrolling.h"
#include "rules/characters/Characters.h"
#include "rules/events/PassState.h"
#include "rules/passes/PassPurchase.h"
#include "rules/passes/PassSettlement.h"
#include "rules/stages/SavedStage.h"
#include "scenes/characters/CharacterScene.h"
#include "scenes/characters/FriendPage.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/title/TitleScene.h"
#include "tables/Character.h"
#include "tables/Zone.h"
#include "tools/robot/Commands.h"
#include "tools/robot/Sight.h"
#include "ui/UITab.h"
#include "util/TimeStamp.h"
#include <fmt/format.h>
#include <set>

namespace {
void AddPage(std::string_view name) {
    Do(fmt::format("page {}", name));
}

// ---- Tabs and lists ----

bool IsAtEnd(ScrollView& list) {
    constexpr float worthAPage = 100;
    // The content may have changed since the list was last measured, and old bounds would give a
    // wrong distance.
    list.InvalidateBounds();
    // Less than 100 units to go counts as the end: a list with 60 left gets no further page.
    return list.WayTo(1, 1).Length() < worthAPage;
}

// The first page has the bare name, later ones end in -2 and -3. All lists on the screen are
// turned together and share their pages.
void TurnLists(const std::string& name) {
    AddPage(name);
    // Several things that can be touched may lead to the same list. The set keeps it from being
    // turned twice for one page.
    std::set<ScrollView*> lists;
    for (const Seen& seen : Sight::Touchable())
        for (ScrollView* list : seen.object->GetAllBelow<ScrollView>())
            if (list->CanMoveVertically() || list->CanMoveHorizontally()) lists.insert(list);
    // The second page turns by 1.1 pages, the third goes straight to the end. A list ten pages
    // long so gets three pages: its start, the next part and its end.
    for (int page = 2;; ++page) {
        // Lists at their end drop out, and the loop stops when none is left.
        std::erase_if(lists, [](ScrollView* list) { return IsAtEnd(*list); });
        if (lists.empty()) return;
        // Nothing of the first page is seen again, and the middle of a long list has none of its own.
        for (ScrollView* list : lists) list->TurnPages(page == 2 ? 1.1f : INFINITY);
        Run(25);
        AddPage(fmt::format("{}-{}", name, page));
    }
}

// Some tabs have tabs of their own.
void OpenTabs(const std::string& name, std::set<const TabGroup*> above) {
    // Goes down into tabs within tabs. The first bar that isn't in above is taken, and its tabs
    // are opened in turn; where no new bar is found, the lists are turned.
    std::vector<Seen> tabs;
    const TabGroup* group = nullptr;
    for (const Seen& seen : Sight::Touchable()) {
        const TabGroup* bar = seen.object->Parent() ? seen.object->Parent()->Get<TabGroup>() : nullptr;
        // Keeps to one bar for each level. Another bar on the screen is found by the calls further
        // down, once this one is in above.
        if (!bar || above.contains(bar) || (group && bar != group)) continue;
        group = bar;
        tabs.push_back(seen);
    }
    if (tabs.empty()) return TurnLists(name);
    // The set is passed by value, so a bar found below one tab isn't held to be known below its
    // neighbour.
    above.insert(group);
    for (const Seen& tab : tabs) {
        // Tapped by path, because the place was measured before the earlier tabs were opened.
        Do("tap " + tab.object->Path());
        Run(20);
        // The names are joined on the way down: below "4" the tab rewards becomes "4-rewards", and
        // without a name just "rewards".
        OpenTabs(name.empty() ? tab.object->Name : fmt::format("{}-{}", name, tab.object->Name), above);
    }
}

const Command pages("pages", [](std::string_view name) { OpenTabs(std::string(name), {}); });

// ---- Friends ----

const Command friendPages("friendpages", [](std::string_view) {
    Do("scene Character");
    for (const int id : Table::Character.BaseCharacterIds) {
        CharacterScene::GetInstance()->ShowCharacterDetail(id);
        Run(20);
        AddPage(std::to_string(id));
    }
});

const Command wardrobes("wardrobes", [](std::string_view) {
    Do("scene Character");
    CharacterScene& screen = *CharacterScene::GetInstance();
    for (const int id : Table::Character.BaseCharacterIds) {
        // The last id that is listed under the friend, so the list must be there and not be empty.
        const int costume = Table::Character.GetCharacterIdsByReferenceId(id)->back();
        Do(fmt::format("own {}", id));
        Do(fmt::format("own {}", costume));
        // Worn after both gifts and before the friend is shown, so that the page is built with the
        // costume.
        Characters::WearCostume(costume);
        screen.ShowCharacterDetail(id);
        screen.GetObject()->GetBelow<FriendPage>()->OpenWardrobe();
        Run(20);
        AddPage(std::to_string(id));
    }
});

// ---- The garden ----

void ShowMap(const std::string& name) {
    Do("wheel -10");
    Run(20);
    AddPage(name);
}

// Photographs every open zone by day and then by night. The first loop also makes the progress
// that the night pictures show.
const Command zones("zones", [](std::string_view) {
    EnterGame();
    const auto& all = Table::Zone.GetOpenZones();
    for (const auto* zone : all) {
        // More stars go with a lower last stage. For a zone that starts at 21 the commands are
        // "cleared 30 1", "cleared 27 2" and "cleared 24 3".
        for (const int stars : {1, 2, 3}) Do(fmt::format("cleared {} {}", zone->StartStage + 12 - 3 * stars, stars));
        for (int i = 0; i < 5; ++i) UserData::SavedStage::SetNightClear(zone->StartStage + i);
        // Loads the lobby again even if it is there, so that the map is built from the progress
        // just saved.
        Do("scene Lobby");
        ComeHome();
        ShowMap(zone->PrefabName);
        Do("drag 640 200 640 600");
        Run(60);
        AddPage(zone->PrefabName + "-top");
    }
    // Switched once, after all pictures by day; the second loop then moves between the zones
    // without loading the lobby again.
    Do("tap modeChange");
    for (const auto* zone : all) {
        // Waits before the move for whatever still goes on, and after it for the move itself.
        RunUntil(&LobbyScene::IsFree, "the map");
        LobbyScene::GetInstance()->MoveToZone(zone->Id);
        RunUntil(&LobbyScene::IsFree, "the map");
        Run(30);
        ShowMap(zone->PrefabName + "-night");
    }
});

// ---- The passes of all seasons ----

const Command seasons("seasons", [](std::string_view) {
    std::set<bool> kinds;
    // Ends when the current group has been shown before, so the seasons are followed until one
    // comes round again.
    for (std::set<int> shown; shown.insert(Passes::GetCurrentGroup()).second;) {
        const int group = Passes::GetCurrentGroup();
        const bool isTrail = Passes::IsQelGroup(group);
        Do("scene Lobby");
        Do("give 8 430");
        Do("gather 100");
        Do(isTrail ? "scene QelPass" : "scene BattlePass");
        WaitForNewSteps();
        // The full set of tabs is photographed for the first season of each of the two kinds;
        // later ones get the page after the purchase alone.
        if (kinds.insert(isTrail).second) Do(fmt::format("pages {}", group));
        Passes::ApplyPurchase();
        Do("tap tabs/rewards");
        Run(60);
        AddPage(fmt::format("{}-bought", group));
        // Moves the clock 28 days on, which is 2,419,200 seconds. The ended pass is settled before
        // the loop asks for the current group again.
        Do(fmt::format("clock +{}", 28 * TimeStamp::SecondsPerDay));
        Run(70);
        Passes::SettleEnded();
    }
});

// ---- The title, when a patch has come ----

const Command patch("patch", [](std::string_view) { TitleScene::GetInstance()->ShowDownloadPopup(12'345'678); });

// ---- All screens, as they are in another window ----

const Command tour("tour", [](std::string_view name) {
    // The name goes in front, so "tour tall" makes pages such as "tall-Lobby" and "tall-Shop", and
    // the tours of different windows stay apart.
    for (const char* screen : {"Lobby", "Character", "StarAdventure", "WishLamp", "Shop", "Achieve", "QelPass"}) {
        Do(fmt::format("scene {}", screen));
        Run(120);
        AddPage(fmt::format("{}-{}", name, screen));
    }
});
}
