// The screen on which stars become rewards.
#pragma once
#include "core/SceneSingleton.h"

class UIStarAdventureMissionRewardItem;

class StarAdventureScene : public SceneSingleton<StarAdventureScene> {
public:
    static void ReceiveRewardWithResult(int rowId, const Action& onDone);
    static bool IsCharacterPartRewardPending();
    static void OnRewardMissionSlot(UIStarAdventureMissionRewardItem* slot); // which the player has chosen
    static Camera* GetCamera();                                              // none: the screen is not there

    SceneType GetSceneType() const override { return SceneType::StarAdventure; }
    DESCRIBE(StarAdventureScene, SceneSingleton<StarAdventureScene>)
};
