/*
 * Runs a game without a window in a folder named after the process, and takes it down so that
 * another can begin in the same process. The constructor turns frames by hand until the title
 * stands and the data is loaded, since loading moves on only with the turns. The destructor goes
 * backwards: objects, scenes, tables, the game, then its folder. ReachStage changes the player's
 * data, so it needs a game that has loaded it.
 */
#include "core/Game.h"
#include "core/GameManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/scene/Scene.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "rules/tutorial/SavedTutorial.h"
#include "scenes/title/TitleScene.h"
#include "tables/TableManager.h"
#include "tables/Tutorial.h"
#include "tools/bench/Game.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"
#include <cstdlib>
#include <unistd.h>

void TurnUntil(const std::function<bool()>& isReached) {
    while (!isReached())
        if (!Application::Turn()) throw std::runtime_error("the game has quit");
}

BenchGame::BenchGame(bool canDraw)
    : folder_(std::filesystem::temp_directory_path() / fmt::format("petalkin-bench-{}", getpid())) {
    std::filesystem::remove_all(folder_);
    // The graphics driver reads this when it starts, so it must be set before the game does.
    if (canDraw) setenv("GALLIUM_NOOP", "true", 1);
    Game::Start({.dataFolder = folder_, .seed = 1, .isHeadless = true, .canDraw = canDraw});
    TurnUntil([] { return TitleScene::GetInstance() && SceneLoadingManager::GetInstance().IsLoadingDone(); });
    LocalPrefs::SetTermsAgreed(true);
    GameManager::OpenPlayerData();
    bool isLoaded = false;
    GameManager::StartDataLoading([&] { isLoaded = true; }, {});
    TurnUntil([&] { return isLoaded; });
}

BenchGame::~BenchGame() {
    // Collected first, since destroying changes the scenes' lists. A root may go along with
    // another one; its Ref is then empty and is skipped below.
    std::vector<Ref<SceneObject>> roots;
    for (Scene* scene : Scene::Loaded())
        for (SceneObject* root : scene->Roots()) roots.push_back(root);
    for (const auto& root : roots)
        if (root) DestroyNow(root);
    for (Scene* scene : Scene::Loaded()) Scenes::Unload(scene->Name);
    Application::Turn();
    TableManager::Clear();
    Game::Stop();
    std::filesystem::remove_all(folder_);
}

void ReachStage(int stage) {
    UserData::Transaction([stage] {
        for (const auto& [id, row] : Table::Tutorial.GetRows()) UserData::SavedTutorial::SetClear(id);
        // For stage 30 this records 1 to 29; for stage 1 nothing.
        for (int cleared = 1; cleared < stage; ++cleared)
            UserData::SavedStage::UpdateStageRecord(cleared, 1000, 3, "play");
        PlayState::SetMaxStage(stage);
        for (auto* zone : UserData::SavedZone::GetAllZoneInfo()) {
            zone->enter = true;
            zone->ForcedUpdateToClearRewardedState();
        }
    });
    PlayState::Init();
}
