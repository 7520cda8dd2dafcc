// Plays the effects of board, HUD and popups: by the names of the effect table, with objects from the pool.
//
//     FxManager::PlayFx("Chip_Land", {.parent = panel, .target = chip});
//     glow = FxManager::PlayFx(FxNameDefine::Ingame_Block_Select, {.parent = slot});   // FxRef glow;
//     FxManager::StopFx(glow);                                                         // a loop lasts until then
#pragma once
#include "engine/render/SortingLayer.h"
#include "engine/render/Sprite.h"
#include "util/MonoSingleton.h"

class Renderer;
enum class FxResizeType : int;

struct FxPlace {
    SceneObject* parent = nullptr;                // The effect moves along with it.
    SceneObject* target = nullptr;                // Null if the effect begins at `position`.
    Vector3 position{};                           // In the parent's space.
    float angle = 0;                              // Degrees, in the world.
    Action onFinish = {};                         // Called once, when it ends or is stopped.
    SortingLayer layer = SortingLayer::KeepOrder; // KeepOrder: that of its template.
    int order = 0;                                // Added to the template's own.
    float lifetime = 0;                           // Seconds; 0: as long as its own clips and particles.
    std::vector<AssetRef<Sprite>> sprites = {};   // Pictures for effects that show what they are given.
};

// One play of an effect, on its pooled object. Keep it as FxRef: that holds nothing as soon as the effect
// is over, and never the next one that the object plays.
class FxInstance : public Component {
public:
    void SetSorting(SortingLayer layer, int order);
    void SetLooping(bool isLooping); // Off: its remaining time is counted from now.
    void UseAnimationLifetime();     // From now on it lasts as long as its clip, if it has one.
    float Lifetime() const { return lifetime_; }
    bool IsLooping() const { return isLooping_; }

    void SetLocalPosition(Vector3 position) { GetObject()->SetLocalPosition(position); }
    void SetScale(Vector3 scale) { GetObject()->SetLocalScale(scale); }
    void SetRotation(float angle) { GetObject()->SetRotation(Quaternion::FromAxis({0, 0, 1}, angle)); }

private:
    friend class FxManager;
    struct Own { // Values of a renderer's template, before any play changed them.
        Ref<Renderer> renderer;
        SortingLayer layer, backLayer;
        int order, backOrder;
        float startSize;
    };
    void TakeParts();
    void StartTimer();
    void Prepare(const FxPlace& place);
    void FitScreen();

    std::vector<Own> parts_;
    // The longest of its particles and clips. Pictures without either stay until they are stopped.
    float ownLifetime_ = 0;
    bool loopsItself_ = false;
    FxResizeType resizeType_{};
    bool resizesAllBelow_ = false;
    Action onFinish_;
    float lifetime_ = 0; // 0: until it is stopped.
    double end_ = 0;     // The time when this play ends.
    bool isLooping_ = false;
    DESCRIBE(FxInstance, Component)
};

using FxRef = UseRef<FxInstance>;

class FxManager : public MonoSingleton<FxManager> {
public:
    // Null if there is no such effect. "NAME#ff8a30" gives one a tint.
    static FxInstance* PlayFx(std::string_view name, const FxPlace& place);
    // The same, on its way through the parent's space: in an arc, or straight. It ends on arrival.
    static FxInstance* PlayBezierFx(std::string_view name, Vector3 to, float duration, FxPlace place);
    static FxInstance* PlayTweenTrailFx(std::string_view name, Vector3 to, float duration, FxPlace place);

    static void StopFx(FxRef fx); // May hold nothing.
    static void StopAllFx();      // Without their callbacks.
    static void FitAll();         // Call it when something with an FxGrowth has grown.

    void Init() override { MakePersistent(); }
    static constexpr int HookOrder = 1; // Runs after the stage's frame, whichever was created first.
    void OnLateFrame() override;        // Ends those whose time is over.
    void OnMainSceneLeft(SceneType) override { StopAllFx(); }

private:
    std::vector<FxRef> playing_;
    int screenHeight_ = 0; // In units of the layout.
    DESCRIBE(FxManager, MonoSingleton<FxManager>)
};
