// Popups and screens with made-up data, for the gallery. Each theme has its own, in a source beside its popups:
//
//     static const GalleryExample gift("Gift", [] {
//         if (auto* popup = PopupScene::Open<PopupGift>(PopupId::Gift)) popup->ShowGift(…);
//     });
#pragma once
#include "engine/scene/Component.h"
#include <functional>

struct GalleryExample {
    GalleryExample(std::string name, std::function<void()> open);
    static const std::vector<GalleryExample>& All(); // Sorted by name.
    // Others are whole pages.
    bool IsPopup() const { return !name.starts_with("HUD") && !name.ends_with("cells") && !name.ends_with("page"); }
    std::string name;
    std::function<void()> open;
};

class GalleryExamples : public Component { // Shows a button for each example.
public:
    void OnFirstFrame() override;

private:
    Ref<SceneObject> original, grid;
    DESCRIBE(GalleryExamples, Component, original, grid)
};
