#include "scenes/characters/CharacterScene.h"
#include "core/SoundManager.h"
#include "engine/render/Camera.h"
#include "rules/goods/RewardManager.h"
#include "rules/stages/PlayState.h"
#include "scenes/characters/UICharacterZentilList.h"
#include "scenes/characters/UICharacterZentilView.h"
#include "scenes/lobby/LobbyScene.h"
#include "tables/Character.h"
#include "userdata/UserData.h"

DESCRIBED(UICharacterBaseView)
DESCRIBED(CharacterScene)

void CharacterScene::StartWith(const SceneParam* param) {
    SetSceneActive(true);
    const ViewType view = param ? ViewType(std::clamp(param->Value1, 0, int(views.size()))) : ViewType::None;
    isOpenedDirectly_ = view != ViewType::None;
    ShowView(view, param ? param->Value2 : 0);
}

std::optional<SceneParam> CharacterScene::GetEscapeParam() const {
    return SceneParam{int(view_), characterId_};
}

void CharacterScene::ShowView(ViewType view, int id) {
    view_ = view;
    characterId_ = id;
    uiCharacterZentilList->GetObject()->SetActive(view == ViewType::None);
    for (size_t i = 0; i < views.size(); ++i)
        if (i + 1 != size_t(view)) views[i]->Close();
    if (view == ViewType::None) return uiCharacterZentilList->Refresh(id);
    views[size_t(view) - 1]->Open();
    if (auto* friendView = views[size_t(view) - 1]->Get<UICharacterZentilView>()) friendView->ShowCharacter(id);
}

bool CharacterScene::ProcessEsc() {
    if (view_ != ViewType::None && views[size_t(view_) - 1]->HandleBack()) return true;
    if (view_ == ViewType::None || isOpenedDirectly_)
        CloseScene();
    else
        ShowView(ViewType::None, 0);
    return true;
}

void CharacterScene::CloseScene() {
    SoundManager::PlayButtonSound();
    if (view_ == ViewType::None) uiCharacterZentilList->OnClose();
    characterId_ = 0;
    for (const auto& view : views) view->Close();
    if (auto* lobby = LobbyScene::GetInstance()) lobby->RefreshMainCharacter();
    SceneSingleton::CloseScene();
}

// The companion wears what its kind was given.
void CharacterScene::OnSkinEquipped(int characterId) {
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    const auto* companion = Table::Character.TryGetActiveCharacterById(UserData::GetMainCharacterId());
    if (row && companion && row->ReferenceId == companion->ReferenceId) {
        UserData::SetMainCharacter(characterId);
        PlayState::MainCharacterChanged = true;
    }
    RewardManager::CharacterDataChanged = true;
    ShowCharacterDetail(characterId);
}

void CharacterScene::OnBuySkinFromShop() {
    if (characterId_) ShowCharacterDetail(characterId_);
}
void CharacterScene::OnSummonCharacterFormShop() {
    if (!characterId_) return;
    ShowCharacterDetail(characterId_);
    for (const auto& view : views)
        if (auto* friendView = view->Get<UICharacterZentilView>()) friendView->OpenInvitation();
}

int CharacterScene::FindListRowIndex(int characterId) const {
    return uiCharacterZentilList->FindRowIndex(characterId);
}
void CharacterScene::MoveListToRow(int row, const Action& onDone) {
    if (view_ == ViewType::None) uiCharacterZentilList->MoveToRow(row, onDone);
}
UICharacter_ZentilUnit* CharacterScene::FindListUnit(int row, int characterId) const {
    return view_ == ViewType::None ? uiCharacterZentilList->FindUnit(row, characterId) : nullptr;
}
