/*
 * Prepares a play and enters it, both from the lobby and from within a stage. Setup fixes the mode
 * and stage, builds the map and settles the boosters and the friend; ShowState then draws the
 * popup from that. A click on start has to pass the map, the friend and the hearts, in this order,
 * before Enter changes the scene. The chosen friend lives in the player's data for each mode, so
 * the popup reads it back through GetChosen and keeps only whether the last save worked.
 */
#include "scenes/stage/PopupStageStart.h"
#include "board/map/StageBuilder.h"
#include "core/GameManager.h"
#include "core/SceneLoadingManager.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/base/Log.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Widget.h"
#include "rules/characters/Characters.h"
#include "rules/events/PassState.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/SavedStage.h"
#include "scenes/lobby/HeartPockets.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/UIEventHUDButtons.h"
#include "scenes/stage/Names.h"
#include "scenes/stage/StageBackground.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/UIHeartCost.h"
#include "scenes/stage/UIInGameStartItem.h"
#include "scenes/stage/UIMissionInfo.h"
#include "scenes/stage/UIStageCharacter.h"
#include "tables/IngameStage.h"
#include "tables/ItemIngame.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/UIPanelSelectCharacter.h"
#include "ui/UISlotItemTooltip.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"
#include "util/GameIds.h"

DESCRIBED(PopupStageStart)

// ---- Opening ----

void PopupStageStart::OpenFor(IngameType type) {
    // Within a stage, closing the popup leads to the lobby, and a click on the background must not
    // do that by accident. In the lobby there is nothing to leave, so such a click may close it.
    StageScene* stage = Stages::IsInIngameScene() ? StageScene::GetInstance() : nullptr;
    const Action leave = stage ? Action(stage, &StageScene::LeaveToLobby) : Action();
    if (auto* popup = PopupScene::OpenOrGoOn<PopupStageStart>(PopupId::StageStart, leave)) popup->Setup(type, !stage);
}

void PopupStageStart::CleanUp() {
    isSelectPanelShown_ = false;
    for (const auto& slot : objCharacterSlot) slot->ReleaseFigure();
}

// The mode is written to the shared state first, because Build and GetStageRecord get neither mode
// nor stage passed to them.
void PopupStageStart::Setup(IngameType type, bool isClosedByBackground) {
    IngameState::CurrentType = ingameType_ = type;
    closesOnBackgroundClick = isClosedByBackground;
    stageId_ = UserData::GetCurrentStageId();
    // A failed build doesn't stop the popup from opening. It shows no goals then, and a click on
    // start answers with a notice.
    canPlay_ = StageBuilder::Build();
    if (type == IngameType::Night && !IngameState::GetStageRecord())
        Log::Error("stage {} by night has no row", stageId_);
    SetupItems();
    SetupCharacters();
    PlayOpenTween();
    if (!Stages::IsInIngameScene()) RaiseTutorialTriggers();
}

// ShowFriend has to run before FitToFriend, which takes the popup's size from whether the friend's
// part is active.
void PopupStageStart::ShowState() {
    ShowStage();
    for (const auto& item : startItem) item->ShowState();
    ShowItemHint();
    SetShown(heartBuff, ingameType_ == IngameType::Normal || ingameType_ == IngameType::Night);
    heartBuff->ShowIfEndless(ingameType_);
    ShowNightReward();
    ShowFriend();
    ShowSeason();
    FitToFriend();
}

void PopupStageStart::ShowStage() {
    labelStage->SetText(Say(StageText::Number, Stages::GetShownNumber(ingameType_, stageId_)));
    ShowModeMark(arrayMode);
    SetShown(labelPlay, !Stages::IsInIngameScene());
    SetShown(labelRestart, Stages::IsInIngameScene());

    // Stays empty if the map couldn't be built, so that no targets of another stage appear.
    std::deque<MissionInfo> goals;
    if (canPlay_)
        for (const auto& [slot, element, count] : StageBuilder::GetMissionTargets())
            goals.emplace_back(slot, element, count);
    ShowGoals(arrayMissionInfo, goals);
}

void PopupStageStart::SetupItems() {
    const auto* offered = GameManager::GetItemListForLevel(true, stageId_);
    for (size_t i = 0; i < startItem.size(); ++i) {
        const int itemId = Boosters::GetStartIdByPosition(int(i));
        const auto* row = Table::ItemIngame.TryGetItemIngameById(itemId);
        // No list means no restriction; an item must then only have reached its own stage. With a
        // StartStageID of 12 it is locked in stage 11 and open in stage 12. An item without a row
        // stays locked.
        const bool isOffered = !offered || std::ranges::find(*offered, itemId) != offered->end();
        const bool isUnlocked = isOffered && row && stageId_ >= row->StartStageID;
        startItem[i]->SetupForPopup(int(i), itemId, isUnlocked, row ? row->StartStageID : 0, ingameType_);
    }
}

