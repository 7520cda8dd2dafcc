/*
 * Gives a friend's page its own way to meet the friend, which leads to the achievements, and its
 * own close button.
 */
#include "scenes/characters/UICharacterDetailView.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SoundManager.h"
#include "engine/render/Camera.h"
#include "scenes/characters/CharacterScene.h"
#include "scenes/characters/Names.h"
#include "tables/Character.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"

DESCRIBED(UICharacterDetailView)

bool UICharacterDetailView::HasWayToMeet() const {
    return base_->AcquireType == ::GetType::Achieve;
}

void UICharacterDetailView::TellHowToMeet() {
    const int openStage = TableManager::GetConstInt(ConstKey::AchievementOpenStage);
    // Reaching the opening stage itself is enough: if it is 20, a player at 19 gets the message
    // and one at 20 goes on.
    if (UserData::GetMaxStageId() < openStage) return PopupScene::ShowToast(Say(FriendText::Opens, openStage));
    SceneEscapeEventManager::Open(SceneType::Achieve, SceneParam{base_->GetTableId});
}

void UICharacterDetailView::OnClicked_Close() {
    SoundManager::PlayButtonSound();
    // The page closes itself before the screen is told that no view is shown.
    Close();
    if (auto* screen = CharacterScene::GetInstance()) screen->ShowView(CharacterScene::ViewType::None, 0);
}
