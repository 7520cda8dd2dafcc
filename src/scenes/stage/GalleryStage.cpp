// The popups round a stage in the gallery, and its HUD.
#include "engine/content/Content.h"
#include "engine/scene/Template.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/PopupStageClearReward.h"
#include "scenes/stage/PopupStageStart.h"
#include "scenes/stage/PopupTurnAdd.h"
#include "scenes/stage/StageSceneUI.h"
#include "ui/GalleryExamples.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"

namespace {
void Enter(IngameType mode, int stage) {
    IngameState::EnterStage(mode, stage);
    IngameState::Missions = {MissionInfo(0, ChipElement::Red, 12), MissionInfo(1, ChipElement::BlockBasic, 0)};
}

void OpenStart(IngameType mode, int stage) {
    Enter(mode, stage);
    if (auto* popup = PopupScene::Open<PopupStageStart>(PopupId::StageStart)) popup->Setup(mode, true);
}

class GalleryHud : public Component {
private:
    void OnClicked_Bonus() { hud->ShowScoreBonus(20); }
    void OnClicked_Fever() {
        hud->ShowFeverPanel();
        hud->AddFeverCount(5);
        hud->SetFeverSkipVisible(true);
    }
    void OnClicked_Banner() { hud->ShowLevelClear({}); }
    void OnClicked_Close() { Destroy(GetObject()); }
    Ref<StageSceneUI> hud;
    DESCRIBE_HERE(GalleryHud, Component, hud, OnClicked_Bonus, OnClicked_Fever, OnClicked_Banner, OnClicked_Close)
};

const GalleryExample examples[] = {
    {"Stage: play", [] { OpenStart(IngameType::Normal, 25); }},
    {"Stage: play by night", [] { OpenStart(IngameType::Night, 1'000'012); }},
    {"Stage: leave",
     [] {
         Enter(IngameType::Normal, 9);
         PopupScene::Open(PopupId::StageExit);
     }},
    {"Stage: out of turns",
     [] {
         Enter(IngameType::Normal, 9);
         if (auto* popup = PopupScene::Open<PopupTurnAdd>(PopupId::TurnAdd)) popup->Setup(1);
     }},
    {"Stage: cleared",
     [] {
         Enter(IngameType::Normal, 9);
         if (auto* popup = PopupScene::Open<PopupStageClearReward>(PopupId::StageClearReward))
             popup->Setup({.GoldBefore = 300, .Gold = 95, .Stars = 2, .Score = 23'450});
     }},
    {"Stage: a friend helps",
     [] {
         Enter(IngameType::Normal, 9);
         UserData::SetNormalCharacterSkinId(100'100);
         PopupScene::Open(PopupId::CharacterSkill);
     }},
    {"Stage: no move is left", [] { PopupScene::Open(PopupId::NoMoreMatch); }},
    {"Stage: HUD cells",
     [] {
         const auto pages = FindComponents(GalleryExamples::StaticType());
         Instantiate(Content::Load<Template>("Gallery/StageHud")->Root(), pages.front()->GetObject()->Parent());
     }},
};
}