void PopupStageStart::ShowItemHint() {
    const auto hasAny = [](const auto& item) { return item->CanBeChosen(); };
    // This is also true if there are no items at all, so the hint is hidden then too.
    const bool areLocked = std::ranges::all_of(startItem, [](const auto& item) { return item->IsLocked(); });
    SetShown(labelItemMsg, !areLocked && ingameType_ != IngameType::Night); // By night the reward is there.
    labelItemMsg->SetText(
        Say(std::ranges::any_of(startItem, hasAny) ? "MESSAGE.CHOOSE.START.ITEM" : "MESSAGE.PURCHASE.START.ITEM"));
}

// Players who take part in the season see that the stage counts for it.
void PopupStageStart::ShowSeason() {
    const ServerEventDB* season = Passes::IsCurrentJoined() ? Passes::GetCurrentEvent() : nullptr;
    SetShown(eventBanner, season);
    if (season) eventBanner->Setup(*season, ingameType_);
}

// Nobody comes along into the tower, so the popup is smaller.
void PopupStageStart::FitToFriend() {
    constexpr int wide = 868, narrow = 560;
    constexpr float besideFriend = -165;
    // Reads what ShowFriend has just set, instead of asking for the mode again.
    const bool hasFriend = objCharacter->IsActiveSelf();
    SetShown(groupFriend, hasFriend);
    frame->SetWidth(hasFriend ? wide : narrow);
    groupMain->SetLocalPosition({hasFriend ? besideFriend : 0, 0, 0});
}

void PopupStageStart::ShowNightReward() {
    const auto* stage = IngameState::GetStageRecord();
    const bool isShown = ingameType_ == IngameType::Night && stage;
    SetShown(objReward, isShown);
    // Both rewards need a slot, so with fewer than two nothing is filled in.
    if (!isShown || slotItemTooltip.size() < 2) return;
    SetShown(objCheck, UserData::SavedStage::IsNightCleared(stage->Id));
    // An id of 0 means that the row has no reward in this place, and its slot is hidden.
    const auto show = [&](UISlotItemTooltip* slot, DataGroupType type, int id, int count) {
        SetShown(slot, id > 0);
        if (id > 0) slot->SetItemWithTooltip(type, id, count, TooltipArrow::UpRight, GetParentCamera());
    };
    show(slotItemTooltip[0], stage->Dgt1, stage->Rid1, stage->Rc1);
    show(slotItemTooltip[1], stage->Dgt2, stage->Rid2, stage->Rc2);
}

void PopupStageStart::RaiseTutorialTriggers() const {
    const std::string stage = std::to_string(stageId_);
    const auto raise = [](TutorialTrigger trigger, const std::string& value) {
        EventBus::GetEvent<TutorialTriggerEvent>().SetTrigger(trigger).SetTriggerValue(value).Raise();
    };
    if (ingameType_ == IngameType::Normal) {
        raise(TutorialTrigger::LevelPopupOpen, stage);
        raise(TutorialTrigger::GetZentilLevelPopupOpen, stage);
    }
    // Raised for every mode, so its value carries the mode as well, with a comma before the stage.
    // The two above get the bare number, such as 42.
    raise(TutorialTrigger::OverLevelPopupOpen, fmt::format("{},{}", EnumText(ingameType_), stage));
}

// ---- Starting ----

void PopupStageStart::OnClicked_Start() {
    if (!IngameState::GetStageMap() || !canPlay_) {
        PopupScene::OpenNotice(NoticeId::StageTooEarly, {}, {}, {stageId_});
        return;
    }
    if (!HasWhoPlays()) return;
    SoundManager::PlaySound("star-1");
    // Hearts are checked last, because a failed check opens another popup and may close this one.
    if (HasTicket()) Enter();
}

bool PopupStageStart::HasWhoPlays() {
    // The tower takes no friend, and in Normal stages the player can't choose one yet. Neither may
    // be held up by a missing choice.
    if (ingameType_ == IngameType::Tower || (ingameType_ == IngameType::Normal && isCharacterLocked_)) return true;
    if (!isChoiceStored_) ChooseFriend(); // By now there may be room. If not, the stage says so.
    // If the choice still can't be stored, the play goes on. Only a stored choice that leaves the
    // mode without a friend stops it.
    if (!isChoiceStored_ || IngameState::GetModeSkinId(ingameType_) != 0) return true;
    PopupScene::OpenNotice(ingameType_ == IngameType::Night    ? NoticeId::NightStageClosed
                           : ingameType_ == IngameType::League ? NoticeId::LeagueStageClosed
                           : ingameType_ == IngameType::Occupy ? NoticeId::OccupyStageClosed
                                                               : NoticeId::StageClosed);
    return false;
}

