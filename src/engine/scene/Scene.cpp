/*
 * Takes scenes through making, activating and destroying, and keeps the list of loaded ones, whose
 * last entry is normally the current scene. Load and Unload return a SceneLoad at once, while a
 * coroutine does the work after the next frame begins and then sets isDone. A loading scene enters
 * the list only in ActivateScene; until then beingMade makes it current for the maker alone.
 */
#include "engine/scene/Scene.h"
#include "engine/base/Log.h"
#include "engine/scene/Async.h"
#include "engine/scene/Guard.h"
#include "engine/scene/SceneAccess.h"

namespace {
std::vector<Scene*>& loaded = *new std::vector<Scene*>; // In the order of their activation.
Scene* persistent = nullptr;                            // Is in the list above, but never the current one.
Scene* beingMade = nullptr;

// Set at program start, in any order.
Scenes::Maker& TheMaker() {
    static auto& maker = *new Scenes::Maker;
    return maker;
}
}

Scene* Scene::Current() {
    // Lets objects that the maker creates without a parent join the scene under construction,
    // which isn't in the list yet.
    if (beingMade) return beingMade;
    if (!loaded.empty() && loaded.back() != persistent) return loaded.back();
    return Scenes::Make("");
}

std::span<Scene* const> Scene::Loaded() {
    return loaded;
}

Scene& SceneAccess::PersistentScene() {
    if (!persistent) {
        persistent = new Scene;
        persistent->Name = "kept forever";
        // At the front, so that it is the last entry only when no other scene is loaded.
        loaded.insert(loaded.begin(), persistent);
    }
    return *persistent;
}

// The oldest loaded copy that is not being unloaded already.
Scene* SceneAccess::TakeOldest(std::string_view name) {
    // The exchange stands last in the condition, so only the match gets marked. Two unloads of one
    // name therefore take two different copies.
    for (Scene* scene : loaded)
        if (scene != persistent && scene->Name == name && !std::exchange(scene->isUnloading_, true)) return scene;
    return nullptr;
}

Scene* SceneAccess::MakeScene(const std::string& name) {
    Scene* scene = new Scene;
    scene->Name = name;
    // Keeps the maker's objects inactive, as ShouldBeActive asks a root's scene.
    scene->isActive_ = false;
    std::vector<SceneObject*> roots;
    beingMade = scene;
    Guarded(nullptr, "making a scene", [&] {
        if (TheMaker()) roots = TheMaker()(name);
    });
    beingMade = nullptr;
    for (SceneObject* root : roots) {
        // Roots made by SceneObject::Create have joined through beingMade already; others are
        // moved in here.
        if (root->GetScene() == scene) continue;
        Leave(*root);
        Join(*root, nullptr, scene);
    }
    if (scene->roots_.empty()) Log::Error("scene {}: nothing is known by this name", name);
    return scene;
}

void SceneAccess::ActivateScene(Scene& scene) {
    // Scene flag and list come before Refresh, so that the hooks find this scene active and
    // current.
    scene.isActive_ = true;
    loaded.push_back(&scene);
    // Handles, because a root's hooks may destroy other roots or add some to the list.
    const std::vector<Ref<SceneObject>> roots(scene.roots_.begin(), scene.roots_.end());
    for (SceneObject* root : roots)
        if (root) Refresh(*root);
}

// Objects that are created during this are destroyed too. If their last hooks keep creating others, this would never
// end, so after some rounds no more hooks run.
void SceneAccess::DestroyScene(Scene& scene) {
    for (int round = 1; !scene.roots_.empty(); ++round) {
        // Rounds 1 to 9 run with the scene active. From 10 on, new roots stay inactive, so they
        // get neither OnCreated nor OnDestroyed.
        scene.isActive_ = round < 10;
        // A copy, since Destroy takes the trees out of roots_ as it goes.
        const std::vector<SceneObject*> roots = scene.roots_;
        Destroy(roots);
    }
    std::erase(loaded, &scene);
    delete &scene;
}

namespace {
Async RunLoad(std::shared_ptr<SceneLoad> load) {
    co_await NextFrameAsync();
    Scene* scene = SceneAccess::MakeScene(load->name);
    SceneAccess::ActivateScene(*scene);
    load->isDone = true;
}

Async RunUnload(std::shared_ptr<SceneLoad> load, Scene* scene) {
    co_await NextFrameAsync();
    SceneAccess::DestroyScene(*scene);
    load->isDone = true;
}
}

void Scenes::SetMaker(Maker maker) {
    TheMaker() = std::move(maker);
}

std::shared_ptr<const SceneLoad> Scenes::Load(std::string name) {
    const auto load = std::make_shared<SceneLoad>();
    load->name = std::move(name);
    RunLoad(load);
    return load;
}

std::shared_ptr<const SceneLoad> Scenes::Unload(std::string name) {
    const auto load = std::make_shared<SceneLoad>();
    load->name = std::move(name);
    Scene* scene = SceneAccess::TakeOldest(load->name);
    if (scene) {
        RunUnload(load, scene);
    } else {
        Log::Warning("scene {}: can't be unloaded, since it is not loaded", load->name);
        // Done at once, so that a caller who waits for it isn't held up.
        load->isDone = true;
    }
    return load;
}

Scene* Scenes::Make(std::string name) {
    // Active from the start, unlike one from MakeScene, so objects that join it can become active
    // at once.
    Scene* scene = new Scene;
    scene->Name = std::move(name);
    loaded.push_back(scene);
    return scene;
}
