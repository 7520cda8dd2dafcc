// The gallery's examples of friends and their costumes.
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "scenes/characters/PopupCharacterInfo.h"
#include "scenes/characters/UICharacterDetailView.h"
#include "ui/GalleryExamples.h"
#include "ui/PopupScene.h"

namespace {
// Maple + 1, that is 101'101, is used below where a costume is wanted, so it must stay the id of
// one of Maple's costumes.
constexpr int Violet = 101'000, Maple = 101'100;

// Looks under every root of the current scene and does nothing if none holds the page. The page is
// opened before it is told whom to show.
void ShowPage() {
    for (const SceneObject* root : Scene::Current()->Roots())
        if (auto* page = root->GetBelow<UICharacterDetailView>(true)) page->Open(), page->ShowCharacter(Maple);
}

const GalleryExample examples[] = {{"Friends: who is this",
                                    [] {
                                        // Open can give null, so the popup is filled only if a
                                        // pointer came back.
                                        if (auto* popup = PopupScene::Open<PopupCharacterInfo>(PopupId::CharacterInfo))
                                            popup->SetupCharacter(Violet, true);
                                    }},
                                   {"Friends: costume", [] { PopupScene::Show(PopupId::SkinPreview, Maple + 1); }},
                                   {"Friends: collections", [] { PopupScene::Show(PopupId::CollectionGuide); }},
                                   {"Friends: albums", [] { PopupScene::Show(PopupId::CharacterAlbumGuide); }},
                                   {"Friends: other page", ShowPage}};
}