// Modes without hearts pass at once, as do plays that cost none. Otherwise any count but 0 will
// do; at 0 the matching heart pocket opens and the start is dropped.
bool PopupStageStart::HasTicket() {
    const bool isNight = ingameType_ == IngameType::Night;
    const bool needsHeart = isNight || ingameType_ == IngameType::Normal || ingameType_ == IngameType::League;
    if (!needsHeart || Stages::CostsNoHeart(ingameType_)) return true;
    if (Stages::GetPlayTicketCount(ingameType_) != 0) return true;
    // In the lobby this popup makes way for the pocket. Within a stage it stays open, as there is
    // no lobby behind it to return to.
    if (!Stages::IsInIngameScene()) CloseWithoutCallback();
    if (isNight) {
        if (auto* pocket = PopupScene::Open<PopupNightHeartPocket>(PopupId::NightHeartPocket, {}, true))
            pocket->Setup(true);
    } else if (auto* pocket = PopupScene::Open<PopupHeartPocket>(PopupId::HeartPocket, {}, true))
        pocket->Setup(true);
    return false;
}

void PopupStageStart::Enter() {
    isSelectPanelShown_ = false;
    IngameState::EnterStage(ingameType_, stageId_);
    // Within a stage the callback would lead to the lobby, not into the new play.
    CloseWithoutCallback();
    if (!Stages::IsInIngameScene()) return LobbyScene::EnterStage();
    // The old play has to stop before its scene is loaded anew.
    if (auto* stage = StageScene::GetInstance()) stage->StopStage();
    SceneLoadingManager::ChangeScene(SceneType::Ingame);
}

// ---- Who plays ----

void PopupStageStart::SetupCharacters() {
    // Counts the furthest stage, not the one being opened, so replaying an early stage doesn't
    // lock the choice again. With a limit of 10, a player at 9 is locked and one at 10 is free.
    isCharacterLocked_ = UserData::GetMaxStageId() < TableManager::GetConstInt(ConstKey::CharacterChoiceStage);
    if (isCharacterLocked_) UserData::SetNormalCharacterSkinId(0);
    SetShown(pickerDim, false);
    MoveFriendToPanel(false); // The popup may have closed while friends were chosen.
    isSelectPanelShown_ = false;
    // The panel is not set up in these cases, so nothing may open it or choose from it.
    if (isCharacterLocked_ || ingameType_ == IngameType::Tower) return;
    panelSelectCharacter->Setup(ingameType_, AbilityTargetType::Normal, {this, &PopupStageStart::ShowSelectPanel},
                                {this, &PopupStageStart::OnCharacterSelected});
    ChooseFriend();
}

void PopupStageStart::ChooseFriend() {
    // An existing choice is saved again as well, so isChoiceStored_ tells whether storing works
    // now. Without a choice, the companion is taken.
    SaveChoice(GetChosen() != 0 ? GetChosen() : FindCompanion());
    panelSelectCharacter->SetSelected(GetChosen(), true);
}

void PopupStageStart::ShowFriend() {
    const bool hasChoice = ingameType_ != IngameType::Tower;
    SetShown(objCharacter, hasChoice);
    if (!hasChoice) return;
    panelSelectCharacter->ShowState(); // Its list says who is new, and who can come.
    SetShown(buttonChange, !isCharacterLocked_);
    SetShown(objReddot, !isCharacterLocked_ && !isSelectPanelShown_ && HasNewFriends());
    if (isCharacterLocked_)
        return objCharacterSlot.front()->ShowLocked(TableManager::GetConstInt(ConstKey::CharacterChoiceStage));
    // No friend can be shown although the mode still has one stored. A new one is chosen here,
    // before the label and the slots below read the choice.
    const bool hasLeft = GetChosen() == 0 && IngameState::GetModeSkinId(ingameType_) != 0;
    if (hasLeft) ChooseFriend(); // It went with the season that had lent it.
    labelSelectCharacter->SetText(Say(GetChosen() == 0 ? "START_CHOOSE" : "START_CHANGE"));
    // Both slots get the same friend; MoveFriendToPanel decides which of them is seen.
    objCharacterSlot.front()->Show(GetChosen(), ingameType_, false);
    objCharacterSlot.back()->Show(GetChosen(), ingameType_, true); // The player chooses beside it.
}

int PopupStageStart::GetChosen() const {
    return Characters::GetModeShownId(ingameType_);
}

