// The first stages of a new player who taps whatever leads on as soon as it is there.
#include "core/Lessons.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Text.h"
#include "engine/device/Screen.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/WidgetInput.h"
#include "scenes/stage/StageScene.h"
#include "tools/robot/Board.h"
#include "tools/robot/Commands.h"
#include "tools/robot/Sight.h"
#include "tutorial/TutorialScene.h"
#include "ui/BasePopup.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/PopupId.h"

namespace {
// Seconds; the second limit holds where nothing is taught or won.
constexpr float MostToFirstMove = 14, MostBetweenStages = 9;
constexpr int MostTapsToFirstMove = 8;

const SceneObject* RootOf(const SceneObject* object) {
    while (object->Parent()) object = object->Parent();
    return object;
}

// Plays the part of someone who taps at once. GoToNextMove looks at the screen again and again,
// lets TapOn choose at most one tap, and gathers taps and screens with their times in story_,
// which explains a slow way.
class NewPlayer {
public:
    explicit NewPlayer(std::string folder) : folder_(std::move(folder)) {}

    // Until a chip may be moved. Returns what took too long.
    std::string GoToNextMove(int start) {
        // 90 seconds at 60 frames each, 5400 in all; beyond that the way counts as blocked and not
        // merely slow.
        constexpr int longest = 60 * 90; // Frames.
        // The count starts afresh for each stage, but last_ and pictures_ go on: the wait between
        // equal taps still holds, and picture numbers don't repeat.
        start_ = start;
        taps_ = 0;
        story_.clear();
        screen_.clear();
        isQuiet_ = true;
        while (!MayMove()) {
            if (Time::FrameNumber() - start_ > longest) throw Fault("nothing leads to the next stage");
            TellScreen();
            if (!TapOn()) Run(1);
        }
        const int stage = UserData::GetCurrentStageId();
        const std::string way = fmt::format("to stage {}: {} taps, {:.1f} s ({})\n", stage, taps_, Now(), story_);
        fmt::print("{}", way);
        std::fflush(stdout);
        // The first stage has limits for both time and taps. Later ones have only one for time,
        // and only if quiet: 9.5 s is too long after a plain win, but passes if a lesson or a gift
        // came between.
        const bool isLong =
            stage == 1 ? Now() > MostToFirstMove || taps_ > MostTapsToFirstMove : isQuiet_ && Now() > MostBetweenStages;
        return isLong ? way : "";
    }

private:
    static bool MayMove() {
        const StageScene* stage = StageScene::GetInstance();
        if (!stage || !stage->IsPlayable() || !RobotBoard::IsAtRest()) return false;
        const TutorialScene* lesson = TutorialScene::GetInstance();
        // A lesson usually blocks the board, but one that asks for a swipe is waiting for just
        // that move.
        return !Lessons::IsBusy() || (lesson && lesson->GetAskedSwipe() != Point2());
    }

    static bool IsGiftShown() {
        return PopupScene::IsActive(PopupId::BaseReward) || PopupScene::IsActive(PopupId::RewardResult) ||
               PopupScene::IsActive(PopupId::RewardCharacter);
    }

    // The order matters: loading blocks everything, then come intro, lesson, popups and at last
    // the buttons of the scene. A false answer makes the caller wait a frame and look again.
    bool TapOn() {
        if (!SceneLoadingManager::GetInstance().IsLoadingDone()) return false;
        if (Lessons::isIntroPlaying) {
            // The caption tapped last is left out, so a page that is still fading isn't tapped
            // twice.
            for (const auto page : {"step_3/caption", "step_4/caption", "step_5/caption", "step_6/caption"})
                if (page != last_ && Tap(page, true)) return true;
            return false;
        }
        if (Lessons::isPlaying) {
            isQuiet_ = false;
            // While the lesson asks for nothing, only a gift shown over it can be tapped away.
            if (!IsLessonAsking()) return IsGiftShown() && TapGift();
            CountTap("lesson");
            return DoWhatIsAsked();
        }
        // While one of these two is still opening, its buttons are moving, so no tap is made.
        for (const PopupId popup : {PopupId::StageStart, PopupId::StageClearReward})
            if (const auto* open = PopupScene::GetOpenPopup<BasePopup>(popup); open && open->IsOpenTweenPlaying())
                return false;
        for (const auto target : {"buttonLogin", "arrayButton/agree", "objFeverSkip", "buttonContinue", "picker/close",
                                  "labelPlay", "buttonToday"})
            if (Tap(target)) return true;
        if (PopupScene::GetOpenPopupCount() > 0) {
            // An unknown popup is waited for. Going on would look for the buttons of the scene
            // that lies under it.
            if (!IsGiftShown()) return false;
            isQuiet_ = false;
            return TapGift();
        }
        // The lobby is the main scene but isn't shown, so something covers it, and the back key
        // leads out. The 30 frames give it half a second to close.
        if (SceneLoadingManager::GetMainSceneType() == SceneType::Lobby &&
            !SceneLoadingManager::IsSceneShown(SceneType::Lobby) && !SceneLoadingManager::IsChangingScene()) {
            CountTap("back");
            return Do("key back"), Run(30), true;
        }
        return Tap("activatorStartBtn/start") || Tap("processObj/cur");
    }

