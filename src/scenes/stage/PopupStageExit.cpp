#include "scenes/stage/PopupStageExit.h"
#include "core/SoundManager.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/StageRules.h"
#include "scenes/stage/PopupStageStart.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/UIHeartCost.h"
#include "scenes/stage/UIMissionInfo.h"
#include "tutorial/TutorialManager.h"
#include "ui/PopupScene.h"

DESCRIBED(PopupStageExit)

void PopupStageExit::Open(Camera* ParentCamera, const Action& _CallBackClose) {
    BasePopup::Open(ParentCamera, _CallBackClose);
    const IngameType type = IngameState::CurrentType;
    for (int i = 0; i < int(Array_Difficult.size()); ++i)
        Array_Difficult[size_t(i)]->SetActive(i < 3 ? GameUtil::IsNeitherNightNorLeague(type) &&
                                                          int(IngameState::GetDifficulty()) == i + 1
                                                    : type == (i == 3 ? IngameType::Night : IngameType::League));
    const auto& missions = IngameState::Missions;
    for (size_t i = 0; i < Array_Mission.size(); ++i) {
        Array_Mission[i]->GetObject()->SetActive(i < missions.size());
        if (i < missions.size()) Array_Mission[i]->Setup(missions[i]);
    }
    heartCost->Setup(type);
    PlayOpenTween();
}

void PopupStageExit::OnClicked_Continue() {
    SoundManager::PlayButtonSound();
    OnClose(true);
}

void PopupStageExit::OnClicked_Exit() {
    SoundManager::PlayButtonSound();
    const IngameType type = IngameState::CurrentType;
    StageScene::GetInstance()->GiveUpByExit();
    OnClose(true);
    TutorialManager::EndTutorial();
    RewardManager::ResetBoosterSlotStates();
    PopupStageStart::OpenFor(heartCost->IsEndless() && type != IngameType::Night ? IngameType::Normal : type);
}
