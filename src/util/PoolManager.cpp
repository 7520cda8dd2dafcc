/*
 * Lends out copies of templates and takes them back for reuse. The spawning functions all end in
 * SpawnHidden, which takes an idle instance or makes one, resets its transform and records it in
 * spawned_. Despawn looks the instance up there and puts it back into the pool of its template. An
 * instance is thus either idle in pools_ or listed in spawned_, and the order of steps keeps it so
 * while hooks run.
 */
#include "util/PoolManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Template.h"
#include "util/AssetManager.h"

DESCRIBED(PoolManager)

SceneObject* PoolManager::Spawn(SceneObject* original, SceneObject* parent) {
    return SpawnAt(original, parent, {}, {});
}

SceneObject* PoolManager::SpawnAt(SceneObject* original, SceneObject* parent, Vector3 localPosition,
                                  Quaternion localRotation) {
    SceneObject* instance = SpawnHidden(original, parent);
    if (!instance) return nullptr;
    instance->SetLocalPosition(localPosition);
    instance->SetLocalRotation(localRotation);
    // Shown last, so that hooks that run on activation find the object in its final place.
    instance->SetActive(true);
    return instance;
}

SceneObject* PoolManager::SpawnHidden(SceneObject* original, SceneObject* parent) {
    if (!original) return nullptr;
    PoolManager& manager = GetInstance();
    SceneObject* instance = manager.TakeIdle(original);
    if (!instance) return nullptr;

    // The parent comes first because the values below are relative to it. They also wipe out what
    // the previous user of the instance left behind.
    instance->SetParent(parent);
    instance->SetLocalPosition({});
    instance->SetLocalRotation({});
    instance->SetLocalScale({1, 1, 1});
    manager.spawned_.Insert(instance, original);
    // Raised on creation, at each hand-out and at each return, so the number differs from one use
    // to the next.
    instance->RaiseUseNumber();
    return instance;
}

SceneObject* PoolManager::SpawnAsset(AssetCategory category, std::string_view name, SceneObject* parent) {
    const auto loaded = AssetManager::LoadAsset<Template>(category, name);
    return loaded ? Spawn(loaded->Root(), parent) : nullptr;
}
SceneObject* PoolManager::SpawnAssetByPath(std::string_view path, SceneObject* parent) {
    const auto loaded = AssetManager::LoadResource<Template>(path);
    return loaded ? Spawn(loaded->Root(), parent) : nullptr;
}

SceneObject* PoolManager::TakeIdle(SceneObject* original) {
    const auto existing = pools_.find(original);
    Pool* pool = existing == pools_.end() ? CreatePool(original, 1) : &existing->second;
    while (pool) { // Skips instances that other code has destroyed.
        if (pool->idle.empty() && !AddToPool(*pool, original)) return nullptr;
        // A copy, since the erase below destroys the element. Taking from the front while returns
        // go to the back reuses the instance that has rested longest.
        const Ref<SceneObject> instance = pool->idle.front();
        pool->idle.erase(pool->idle.begin());
        if (instance) return instance;
    }
    return nullptr;
}

// On a new pool Preload with 5 makes five instances; on an existing one the same call adds one,
// and so does a count of 0. If copying fails, the pool is still returned with what it has, perhaps
// nothing.
PoolManager::Pool* PoolManager::CreatePool(SceneObject* original, int count) {
    if (!original || (count <= 0 && !pools_.contains(original))) return nullptr;
    const auto [place, isNew] = pools_.try_emplace(original);
    if (!isNew) count = 1;
    for (int i = 0; i < count; ++i)
        if (!AddToPool(place->second, original)) break;
    return &place->second;
}

bool PoolManager::AddToPool(Pool& pool, SceneObject* original) {
    // Inactive from the start, so that its hooks run when it is first handed out, in its place.
    SceneObject* instance = Instantiate(original, GetObject(), {.startActive = false});
    if (!instance) {
        Log::Error("{}: can't be copied into its pool", original->Path());
        return false;
    }
    instance->Name = original->Name;
    instance->RaiseUseNumber();
    // Room follows the number made, not the number idle, so that many returns at once need not
    // grow the list. The first instance reserves 2 places, the third 6, the seventh 14.
    if (++pool.made > pool.idle.capacity()) pool.idle.reserve(pool.made * 2);
    pool.idle.push_back(instance);
    return true;
}

void PoolManager::Despawn(SceneObject* instance) {
    if (!instance || HasNoInstance()) return;
    PoolManager& manager = GetInstance();
    if (const auto* original = manager.spawned_.Find(instance)) manager.ReturnToPool(instance, *original);
}

void PoolManager::ReturnToPool(SceneObject* instance, const Ref<SceneObject>& original) {
    const Ref<SceneObject> key = original; // A copy: `original` is part of the entry that is removed.
    // Removed before the hooks of SetActive can run, so a second Despawn from inside them finds
    // nothing. The instance joins the idle ones only at the end, so a spawn from a hook can't
    // receive it half put away.
    spawned_.Remove(instance);
    instance->SetActive(false);
    instance->RaiseUseNumber();
    instance->SetParent(GetObject());
    pools_[key].idle.push_back(instance);
}

// The instance returned stays in the pool and may be handed out by the next spawn. Null if none
// could be made.
SceneObject* PoolManager::Preload(SceneObject* original, int count) {
    Pool* pool = GetInstance().CreatePool(original, count);
    return pool && !pool->idle.empty() ? pool->idle.front().Get() : nullptr;
}

void PoolManager::DespawnAll(SceneObject* original, const SceneObject* spared) {
    if (HasNoInstance()) return;
    auto& spawned = GetInstance().spawned_;
    std::vector<Ref<SceneObject>> instances; // Hooks that run during this may spawn and return others.
    for (const auto& [instance, from] : spawned)
        if ((!original || from.Get() == original) && !(spared && instance && instance->IsBelow(*spared)))
            instances.push_back(instance);
    for (const auto& instance : instances) {
        Despawn(instance);
        // Despawn ignores a null instance, so its entry has to be taken out here.
        spawned.Remove(instance); // Destroyed with its parent.
    }
}

void PoolManager::DestroyPooled(SceneObject* original) {
    if (HasNoInstance()) return;
    for (auto& [key, pool] : GetInstance().pools_)
        if (!original || key.Get() == original) DestroyIdle(pool);
}

void PoolManager::DestroyIdle(Pool& pool) {
    // The pool is emptied, and its count set back to 0, before anything is destroyed; hooks that
    // spawn meanwhile find no instance that is about to go.
    const Pool destroyed = std::exchange(pool, {});
    for (const auto& instance : destroyed.idle) Destroy(instance);
}

// The order matters: instances that are returned first are idle by the time the idle ones are
// destroyed. Spared ones stay out.
void PoolManager::DespawnAndDestroy(SceneObject* original, const SceneObject* spared) {
    DespawnAll(original, spared);
    DestroyPooled(original);
}

// Idle instances hang below this object, so they are kept along with it.
void PoolManager::Init() {
    MakePersistent();
    GetObject()->SetLocalPosition({0, 100, 0}); // Out of every camera's view.
}

void PoolManager::Release() {
    DespawnAndDestroy();
    // Only after the despawning, which finds the instances through these entries.
    spawned_.Clear();
    pools_.clear();
}
