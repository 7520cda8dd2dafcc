// Goals: the shop's lists are built within 0.5 ms, for a new player within 2 ms; it opens within 5 ms, another tab
// within 3 ms. The season pass and the wish lamp open within 15 ms for the first time, and no frame of a drag along the
// trail takes 4 ms. Each figure comes from a game of its own.
#include "core/Game.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SceneLoadingManager.h"
#include "rules/shop/ShopManager.h"
#include "rules/tutorial/SavedTutorial.h"
#include "scenes/shop/ShopScene.h"
#include "scenes/shop/ShopWays.h"
#include "scenes/title/TitleScene.h"
#include "tables/Tutorial.h"
#include "tools/bench/Game.h"
#include "tools/bench/ProcessorTime.h"
#include "ui/PopupScene.h"
#include "ui/ReuseScrollListTable.h"
#include "ui/UITab.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"
#include <unistd.h>

namespace {
void EnterLobby() {
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("petalkin-bench-shop-{}", getpid());
    Game::Start({.dataFolder = folder, .seed = 1, .isHeadless = true, .canDraw = false});
    const auto isAt = [](SceneType scene) {
        return SceneLoadingManager::GetMainSceneType() == scene && !SceneLoadingManager::IsChangingScene();
    };
    TurnUntil([&] { return isAt(SceneType::Title); });
    LocalPrefs::SetTermsAgreed(true);
    TitleScene::GetInstance()->SetState(TitleState::LoadData);
    TurnUntil([&] { return isAt(SceneType::Lobby); });
    UserData::Transaction([] {
        for (const auto& [id, row] : Table::Tutorial.GetRows()) UserData::SavedTutorial::SetClear(id);
        UserData::SetMaxStageId(40);
    });
    for (int i = 0; i < 300; ++i) Application::Turn();
    PopupScene::CloseAllPopups();
}

double Median( // Of processor time.
    int times, const std::function<void(int)>& action, const std::function<void()>& after = [] {}) {
    std::vector<double> spent;
    for (int i = 0; i < times; ++i) {
        const double start = ProcessorMilliseconds();
        action(i);
        spent.push_back(ProcessorMilliseconds() - start);
        after();
    }
    std::ranges::sort(spent);
    return spent[spent.size() / 2];
}

void Open(int) {
    ShopWays::OpenShop(ShopTab::Package, ShopEntryType::Lobby, 0);
    Application::Turn();
}
void Close() {
    ShopScene::GetInstance()->CloseScene();
    for (int i = 0; i < 10; ++i) Application::Turn();
}

void BuildLists(int) {
    ShopManager::GetInstance().OnMainSceneLeft(SceneType::Title); // Forgets them.
    ShopManager::GetProducts(ShopTab::Gold);
}

double OpenFirst(SceneType screen) {
    return Median(1, [screen](int) {
        SceneEscapeEventManager::Open(screen);
        Application::Turn();
    });
}

double DragTrail() { // The longest frame, from end to end and back.
    OpenFirst(SceneType::QelPass);
    for (int i = 0; i < 120; ++i) Application::Turn();
    auto* trail = SceneLoadingManager::GetController(SceneType::QelPass)->GetObject()->GetBelow<ReuseScrollListTable>();
    double longest = 0;
    for (int i = 0; i < 400; ++i) {
        const auto drag = [&](int) {
            trail->GetScrollView()->MoveRelative({i < 200 ? -25.f : 25.f, 0, 0}); // Fills the steps that it shows.
            Application::Turn();
        };
        longest = std::max(longest, Median(1, drag));
    }
    return longest;
}
}

int MeasureScreen(std::string_view what) {
    EnterLobby();
    double spent = 0;
    if (what == "screen-pass")
        spent = OpenFirst(SceneType::QelPass);
    else if (what == "screen-lamp")
        spent = OpenFirst(SceneType::WishLamp);
    else if (what == "screen-trail")
        spent = DragTrail();
    else if (what == "shop-first-lists") {
        spent = Median(1, BuildLists);
    } else if (what == "shop-lists") {
        spent = Median(100, BuildLists);
    } else if (what == "shop-opens") {
        Open(0);
        Close(); // Its template is loaded once.
        spent = Median(30, Open, Close);
    } else {
        Open(0);
        spent = Median(40, [](int i) {
            ShopScene::GetInstance()->GetObject()->GetBelow<UITab>()->SelectTab(i % int(ShopTab::Max));
            Application::Turn();
        });
    }
    fmt::print("{}\n", spent);
    std::fflush(stdout);
    _exit(0);
}
