// Lessons, by a pupil who does what is shown.
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/device/Screen.h"
#include "engine/widgets/Label.h"
#include "rules/tutorial/SavedTutorial.h"
#include "rules/tutorial/TutorialTriggers.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/LobbySceneUI.h"
#include "tables/TableManager.h"
#include "tables/Tutorial.h"
#include "tools/robot/Commands.h"
#include "tools/robot/Sight.h"
#include "tutorial/DimHole.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/TutorialScene.h"
#include "ui/FigureObject.h"
#include "ui/PopupScene.h"
#include "ui/RewardResults.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"
#include "util/GameIds.h"
#include "util/PopupId.h"

namespace {
using UserData::SavedTutorial;
// More taps than this would also end Follow, so a lesson that asks without end can't hold the
// robot for ever.
constexpr int ToTheEnd = 1000; // Taps.
constexpr std::string_view Area = "touchAreaView/area", Marker = "tutorialTarget/tap";

// ---- Where lessons begin ----

void Raise(TutorialTrigger trigger, std::string_view value) {
    EventBus::GetEvent<TutorialTriggerEvent>().SetTrigger(trigger).SetTriggerValue(std::string(value)).Raise();
}

// Either is enough: a lesson may already play while the lobby isn't reported as ready.
void WaitForArrival() {
    RunUntil([] { return LobbySceneUI::isLobbyReady || Lessons::isPlaying; }, "the end of the arrival");
}

// Gives the stages up to this one three stars and makes the highest stage the current one. Day
// mode is set before the lobby opens, so that the scene comes up by day whatever was played
// before.
void ComeHome(int clearedStages) {
    Do(fmt::format("cleared {} 3", clearedStages));
    UserData::SetCurrentStageId(UserData::GetMaxStageId());
    if (UserData::IsNightMode()) UserData::SetNightMode(false);
    Do("scene Lobby");
    WaitForArrival();
}

// Clears what lies below the stage first: for 9, ComeHome clears 8, and then the start popup of 9
// opens.
void OpenStage(int stage) {
    ComeHome(stage - 1);
    LobbyScene::OpenStageStart(IngameType::Normal, stage);
}

// Marks the lessons as learned except for this one, then brings about what its row names as its
// trigger, and returns once a lesson plays. Throws a Fault if the trigger has no case here or its
// condition is too short.
void Begin(const Table::tb_Tutorial& lesson) {
    PopupScene::CloseAllPopups();
    Do("scene Lobby");
    const auto condition = Text::Split(lesson.ConnectId, ",");
    UserData::Transaction([&] {
        for (const auto& [id, row] : Table::Tutorial.GetRows()) SavedTutorial::SetClear(id);
        SavedTutorial::Reset(lesson.Id);
        // For this trigger the parts after the first are ids of further lessons, which have to be
        // unlearned too. With the condition "12,5,6" the stage is 12, and lessons 5 and 6 are
        // reset beside the lesson itself.
        if (lesson.TriggerType == TutorialTrigger::LevelStart) // The others explain what this one does.
            for (size_t i = 1; i < condition.size(); ++i) SavedTutorial::Reset(std::stoi(condition[i]));
    });
    // Some conditions begin with a word, such as "Character", and give 0 here. Their cases read
    // the later parts instead.
    const int number = Text::ParseInt(condition[0]).value_or(0);
    // Guards the cases that need later parts, so that a short row ends in a Fault that names its
    // trigger and condition.
    const auto part = [&](size_t index) {
        if (index < condition.size()) return condition[index];
        throw Fault(
            fmt::format("{} needs more than the condition \"{}\"", EnumText(lesson.TriggerType), lesson.ConnectId));
    };
    switch (lesson.TriggerType) {
    case TutorialTrigger::CompleteIntro:
        ComeHome(0);
        Raise(TutorialTrigger::CompleteIntro, "");
        break;
    case TutorialTrigger::LevelStart: {
        // Night stages have ids above the offset, and the remainder is the stage to ask for. Were
        // the offset 10000, 10012 would become "stage 12 Night". An id equal to the offset counts
        // as a normal stage.
        const bool isNight = number > Stages::NightIdOffset;
        Do(isNight ? fmt::format("stage {} Night", number % Stages::NightIdOffset) : fmt::format("stage {}", number));
        break;
    }
    case TutorialTrigger::LevelPopupOpen: OpenStage(number); break;
    case TutorialTrigger::GetZentilLevelPopupOpen:
        // The ownership has to be settled before the popup opens, since its opening is the
        // trigger.
        ComeHome(8);
        Do(fmt::format("own {}", number));
        OpenStage(9);
        break;
    case TutorialTrigger::OverClearLevelMode: // "[Normal,N]"
        // The split at commas leaves "N]" as the second part. atoi stops at the bracket, so
        // "[Normal,12]" gives 12, and 11 stages are cleared.
        ComeHome(std::atoi(part(1).c_str()) - 1);
        break;
    case TutorialTrigger::EnterNightLobby:
        // ComeHome has switched to day, so this one tap on the mode button leads to night.
        ComeHome(24);
        Do("tap modeChange");
        break;
    case TutorialTrigger::FirstOpenMenu: // "Character,group,ID,COUNT"
        // The charms are given before the screen opens. "Character,1,7,20" becomes "charms 7 20";
        // the second part isn't used.
        Do(fmt::format("charms {} {}", part(2), part(3)));
        Do("scene Character");
        break;
    case TutorialTrigger::GetReward: RewardResults::Popups.showSkin(100'101, true); break;
    default: throw Fault(fmt::format("the robot can't raise {}", EnumText(lesson.TriggerType)));
    }
    RunUntil([] { return Lessons::isPlaying; }, "the lesson to begin");
}

const Table::tb_Tutorial& FindLesson(int id) {
    EnterGame();
    const auto* lesson = Table::Tutorial.TryGetTutorialById(id);
    if (!lesson) throw Fault("expected an id of content/rules/lessons.py");
    return *lesson;
}

// ---- The pupil ----

void Swipe(const Rect& cells, Point2 way) { // The finger crosses the border of the two.
    // The rectangle spans two cells, so a quarter of its size leads from the border to the middle
    // of either cell. The sign of y turns because the way counts upwards and pixels count
    // downwards. With cells 200 wide around 300,400 and the way 1,0, the finger goes from 250,400
    // to 350,400.
    const Vector2 middle = cells.Center(), half{cells.width / 4 * float(way.x), -cells.height / 4 * float(way.y)};
    Do(fmt::format("drag {} {} {} {}", middle.x - half.x, middle.y - half.y, middle.x + half.x, middle.y + half.y));
}

// Collects the gifts that come in between. False once the lesson is over.
bool WaitForQuestion() {
    constexpr int LongestWait = 60 * 20, LongestLook = 60 * 4; // Frames.
    const std::string goOn = '"' + TableManager::GetLocaleText("REWARD_TAP_CLOSE") + '"';
    // Counts the frames without a question. The text that closes a reward is looked for at frames
    // 240, 480 and so on up to 1200; after that the wait is a Fault. A tap on a gift doesn't set
    // the count back, so gifts share the same 1200 frames.
    for (int idle = 1; Lessons::isPlaying && !IsLessonAsking(); ++idle) {
        if (idle > LongestWait) throw Fault("the lesson waits for nothing");
        const auto end = idle % LongestLook == 0 ? Sight::Find(goOn) : std::nullopt;
        if (end) Do(fmt::format("tap {},{}", end->place.Center().x, end->place.Center().y));
        Run(1);
    }
    // The loop ends for one of two reasons, a question or the end of the lesson; this tells them
    // apart.
    return Lessons::isPlaying;
}

// Counts what was really answered: if DoWhatIsAsked finds nothing to touch, a frame passes and it
// tries again. The frame after each answer lets the game take it in before the next look. With 0
// it returns at once, without waiting for a question.
void Follow(int most) {
    for (int done = 0; done < most && WaitForQuestion(); Run(1))
        if (DoWhatIsAsked()) ++done;
}

// ---- What is left behind ----

void ExpectOrder(const Table::tb_Tutorial& lesson) {
    PopupScene::CloseAllPopups(); // The lesson may have led to popups.
    RunUntil([] { return !Lessons::IsBusy() && !PopupScene::IsActive(PopupId::WishLampStart); }, "the lesson to end");
    // No overlay at all is in order too, and so is one that exists but isn't active.
    if (const auto* overlay = TutorialScene::GetInstance(); overlay && overlay->IsSceneActive())
        throw Fault("the overlay stays");
    Do("scene Lobby");
    RunUntil([] { return LobbySceneUI::isLobbyReady && Sight::Find("start"); }, "the start button");
    // Opens any popup as a trial, to learn whether the lesson still blocks them, and closes it
    // again for whoever comes next.
    if (!PopupScene::Open(PopupId::GameExit)) throw Fault("popups are refused");
    PopupScene::CloseAllPopups();
    // The reward is asked for only if the lesson counts as completed and its row has a data group.
    const bool isOver = Tutorials::IsTutorialCompleted(lesson.Id);
    if (lesson.DataGroupType != DataGroupType::None && isOver && !SavedTutorial::CheckItem(lesson.Id))
        throw Fault("its reward is missing");
}

// ---- How they look ----

// Of the box and of who speaks above it, in the world.
std::vector<Bounds> PlacesOf(const SceneObject& message) {
    std::vector<Bounds> places{Widgets::BoundsBelow(message, nullptr).value_or(Bounds())};
    for (const auto* speaker : message.GetAllBelow<FigureObject>()) {
        // The skeleton's own height has to go through both scales to be comparable with places in
        // the world.
        const float height =
            float(speaker->GetSkeletonHeight()) * TutorialScene::DefaultScaleFigure * message.Scale().y;
        // The figure's position is taken as its feet, so the middle lies half a height above. A
        // figure 400 high gets a box 200 wide, with its middle 200 above the position.
        const Vector3 middle = speaker->GetObject()->Position() + Vector3{0, height / 2, 0};
        places.push_back(Bounds::FromCenter(middle, {height / 2, height, 0}));
    }
    return places;
}

// A hole counts with 80% of its size around its middle, so a message may touch its margin: of a
// hole 100 wide, the outer 10 on either side don't matter. The hole is moved to the depth of the
// place, as the two would otherwise miss each other in z.
bool CoversAHole(const Bounds& place, const SceneObject& overlay) {
    constexpr float mostOfIt = 0.8f;
    return std::ranges::any_of(overlay.GetAllBelow<DimHole>(), [&](const DimHole* hole) {
        const Vector3 middle = hole->GetObject()->Position(), size = hole->GetObject()->Scale() * mostOfIt;
        return place.Intersects(Bounds::FromCenter({middle.x, middle.y, place.Center().z}, {size.x, size.y, 1}));
    });
}

// Needs an overlay, which is there once WaitForQuestion has returned true. Gives a line for each
// fault, with the line break in front, or an empty text.
std::string FindFaults(const std::string& picture) {
    constexpr int mostLines = 3;
    SceneObject& overlay = *TutorialScene::GetInstance()->GetObject();
    std::string faults;
    for (const char* name : {"labelMessage", "labelFocusMessage"}) {
        const SceneObject* message = overlay.FindBelow(name);
        if (!message) continue;
        const Label& label = *message->Get<Label>();
        if (label.Layout().LineCount() > mostLines) faults += fmt::format("\n{} is long: {}", picture, label.Text());
        if (std::ranges::any_of(PlacesOf(*message), [&](const Bounds& place) { return CoversAHole(place, overlay); }))
            faults += fmt::format("\n{} covers what it shows: {}", picture, label.Text());
    }
    return faults;
}

// Faults of looks are gathered and returned, so that the album goes on. A Fault thrown on the way
// ends it, with the lesson's name put in front.
std::string Photograph(const Table::tb_Tutorial& lesson, const std::string& folder) try {
    std::string faults;
    Begin(lesson);
    for (int picture = 1;; ++picture) {
        if (!WaitForQuestion()) break;
        Run(45);
        const std::string name = fmt::format("{}_{}", lesson.ScriptName, picture);
        Do(folder == "book" ? fmt::format("page {}", name) : fmt::format("shot {}/{}.png", folder, name));
        faults += FindFaults(name);
        // One answer for each picture, so that the next one shows the next question: a script
        // named Intro gives Intro_1, Intro_2 and so on.
        Follow(1);
    }
    ExpectOrder(lesson);
    return faults;
} catch (const Fault& fault) {
    throw Fault(fmt::format("{}: {}", lesson.ScriptName, fault.what()));
}

// GoToSchool makes these from numbers drawn by chance, so they must count from 0 without gaps, and
// its range must grow with them.
enum class Way { Followed, Skipped, Hesitated, Left };
DESCRIBE_ENUM(Way, Followed, Skipped, Hesitated, Left)

void End(Way way) {
    switch (way) {
    case Way::Followed: return Follow(ToTheEnd);
    case Way::Skipped: return Lessons::Get().SkipTutorial(true);
    case Way::Hesitated: // The player asks to leave, but stays.
        Do("key back");
        Do("wait 1");
        Do("key back");
        return Follow(ToTheEnd);
    case Way::Left: // The lesson may begin again.
        PopupScene::CloseAllPopups();
        Do("scene Lobby");
        // Coming home may start the lesson anew. If it doesn't, Follow finds nothing playing and
        // returns.
        WaitForArrival();
        return Follow(ToTheEnd);
    }
}

// Each lesson is followed once before they end in other ways.
void GoToSchool(int seed, int count) {
    RandomGenerator chance(static_cast<uint64_t>(seed));
    std::vector<const Table::tb_Tutorial*> lessons;
    for (const auto& [id, row] : Table::Tutorial.GetRows()) lessons.push_back(&row);
    for (int i = 0; i < count; ++i) {
        // The seed shifts the first lesson: of 10 lessons, seed 3 begins with index 3 and comes to
        // index 0 in the eighth round. The first 10 rounds therefore meet each lesson once.
        const auto& lesson = *lessons[size_t(i + seed) % lessons.size()];
        const Way way = i < int(lessons.size()) ? Way::Followed : Way(chance.Range(0, 4));
        const int taps = chance.Range(0, 8);
        try {
            Begin(lesson);
            if (way != Way::Followed) Follow(taps);
            // The taps before may have finished the lesson already, and then there is nothing left
            // to end.
            if (Lessons::isPlaying) End(way);
            ExpectOrder(lesson);
        } catch (const Fault& fault) {
            throw Fault(fmt::format("{} {} after {} taps: {}", lesson.ScriptName, EnumText(way), taps, fault.what()));
        }
    }
}

const Command lesson("lesson", [](std::string_view id) { Begin(FindLesson(Text::ParseInt(id).value_or(0))); });
// Writes the steps as the table that TutorialScript reads: "A x; B y" becomes the header and the
// rows "A,x" and "B,y". Play wants a row of the lessons' table as well, so the script borrows that
// of the intro.
const Command teach("teach", [](std::string_view steps) {
    std::string script = "TutorialType,Script\n";
    for (const std::string& step : Text::Split(steps, "; ")) {
        const auto [name, fields] = Text::Cut(step, " ");
        script += fmt::format("{},{}\n", name, fields);
    }
    TutorialManager::GetInstance().Play(*Table::Tutorial.GetIntroTutorial(), TutorialScript::Read(script));
});
const Command follow("follow", [](std::string_view taps) { Follow(Text::ParseInt(taps).value_or(ToTheEnd)); });
// The first word is the folder, the others are ids; with the folder alone each lesson is taken.
// What the pictures show as faulty is thrown after the last of them.
const Command album("album", [](std::string_view words) {
    const auto names = Text::Split(words, " ");
    std::string faults;
    Do("scene Lobby");
    for (const auto& [id, row] : Table::Tutorial.GetRows())
        if (names.size() == 1 || std::ranges::count(names, std::to_string(id)))
            faults += Photograph(row, names.front());
    if (!faults.empty()) throw Fault(faults);
});
// Begins nothing itself: it judges the state that earlier commands have left.
const Command order("order", [](std::string_view id) { ExpectOrder(FindLesson(Text::ParseInt(id).value_or(0))); });
const Command school("school", [](std::string_view words) {
    int seed = 0, count = 0;
    if (std::sscanf(std::string(words).c_str(), "%d %d", &seed, &count) != 2) throw Fault("expected two numbers");
    Do("scene Lobby");
    GoToSchool(seed, count);
});
}

// There are three kinds of question: a wait for input, a visible marker and a swipe. A way of zero
// means that no swipe is asked for.
bool IsLessonAsking() {
    const TutorialScene* overlay = TutorialScene::GetInstance();
    return overlay && overlay->IsSceneActive() &&
           (overlay->isWaitingInput || Sight::Find(Marker) || overlay->GetAskedSwipe() != Point2());
}

// The order of the cases matters: a marker goes before a swipe, a swipe before a tap on the area,
// and a tap anywhere comes last, at 640,680 on a screen of 1280 by 720. False means that nothing
// could be touched yet, as when the area isn't in sight and taps on the screen are blocked; Follow
// then tries again a frame later.
bool DoWhatIsAsked() {
    const TutorialScene* overlay = TutorialScene::GetInstance();
    if (!overlay || !overlay->IsSceneActive()) return false;
    const auto area = Sight::Find(Area), marker = Sight::Find(Marker);
    const auto tap = [](const Seen& seen) {
        Do(fmt::format("tap {},{}", int(seen.place.Center().x), int(seen.place.Center().y)));
    };
    if (marker)
        tap(*marker);
    else if (const Point2 way = overlay->GetAskedSwipe(); way != Point2() && area)
        Swipe(area->place, way);
    else if (overlay->isWaitingInput && area)
        tap(*area);
    else if (overlay->isWaitingInput && !overlay->isScreenTapBlocked)
        Do(fmt::format("tap {},{}", Screen::Width() / 2, Screen::Height() - 40));
    else
        return false;
    return true;
}
