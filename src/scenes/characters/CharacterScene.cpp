/*
 * Switches between the list of friends and the pages over it, and decides where the back key
 * leads. StartWith and the Show methods lead to ShowView, which opens the wanted page, closes the
 * others and falls back to the list if the page has nothing to show. GetPage makes a page from its
 * template on first use and keeps it in pages_. Outside of ShowView, a view_ other than None means
 * that its entry in pages_ exists, and FriendView and GetViewCamera rely on that.
 */
#include "scenes/characters/CharacterScene.h"
#include "core/SoundManager.h"
#include "engine/content/Content.h"
#include "engine/render/Camera.h"
#include "engine/scene/Guard.h"
#include "engine/scene/Template.h"
#include "scenes/characters/UICharacterZentilList.h"
#include "scenes/characters/UICharacterZentilView.h"

DESCRIBED(UICharacterBaseView)
DESCRIBED(CharacterScene)

void CharacterScene::StartWith(const SceneParam* param) {
    // The value may come from a stored parameter, so it is kept in range: with three templates, 7
    // becomes 3 and -1 becomes the list.
    const ViewType view = param ? ViewType(std::clamp(param->value1, 0, int(pageTemplates.size()))) : ViewType::None;
    const bool isHereAlready = std::exchange(isVisited_, true);
    // Only the start of a visit decides this; a later StartWith in the same visit leaves it as it
    // was.
    if (!isHereAlready) isOpenedDirectly_ = view != ViewType::None;
    // Must be read before ShowView replaces view_. A friend opened from the collection thus leads
    // back to the collection, whereas a friend opened over another friend leads to the list.
    below_ = isHereAlready && view_ != ViewType::CharacterDetail ? view_ : ViewType::None;
    SetSceneActive(true);
    ShowView(view, param ? param->value2 : 0);
    if (auto* page = FriendView(); page && param->value3) page->OpenWardrobe();
}

std::optional<SceneParam> CharacterScene::GetEscapeParam() const {
    const auto* page = FriendView();
    return SceneParam{int(view_), page ? page->CharacterId() : 0};
}

UICharacterBaseView& CharacterScene::GetPage(ViewType view) {
    // Resizing comes before the loading, which may fail, so OpenPage can look at the entry
    // afterwards in any case.
    pages_.resize(pageTemplates.size());
    const size_t index = size_t(view) - 1;
    if (!pages_[index]) {
        const auto original = Content::Load<Template>(pageTemplates[index]);
        pages_[index] =
            AddChild(uiCharacterZentilList->GetObject()->Parent(), original->Root())->Get<UICharacterBaseView>();
        pages_[index]->SetCamera(MainCamera);
    }
    return *pages_[index];
}

Camera* CharacterScene::GetViewCamera() const {
    return view_ == ViewType::None ? nullptr : pages_[size_t(view_) - 1]->GetCamera();
}

UICharacterZentilView* CharacterScene::FriendView() const {
    return view_ == ViewType::None ? nullptr : pages_[size_t(view_) - 1]->Get<UICharacterZentilView>();
}

// False if there is nothing to show on it.
bool CharacterScene::OpenPage(ViewType view, int id) {
    bool isFilled = false;
    Guarded(this, "OpenPage", [&] {
        GetPage(view).Open();
        if (auto* page = GetPage(view).Get<UICharacterZentilView>()) page->ShowCharacter(id);
        isFilled = true;
    });
    UICharacterBaseView* page = pages_[size_t(view) - 1];
    if (page && !isFilled) Destroy(page->GetObject()); // The next visit makes it again.
    // A page can close itself while it is filled, as FriendPage does for an unknown friend, so
    // finishing without an error is not enough.
    return isFilled && page->GetObject()->IsActiveSelf();
}

void CharacterScene::ShowView(ViewType view, int id) {
    view_ = view != ViewType::None && OpenPage(view, id) ? view : ViewType::None;
    uiCharacterZentilList->GetObject()->SetActive(view_ == ViewType::None);
    for (size_t i = 0; i < pages_.size(); ++i)
        if (pages_[i] && i + 1 != size_t(view_)) pages_[i]->Close();
    if (view_ == ViewType::None) uiCharacterZentilList->Open(id);
}

bool CharacterScene::OnBackKey() {
    // The page comes first, as it may have a panel of its own to close.
    if (view_ != ViewType::None && GetPage(view_).HandleBack()) return true;
    if (view_ == ViewType::None || isOpenedDirectly_) {
        CloseScene();
    } else {
        // The exchange clears below_ before the view changes, so the next press goes on to the
        // list instead of the same page.
        ShowView(std::exchange(below_, ViewType::None), 0);
    }
    return true;
}

void CharacterScene::OnClicked_Back() {
    if (view_ != ViewType::PhotoAlbum) SoundManager::PlayButtonSound();
    OnBackKey();
}

void CharacterScene::CloseScene() {
    if (view_ == ViewType::None) uiCharacterZentilList->OnClose();
    for (const auto& page : pages_)
        if (page) page->Close();
    SceneSingleton::CloseScene();
}

void CharacterScene::OnSummonCharacterFromShop() {
    if (auto* page = FriendView()) page->OpenInvitation();
}

int CharacterScene::FindListRowIndex(int characterId) const {
    return uiCharacterZentilList->FindRowIndex(characterId);
}
void CharacterScene::MoveListToRow(int row, const Action& onDone) {
    if (view_ == ViewType::None) uiCharacterZentilList->MoveToRow(row, onDone);
}
UICharacterZentilUnit* CharacterScene::FindListUnit(int row, int characterId) const {
    return view_ == ViewType::None ? uiCharacterZentilList->FindUnit(row, characterId) : nullptr;
}
