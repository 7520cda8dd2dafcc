/*
 * Connects the controls of the developers' popup with their commands, and lets F12 show or hide
 * the button on PopupScene. The controls are set up once in OnCreated; those that need two numbers
 * share WithTwoNumbers, which reads the typed text before it runs the command.
 */
#include "cheats/PopupCheat.h"
#include "core/SceneLoadingManager.h"
#include "engine/device/Input.h"
#include "engine/scene/Frame.h"
#include "ui/CheatCommands.h"
#include "ui/CheatControls.h"
#include "ui/PopupScene.h"

DESCRIBED(PopupCheat)

namespace {
// Runs a command that is typed as an id and a number.
CheatControlBase::Command WithTwoNumbers(void (*run)(int, int)) {
    return [run](const std::string& typed) {
        int first = 0, second = 0;
        // The result counts the numbers that were read: \"1 500\" gives 2 and runs, \"1\" gives 1
        // and shows the hint. Text after the second number is ignored.
        const bool areBoth = std::sscanf(typed.c_str(), "%d %d", &first, &second) == 2;
        areBoth ? run(first, second) : PopupScene::ShowToast("Expected two numbers, like 1 500");
    };
}

void ClearStages(int last, int stars) {
    CheatCommandHelper::ClearStages(last, stars);
    PopupScene::CloseAllPopups();
    SceneLoadingManager::ChangeScene(SceneType::Lobby); // Which shows the stages as they were.
}

void ShowButton() {
    PopupScene* host = Input::IsKeyDown(Key::F12) ? PopupScene::GetInstance() : nullptr;
    if (host) host->objCheat->SetActive(!host->objCheat->IsActiveSelf());
}
// The comma expression adds the step while globals are initialised, so the key needs no popup to
// have been created. ShowButton itself does nothing until PopupScene has an instance.
const bool takesKey = (Frame::AddStep(FramePhase::Widgets, ShowButton, 2), true);
}

void PopupCheat::OnCreated() {
    endBuffs->Init("End all buffs", [](const std::string&) { CheatCommandHelper::EndBuffs(0); });
    slowMotion->Init("Slow motion", [](const std::string&) { Time::SetScale(Time::Scale() < 1 ? 1 : 0.25f); });
    goods->Init("Item, count", WithTwoNumbers(&CheatCommandHelper::GiveItem));
    charms->Init("Friend, charms",
                 WithTwoNumbers([](int id, int count) { CheatCommandHelper::AddCharacterParts(id, count, false); }));
    stages->Init("Last stage, stars", WithTwoNumbers(&ClearStages));
}

void PopupCheat::Open(Camera* parentCamera, const Action& onClosed) {
    BasePopup::Open(parentCamera, onClosed);
    // The time scale can change while the popup is closed, so the box is set from it at each
    // opening.
    slowMotion->SetInitValue(Time::Scale() < 1);
    PlayOpenTween();
}
