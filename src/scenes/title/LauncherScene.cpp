/*
 * Runs the start of the game as one sequence, from opening the player's data to the change to the
 * title. Only a player without an account id gets the intro, preceded by the age notice on a
 * Korean system. The film's end and a touch both set isIntroOver_, on which the sequence waits.
 */
#include "scenes/title/LauncherScene.h"
#include "core/GameManager.h"
#include "core/SceneLoadingManager.h"
#include "core/ScreenOrientationManager.h"
#include "core/VideoManager.h"
#include "engine/animation/Tween.h"
#include "engine/content/Content.h"
#include "engine/device/Application.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"
#include "util/Language.h"

DESCRIBED(LauncherScene)
DESCRIBED(EmptyScene)

void LauncherScene::OnFirstFrame() {
    Instantiate(objSceneLoading);
    StartSequence(Launch());
}

Sequence LauncherScene::Launch() {
    co_await NextFrame();
    const bool isOpen = GameManager::OpenPlayerData();
    co_await NextFrame();
    ScreenOrientationManager::GetInstance();
    GameManager::GetInstance();
    // The account gets its id when the title is passed.
    const bool isFirstStart = isOpen && UserData::GetAccountId().empty();
    // Data that didn't open also counts as no first start, so a fault skips the intro.
    if (!isFirstStart) {
        GoToTitle(); // The title says so if the data can't be read.
        co_return;
    }
    // Loaded ahead, because its decoder takes several frames to open.
    const LoadHandle film = Content::LoadAsync<VideoClip>("Video/intro");
    // The film goes on loading while the notice is up.
    if (Application::SystemLanguage() == Language::Korean) co_await ShowAgeRating();
    const auto isFilmThere = [film] { return film.IsDone(); };
    co_await Until(isFilmThere);
    // A screen of 1080 by 1920 fits the film inside, as 1080 is less than 2304; one of 1920 by
    // 1080 fills the screen, as 1920 isn't less than 1296.
    const bool wouldCutFriends = float(Screen::Width()) < 1.2f * float(Screen::Height());
    constexpr Color firstAndLast = Color::FromRgb(0xfffdf2); // The film's own.
    VideoManager::Play("intro", MainCamera, {this, &LauncherScene::EndIntro},
                       {.fit = wouldCutFriends ? VideoFit::Inside : VideoFit::Outside, .barColor = firstAndLast});
    EventBus::AddListener<TouchEvent>({this, &LauncherScene::EndIntro});
    co_await Until([this] { return isIntroOver_ || Input::IsKeyUp(Key::Escape); });
    GoToTitle();
}

Sequence LauncherScene::ShowAgeRating() {
    if (!objAgeRating) co_return;
    const Ref<SceneObject> notice = Instantiate(objAgeRating, MainCamera->GetObject());
    if (auto* label = notice->FindBelow("labelNotice"))
        label->Get<Label>()->SetText(TableManager::GetBuiltInText(BuiltInKey::AgeNotice));
    const Ref<TweenAlpha> fade = notice->Get<TweenAlpha>();
    if (!fade) co_return;
    fade->PlayForward();
    co_await Seconds(3);
    fade->PlayBackward();
    // Also ends when the tween is gone, so the start can't hang on it.
    co_await Until([fade] { return !fade || !fade->IsEnabled(); });
    notice->SetActive(false);
}

void LauncherScene::GoToTitle() {
    // The intro may still be running here, after a touch or the Escape key.
    VideoManager::Pause();
    SceneLoadingManager::ChangeSceneKeepingPicture(SceneType::Title);
}
