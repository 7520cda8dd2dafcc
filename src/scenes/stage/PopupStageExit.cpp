/*
 * Lets the player go on with the stage or give it up. Going on just closes the popup. Leaving
 * records the give-up through the stage, clears the popups and boosters, and offers a start popup
 * again.
 */
#include "scenes/stage/PopupStageExit.h"
#include "board/StageMissionManager.h"
#include "core/Lessons.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/Buffs.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/Names.h"
#include "scenes/stage/PopupExitEventInfo.h"
#include "scenes/stage/PopupStageStart.h"
#include "scenes/stage/StageBackground.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/UIHeartCost.h"
#include "scenes/stage/UIMissionInfo.h"
#include "ui/PopupScene.h"

DESCRIBED(PopupStageExit)

void PopupStageExit::Open(Camera* parentCamera, const Action& onClosed) {
    BasePopup::Open(parentCamera, onClosed);
    eventInfo->Setup(ExitEventInfoKind::Exit);
    PlayOpenTween();
}

void PopupStageExit::ShowState() {
    ShowModeMark(arrayDifficult);
    ShowGoals(arrayMission, IngameState::Missions);
    heartCost->ShowLoss();
    labelExit->SetText(GetLeaveText(StageText::LeaveStage));
}

void PopupStageExit::OnClicked_Continue() {
    SoundManager::PlayButtonSound();
    OnClose();
}

void PopupStageExit::OnClicked_Exit() {
    SoundManager::PlayButtonSound();
    if (StageMissionManager::AreAllMissionsComplete()) return OnClose(); // It was won while this was open.
    // Read before the stage is given up, so that it still names the mode just played.
    const IngameType type = IngameState::CurrentType;
    if (auto* stage = StageScene::GetInstance()) stage->GiveUpByExit(); // The gallery has none.
    OnClose();
    PopupScene::CloseAllPopups(); // An offer may be open below it, if the player tried to close the window.
    Lessons::Get().EndTutorial();
    Boosters::ResetSlots();
    const bool isEndless = RewardManager::GetBuffRemainSec(FixedItemId::Heart) > 0;
    // This has to follow CloseAllPopups, which would close the new popup too. While hearts are
    // endless, any mode but Night leads to the Normal popup: League opens Normal then, and League
    // otherwise.
    PopupStageStart::OpenFor(isEndless && type != IngameType::Night ? IngameType::Normal : type);
}
