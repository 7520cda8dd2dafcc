// Objects that come and go during play are taken from here and given back, instead of being made and destroyed. Each
// pool belongs to a template, known by its root object.
#pragma once
#include "engine/base/OrderedMap.h"
#include "util/AssetPaths.h"
#include "util/MonoSingleton.h"
#include <unordered_map>

class PoolManager : public MonoSingleton<PoolManager> {
public:
    // Returns an active, unscaled object, at the parent's origin unless told otherwise. Null if there is no such
    // template.
    static SceneObject* Spawn(SceneObject* original, SceneObject* parent);
    static SceneObject* SpawnAt(SceneObject* original, SceneObject* parent, Vector3 localPosition,
                                Quaternion localRotation);
    static SceneObject* SpawnAsset(AssetCategory category, std::string_view name, SceneObject* parent);
    static SceneObject* SpawnAssetByPath(std::string_view path, SceneObject* parent);
    // The same, but still inactive: the caller shows it once it is in its place.
    static SceneObject* SpawnHidden(SceneObject* original, SceneObject* parent);
    static void Despawn(SceneObject* instance); // Ignores what was not spawned, or went back already.

    // Creates idle instances in advance, or one more if the pool exists already. Returns the first idle one.
    static SceneObject* Preload(SceneObject* original, int count);

    // Without a template: of all pools. What hangs below the spared object stays.
    static void DespawnAll(SceneObject* original = nullptr, const SceneObject* spared = nullptr);
    static void DestroyPooled(SceneObject* original = nullptr); // The idle ones.
    static void DespawnAndDestroy(SceneObject* original = nullptr, const SceneObject* spared = nullptr);

    void Init() override;
    void Release() override;

private:
    struct Pool {
        std::vector<Ref<SceneObject>> idle; // The longest unused one first; has room for all that were created.
        size_t made = 0;
    };

    Pool* CreatePool(SceneObject* original, int count);
    bool AddToPool(Pool& pool, SceneObject* original);
    SceneObject* TakeIdle(SceneObject* original);
    void ReturnToPool(SceneObject* instance, const Ref<SceneObject>& original);
    static void DestroyIdle(Pool& pool);

    std::unordered_map<Ref<SceneObject>, Pool> pools_;
    OrderedMap<Ref<SceneObject>, Ref<SceneObject>> spawned_; // Instance → template.
    DESCRIBE(PoolManager, MonoSingleton<PoolManager>)
};
