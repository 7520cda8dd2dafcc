// The popups round a stage in the gallery.
#include "rules/stages/IngameState.h"
#include "scenes/stage/PopupStageClearReward.h"
#include "scenes/stage/PopupStageStart.h"
#include "scenes/stage/PopupTurnAdd.h"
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
    PopupStageStart::OpenFor(mode);
}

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
             popup->Setup({.GoldBefore = 300,
                           .Rewards = {{DataGroupType::Item, FixedItemId::Gold, 95}},
                           .Stars = 2,
                           .Score = 23'450});
     }},
    {"Stage: a friend helps",
     [] {
         Enter(IngameType::Normal, 9);
         UserData::SetNormalCharacterSkinId(100'100);
         PopupScene::Open(PopupId::CharacterSkill);
     }},
    {"Stage: no move is left", [] { PopupScene::Open(PopupId::NoMoreMatch); }},
};
}