bool PopupStageStart::HasNewFriends() const {
    const int trial = UserData::GetPassTrialCharacterReddot();
    // A trial friend counts only if the panel offers it in this mode; a negative index means that
    // it doesn't.
    return panelSelectCharacter->CountNewBadges() > 0 ||
           (trial > 0 && panelSelectCharacter->FindSelectableIndex(trial) >= 0);
}

// The player's companion in the garden, if it can help in this stage.
int PopupStageStart::FindCompanion() const {
    const int main = Characters::GetGroupId(UserData::GetMainCharacterId());
    // If the companion can't come, the first friend that can be selected takes its place.
    const bool canCome = panelSelectCharacter->FindSelectableIndex(main) >= 0;
    return Characters::GetShownId(canCome ? main : panelSelectCharacter->GetFirstSelectable());
}

// Each kind of stage remembers its own friend.
void PopupStageStart::SaveChoice(int characterId) {
    // A failed transaction leaves this false, and HasWhoPlays then tries once more on start. The
    // tower has no case of its own, so nothing is written for it.
    isChoiceStored_ = UserData::Transaction([&] {
        switch (ingameType_) {
        case IngameType::Normal: return UserData::SetNormalCharacterSkinId(characterId);
        case IngameType::Occupy: return UserData::SetOccupyCharacterSkinId(characterId);
        case IngameType::Night: return UserData::SetNightCharacterSkinId(characterId);
        case IngameType::League: return UserData::SetLeagueCharacterSkinId(characterId);
        default: return;
        }
    });
}

void PopupStageStart::OnCharacterSelected(bool selected, int characterId) {
    SoundManager::PlaySound("select");
    // The old mark must go before SaveChoice, since GetChosen names the new friend afterwards. The
    // new mark is set last, once the choice is stored and shown.
    panelSelectCharacter->SetSelected(GetChosen(), false);
    SaveChoice(selected ? Characters::GetShownId(characterId) : 0);
    ShowFriend();
    panelSelectCharacter->SetSelected(characterId, selected);
    if (selected)
        objCharacterSlot[isSelectPanelShown_ ? 1 : 0]->ShowAbilityTooltip();
    else
        PopupScene::ClearTooltip(); // It may be about this friend.
}

void PopupStageStart::OnClicked_ReleaseSelect() {
    // With nobody chosen there is nothing to release, and not even the sound is played.
    if (GetChosen() != 0) OnCharacterSelected(false, GetChosen());
}

void PopupStageStart::OnClicked_CharacterChange() {
    SoundManager::PlaySound("select");
    isCharacterLocked_ ? objCharacterSlot.front()->ShowLockTooltip() : ShowSelectPanel(true);
}

// ---- The panel with all animals ----

void PopupStageStart::ShowSelectPanel(bool show) {
    // Set before ShowFriend, which hides the red dot while the panel is open.
    isSelectPanelShown_ = show;
    SetShown(pickerDim, show);
    if (show) {
        ShowFriend();
        TweenAlpha::Begin(pickerDim, 0.3f, 0, 0.4f);
        // The friend changes its slot only when the panel has arrived. On the way back it changes
        // at once, before the panel goes.
        return panelSelectCharacter->ShowPanel(true, {this, &PopupStageStart::OnSelectPanelArrived});
    }
    SoundManager::PlaySound("popup-close");
    MoveFriendToPanel(false);
    // Cleared on closing, so that the badges can still be seen while the panel is open.
    panelSelectCharacter->ClearNewBadges();
    panelSelectCharacter->ShowPanel(false);
}

void PopupStageStart::OnSelectPanelArrived() {
    MoveFriendToPanel(true);
    const int trial = UserData::GetPassTrialCharacterReddot();
    // The mark is reset to -1 only after the scroll has ended. From then on neither the red dot
    // nor this scroll comes for that friend.
    if (trial > 0) panelSelectCharacter->MoveToCharacter(trial, [] { UserData::SetPassTrialCharacterReddot(-1); });
}

// The panel has a place of its own for the friend.
void PopupStageStart::MoveFriendToPanel(bool isInPanel) {
    // Exactly one of the two is visible, which needs at least two slots in the list; with a single
    // one, front and back would be the same.
    SetShown(objCharacterSlot.front(), !isInPanel);
    SetShown(objCharacterSlot.back(), isInPanel);
}

void PopupStageStart::ScrollPanelTo(int characterId, const Action& done) {
    panelSelectCharacter->MoveToCharacter(characterId, done);
}

// The first step back closes only the panel, and the popup itself goes with the next one. The
// callback is not used for the panel.
void PopupStageStart::CloseStep(bool callBack) {
    if (isSelectPanelShown_)
        ShowSelectPanel(false);
    else
        BasePopup::CloseStep(callBack);
}
