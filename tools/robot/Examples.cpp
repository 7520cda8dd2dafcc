/*
 * Opens the gallery's examples by name and takes pictures of them. The commands build on each
 * other: "examples" and "story" run "example", which enters the gallery, looks the name up in a
 * fresh list and opens it over a cleared screen. The list joins the registered examples with the
 * methods of the gallery's page, so it depends on whether that page is there.
 */
#include "tools/robot/Examples.h"
#include "core/GameManager.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "tools/robot/Commands.h"
#include "tools/robot/Sight.h"
#include "ui/GalleryExamples.h"
#include "ui/GalleryPopups.h"
#include "ui/PopupScene.h"
#include "util/PopupId.h"
#include <fmt/format.h>

namespace {
GalleryPopups* GetGallery() {
    for (const SceneObject* root : Scene::Current()->Roots())
        if (auto* page = root->GetBelow<GalleryPopups>(true)) return page;
    return nullptr;
}

void ShowGallery(bool isShown) {
    // Hides the page by its parent and doesn't check for null, so the gallery has to be loaded.
    GetGallery()->GetObject()->Parent()->SetActive(isShown);
}

void EnterGallery() {
    Run(1); // The first frame brings it.
    if (!GetGallery()) throw Fault("expected the command gallery before it");
    ShowGallery(true);
    Random::SetSeed(1);                                            // Its player is made by chance.
    if (!GetGallery()->IsActiveAndEnabled()) Do("tap \"Popups\""); // This page loads what they show.
    RunUntil(GameManager::IsDataLoaded, "the popups' data");
}

void Open(const Example& example) {
    while (PopupScene::GetOpenPopupCount() > 0) PopupScene::ClosePopup(PopupId::None);
    // Tooltips and toasts aren't among the popups closed above, so they are cleared on their own.
    PopupScene::ClearTooltip();
    PopupScene::ReleaseToast();
    if (!example.isPopup) Do("tap \"Themes\""); // Who stands on the page would stand before it.
    ShowGallery(example.needsGallery);
    example.open();
}

void LeaveGallery() { // And all that lies over it.
    // Loading the scene anew removes what a part of a screen has left behind, which closing popups
    // would not.
    Scenes::Unload("Scenes/Gallery");
    Scenes::Load("Scenes/Gallery");
    Run(2);
}

const Command example("example", [](std::string_view name) {
    EnterGallery();
    const auto examples = GetExamples();
    const auto found = std::ranges::find(examples, name, &Example::name);
    if (found == examples.end()) throw Fault("there is no such example");
    Open(*found);
});

std::string FileName(std::string_view example) { // "Shop: my offer" → "Shop-my-offer"
    std::string name;
    for (const char letter : example)
        if (std::isalnum(letter))
            name += letter;
        else if (letter == ' ')
            name += '-';
    return name;
}

void Photograph(const Example& example) {
    Do("example " + example.name);
    Run(55); // All are open then, and those that close by themselves still are.
    Do("page " + FileName(example.name));
    if (!example.isPopup) LeaveGallery();
}

const Command examples("examples", [](std::string_view words) {
    EnterGallery();
    const auto names = Text::Split(words, "; ");
    const auto isMeant = [&](const std::string& name) {
        // "A-F" means all examples whose first letter lies from A to F, both included. Anything
        // else is a list of exact names, parted by a semicolon and a space.
        const bool areLetters = words.size() == 3 && words[1] == '-';
        return areLetters ? name[0] >= words[0] && name[0] <= words[2] : std::ranges::count(names, name) > 0;
    };
    // Only name and isPopup are used from this list. LeaveGallery unloads the page that some of
    // its open functions point to, so the "example" command builds a new list each time.
    for (const Example& example : GetExamples())
        if (isMeant(example.name)) Photograph(example);
});

const Command story("story", [](std::string_view name) {
    Do(fmt::format("example {}", name));
    for (int page = 2; !Sight::Find("front/objClose"); ++page) { // The first is the example's.
        Run(40);
        Do("tap 640,300");
        Run(40);
        Do(fmt::format("page {}-{}", FileName(name), page));
    }
});
}

std::vector<Example> GetExamples() {
    std::vector<Example> examples;
    for (const GalleryExample& example : GalleryExample::All())
        examples.push_back({example.name, example.open, example.IsPopup(), !example.IsPopup()});
    // sizeof counts the closing null, so it is 10 for the nine letters of the prefix and one more
    // character is cut: "OnClicked_Shop" gives "Shop". The functions hold a bare pointer to the
    // page and must not outlive it.
    if (GalleryPopups* page = GetGallery())
        for (const MethodInfo& open : page->GetType().methods)
            examples.push_back(
                {std::string(open.name.substr(sizeof("OnClicked"))), [&open, page] { open.Call(page); }});
    return examples;
}