    bool TapGift() { return Tap("labelSkip", true) || Tap("labelClickDesc", true); }
    bool Tap(const char* target, bool isAnywhere = false) {
        constexpr int patience = 60; // Frames until the same thing is tapped again.
        const auto seen = Sight::Find(target);
        // The same target needs 60 frames between taps, a different one can follow at once.
        if (!seen || (target == last_ && Time::FrameNumber() < lastFrame_ + patience)) return false;
        const Vector2 place = seen->place.Center();
        // HitAt counts the height from the opposite edge: in a window 720 high, a place at y 100
        // is asked for at 620.
        const SceneObject* hit = WidgetInput::HitAt({place.x, float(Screen::Height()) - place.y});
        if (!hit) return false;
        // What lies on top may be a label inside the button or the button around the label; both
        // count as a hit.
        const bool isHit = hit->IsBelow(*seen->object) || seen->object->IsBelow(*hit);
        // With isAnywhere, something else under the same root will do, for screens that go on at a
        // touch anywhere. An object of another root covers the target, and then no tap is made.
        if (!isHit && !(isAnywhere && RootOf(hit) == RootOf(seen->object))) return false;
        // Comes before the tap, so the picture shows the screen as the player saw it.
        CountTap(target);
        Do(fmt::format("tap {},{}", place.x, place.y));
        last_ = target, lastFrame_ = Time::FrameNumber();
        return true;
    }

    // The screens between two taps tell where the time goes.
    void TellScreen() {
        const std::string shown = PopupScene::IsActive(PopupId::StageClearReward) ? "result"
                                  : !SceneLoadingManager::GetInstance().IsLoadingDone()
                                      ? "loading"
                                      : EnumText(SceneLoadingManager::GetMainSceneType());
        // Adds an entry only when the screen changes, such as "[loading 3.2]", not one for each
        // frame.
        if (std::exchange(screen_, shown) != shown) Tell(fmt::format("[{} {:.1f}]", shown, Now()));
    }
    void Tell(const std::string& event) { story_ += (story_.empty() ? "" : ", ") + event; }

    // Frames and not real time, so a slow machine doesn't make the player look slow.
    float Now() const { return float(Time::FrameNumber() - start_) / 60; }
    void CountTap(std::string_view target) {
        ++taps_;
        Tell(fmt::format("{} {:.1f}", target, Now()));
        if (!folder_.empty()) Do(fmt::format("shot {}/{:03}.png", folder_, ++pictures_));
    }

    std::string folder_, story_, screen_;
    // Only views the text, so targets must be string literals or live as long.
    std::string_view last_;
    int start_ = 0, taps_ = 0, lastFrame_ = 0, pictures_ = 0;
    bool isQuiet_ = true; // True while nothing is taught or won.
};

const Command hour("hour", [](std::string_view words) {
    const auto [stage, folder] = Text::Cut(words, " ");
    const int last = Text::ParseInt(stage).value_or(10);
    NewPlayer player{std::string(folder)};
    std::string slow;
    // If a stage is open already, the way from the title is not measured.
    if (SceneLoadingManager::GetMainSceneType() != SceneType::Ingame) {
        RunUntil([] { return SceneLoadingManager::GetMainSceneType() == SceneType::Title; }, "the title");
        slow = player.GoToNextMove(0);
    }
    while (UserData::GetCurrentStageId() < last) {
        while (Lessons::isPlaying) DoWhatIsAsked(), Run(1);
        RunUntil(RobotBoard::IsAtRest, "the end of the first move");
        Do("win");
        // How long fruit still falls is chance, so it isn't counted.
        RunUntil(RobotBoard::IsAtRest, "the end of the last move");
        slow += player.GoToNextMove(Time::FrameNumber());
    }
    // Thrown after the last stage, so that one slow way doesn't hide the others.
    if (!slow.empty()) throw Fault("it takes too long " + slow);
});
}
