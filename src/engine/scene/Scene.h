// Scenes: loaded beside each other, each owning the roots made in it.
#pragma once
#include "engine/scene/SceneObject.h"

class Scene final : public Object {
public:
    std::string Name;
    std::span<SceneObject* const> Roots() const { return roots_; }

    static Scene* Current(); // The one activated last; owns what is made without a parent.
    static std::span<Scene* const> Loaded();

private:
    friend struct SceneAccess;
    std::vector<SceneObject*> roots_;
    bool isActive_ = true; // False while the scene loads.
    bool isUnloading_ = false;
};

struct SceneLoad { // Takes some frames.
    std::string name;
    bool isDone = false;
};

namespace Scenes {
// Makes the roots of a scene by its path name; set by the layer that reads content. They start inactive, and are
// activated with the scene. Nothing made: the load is logged and completes with an empty scene.
using Maker = std::function<std::vector<SceneObject*>(std::string_view name)>;
void SetMaker(Maker maker);

std::shared_ptr<const SceneLoad> Load(std::string name);
// Unloads the oldest copy with this name. The returned load is done once it is gone.
std::shared_ptr<const SceneLoad> Unload(std::string name);
Scene* Make(std::string name); // An empty one, at once, and current.
}
