// A skeletal figure: bones, slots with pictures, skins and animations.
#pragma once
#include "engine/scene/Component.h"

class FigureData; // the asset: rig, skins, animations
class Material;

class Figure : public Component {
public:
    struct Animation {
        std::string name;
        float duration = 0;
    };
    AssetRef<FigureData> data;
    std::string initialSkin, initialAnimation;
    float timeScale = 1;
    bool loop = true;
    float scaleX = 1; // a negative sign mirrors

    std::span<const Animation> Animations() const;
    std::vector<std::string> Skins() const;

    // Tracks count from 0. An unknown name changes nothing and answers false. The first pose shows at once.
    bool SetAnimation(int track, std::string_view name, bool loops);
    void ClearTrack(int track); // the pose stays
    std::string_view CurrentAnimation(int track = 0) const;
    CallbackList<int> onComplete; // a play that does not loop reports its end once; a new one may be set inside

    bool SetSkin(std::string_view name);
    void SetSlotsToSetup();
    bool SetAttachment(std::string_view slot, std::string_view sprite);
    void SetSlotAlpha(std::string_view slot, float alpha);
    void SetColor(Color color);
    std::optional<Vector2> BonePosition(std::string_view bone) const; // in the object's space
    Bounds PoseBounds() const;

    // ---- Drawing: as a plain renderer, or inside a panel at a widget's depth ----
    void SetSorting(std::string_view layer, int order);
    std::string_view SortingLayer() const;
    int SortingOrder() const;
    void SetMaterial(AssetRef<Material> material); // for the whole figure; none: the normal look
    void SetVisibleOnlyInMasks(bool only);

    void OnCreated() override;
    void OnShown() override;
    void OnHidden() override;

private:
    friend struct FigureAccess;
    std::shared_ptr<struct FigureState> state_;
    DESCRIBE(Figure, Component, data, initialSkin, initialAnimation, timeScale, loop, scaleX)
};
