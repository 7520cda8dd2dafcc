// The popups round a stage in the gallery, and the states of its HUD.
#include "board/StageMissionManager.h"
#include "engine/content/Content.h"
#include "engine/scene/Template.h"
#include "protocol/PEventModel.pb.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/events/PassState.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/service/EventRuns.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/StageMap.h"
#include "scenes/stage/PopupStageClearReward.h"
#include "scenes/stage/PopupStageStart.h"
#include "scenes/stage/PopupTurnAdd.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/StageSceneUI.h"
#include "scenes/stage/UIInGameItem.h"
#include "ui/FxManager.h"
#include "ui/GalleryExamples.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/ServerEventKind.h"
#include "util/TimeStamp.h"

namespace {
void Enter(IngameType mode, int stage) {
    IngameState::EnterStage(mode, stage);
    // Put in after EnterStage, so the goals are the same for any stage: one still open with 12 to
    // go, and one with nothing left.
    IngameState::Missions = {MissionInfo(0, ChipElement::Red, 12), MissionInfo(1, ChipElement::BlockBasic, 0)};
}

void OpenStart(IngameType mode, int stage) {
    PlayState::SetMaxStage(25); // Friends and items can be chosen.
    Enter(mode, stage);
    PopupStageStart::OpenFor(mode);
}

// The gallery has no schedule.
void JoinSeason() {
    // Makes up a season that began a day ago and ends in twelve days, so it is running whenever
    // the gallery is opened. It has to be applied before the player can join it.
    PMServerEvent event;
    event.set_id(1);
    event.set_contentid(int(ServerEventKind::Pass));
    event.set_key(event.contentid());
    event.set_group(1);
    event.set_starttime(TimeStamp::GetServerNow() - TimeStamp::SecondsPerDay);
    event.set_endtime(TimeStamp::GetServerNow() + 12 * TimeStamp::SecondsPerDay);
    event.set_closetime(event.endtime());
    ServerEvents::Apply(event);
    Passes::SetCurrentJoined();
}

void OpenOffer(IngameType mode) {
    Enter(mode, 9);
    // The stage is entered before the popup opens, so the popup is built with the state of this
    // mode in place.
    if (auto* popup = PopupScene::Open<PopupTurnAdd>(PopupId::TurnAdd)) popup->Setup(1);
}

void OpenExit(IngameType mode) {
    Enter(mode, 9);
    PopupScene::Open(PopupId::StageExit);
}

class GalleryStageHud : public Component { // Its stage never starts, so the HUD's own buttons do nothing.
    // Takes down the object that holds this component, and with it the example.
    void OnClicked_Close() { Destroy(GetObject()); }
    DESCRIBE_HERE(GalleryStageHud, Component, OnClicked_Close)
};

StageSceneUI& OpenHud(int stageId = 25) {
    // Must come first: the stage and its HUD are taken from their GetInstance below without a test
    // for null, and it is this template that brings them.
    Instantiate(Content::Load<Template>("Gallery/StageHud")->Root());
    Enter(IngameType::Normal, stageId);
    StageScene& stage = *StageScene::GetInstance();
    // The stage does not start here, so what the HUD shows of it is filled in by hand before
    // BuildHud. Gravity and turns come from the stage entered above, which is why Enter stands
    // before them.
    stage.board->gravityDirection = IngameState::GetStartGravityType();
    stage.shownTurns = IngameState::GetTurnCount();
    StageSceneUI& hud = *StageSceneUI::GetInstance();
    hud.BuildHud();
    return hud;
}

void HoldBooster(int index, int count) {
    const int id = Boosters::GetIngameIdBySlot(index);
    constexpr auto cause = MorvLogType::Cheat;
    // Adds the difference and not the count: with 3 in hand and 7 wanted it adds 4, with 5 in hand
    // and none wanted it adds -5. Opening the example again thus ends at the same number.
    RewardManager::AddItem(id, count - RewardManager::GetCount(id), cause, ClientLogManager::NewKey(cause));
}

// What an example sets in the shared state is not put back when it closes, so a new example has to
// set up for itself whatever it depends on.
const GalleryExample examples[] = {
    {"HUD: few turns left", [] { OpenHud().SetTurnCount(StageScene::GetInstance()->GetLowTurnThreshold()); }},
    {"HUD: goals done",
     [] {
         StageSceneUI& hud = OpenHud();
         // Taken by reference, so the manager's own goals are changed and agree with what the HUD
         // is told.
         for (MissionInfo& mission : StageMissionManager::GetMissions()) {
             mission.SetRemaining(0);
             hud.UpdateMissionCount(mission, GoalCount::WhatIsLeft);
         }
     }},
    {"HUD: boosters",
     [] {
         // Stocked before OpenHud, so the HUD is built with these counts: several, one and none.
         // The one in the middle is then chosen.
         HoldBooster(0, 7), HoldBooster(1, 1), HoldBooster(2, 0);
         UIInGameBoosterItem& chosen = *OpenHud().GetBoosterButton(1);
         StageScene::GetInstance()->SelectBooster(chosen.GetSlot());
         chosen.PlaySelectFx();
     }},
    {"HUD: boosters locked, free",
     [] {
         StageSceneUI& hud = OpenHud();
         // Sets the three buttons up anew, over what OpenHud gave them. Just the middle one gets
         // both flags, so the two looks stand side by side.
         for (int i = 0; i < 3; ++i)
             hud.GetBoosterButton(i)->Setup(i, Boosters::GetIngameIdBySlot(i), i == 1, i == 1, 0);
     }},
    {"HUD: gravity locked", [] { OpenHud(9); }},
    {"HUD: gravity free", [] { OpenHud().SetGravitySelection(Direction::Left, true); }},
    {"HUD: one star", [] { OpenHud().AddScore(IngameState::GetStageMap()->SetupData.StarScore1); }},
    {"HUD: two stars", [] { OpenHud().AddScore(IngameState::GetStageMap()->SetupData.StarScore2); }},
    {"HUD: three stars", [] { OpenHud().AddScore(IngameState::GetStageMap()->SetupData.StarScore3); }},
    {"HUD: won on a first stage",
     [] {
         // Stage 1 in place of the usual 25, since the example is about a first stage.
         StageSceneUI& hud = OpenHud(1);
         hud.FillStars();
         FxManager::PlayFx("Stage_Won", {.parent = hud.GetFxPanelTransform(), .layer = SortingLayer::UIFx});
     }},
    {"Stage: play", [] { OpenStart(IngameType::Normal, 25); }},
    {"Stage: play by night", [] { OpenStart(IngameType::Night, 1'000'012); }},
    {"Stage: play in a season", [] { JoinSeason(), OpenStart(IngameType::Normal, 25); }},
    {"Stage: leave", [] { OpenExit(IngameType::Normal); }},
    {"Stage: leave the tower", [] { OpenExit(IngameType::Tower); }},
    {"Stage: leave a field", [] { OpenExit(IngameType::Occupy); }},
    {"Stage: out of turns", [] { OpenOffer(IngameType::Normal); }},
    {"Stage: out of turns in the tower", [] { OpenOffer(IngameType::Tower); }},
    {"Stage: cleared",
     [] {
         Enter(IngameType::Normal, 9);
         // The result is made up and nothing is played: the popup gets the gold in hand now as the
         // sum before the reward of 95.
         if (auto* popup = PopupScene::Open<PopupStageClearReward>(PopupId::StageClearReward))
             popup->Setup({.goldBefore = RewardManager::GetGold(),
                           .rewards = {{DataGroupType::Item, FixedItemId::Gold, 95}},
                           .stars = 2,
                           .score = 23'450});
     }},
    {"Stage: a friend helps",
     [] {
         Enter(IngameType::Normal, 9);
         // The skin is chosen before the popup opens, so that the cut-in has a friend to show.
         UserData::SetNormalCharacterSkinId(100'100);
         PopupScene::Open(PopupId::CharacterSkill);
     }},
    {"Stage: no move is left", [] { PopupScene::Open(PopupId::NoMoreMatch); }},
};
}
