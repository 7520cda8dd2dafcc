// The friends of the garden: all of them in a list, and over it a page for one of them, the collections and the albums.
#pragma once
#include "core/SceneSingleton.h"
#include "scenes/characters/UICharacterBaseView.h"

class UICharacterZentilList;
class UICharacterZentilView;
class UICharacterZentilUnit;

class CharacterScene : public SceneSingleton<CharacterScene> {
public:
    enum class ViewType { None, CharacterDetail, Collection, PhotoAlbum }; // None is the list.

    void StartWith(const SceneParam* param) override; // The parameter: view, friend, and whether its wardrobe is open.
    std::optional<SceneParam> GetEscapeParam() const override;
    bool OnBackKey() override;
    void CloseScene() override;
    SceneType GetSceneType() const override { return SceneType::Character; }
    void OnHidden() override { isVisited_ = false; }

    void ShowView(ViewType view, int id);
    void ShowCharacterDetail(int id) { ShowView(ViewType::CharacterDetail, id); }
    void ShowCollection() { ShowView(ViewType::Collection, 0); }
    void ShowPhotoAlbum() { ShowView(ViewType::PhotoAlbum, 0); }
    Camera* GetViewCamera() const; // Null while the list is shown.

    // ---- For the lessons ----
    int FindListRowIndex(int characterId) const;
    void MoveListToRow(int row, const Action& onDone);
    UICharacterZentilUnit* FindListUnit(int row, int characterId) const; // Null if it is out of view.

private:
    UICharacterBaseView& GetPage(ViewType view);
    bool OpenPage(ViewType view, int id);
    UICharacterZentilView* FriendView() const; // Null if another view is shown.
    void OnSummonCharacterFromShop();
    void OnClicked_Back();

    Ref<UICharacterZentilList> uiCharacterZentilList;
    std::vector<std::string> pageTemplates;       // Indexed by ViewType, without the list.
    std::vector<Ref<UICharacterBaseView>> pages_; // Each page is made by its first visit.
    ViewType view_ = ViewType::None;
    ViewType below_ = ViewType::None; // The page to which the back button of a friend's page returns.
    bool isVisited_ = false;          // Being active says too little: a screen is so as soon as it is made.
    bool isOpenedDirectly_ = false;   // The back key leaves the screen from the page that it began with.
    DESCRIBE(CharacterScene, SceneSingleton<CharacterScene>, uiCharacterZentilList, pageTemplates,
             OnSummonCharacterFromShop, OnClicked_Back)
};
