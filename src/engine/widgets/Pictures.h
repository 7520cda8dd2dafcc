// Widgets that show a sprite of an atlas, or a whole texture.
#pragma once
#include "engine/render/Sprite.h"
#include "engine/widgets/Widget.h"

class Atlas;
class Texture;

class SpriteWidget : public Widget {
public:
    // Setting one keeps the other, so that a screen is re-skinned by swapping atlases. Unknown or empty: draws nothing.
    AssetRef<Atlas> GetAtlas() const { return atlas_; }
    void SetAtlas(AssetRef<Atlas> atlas);
    const std::string& SpriteName() const { return sprite_; }
    void SetSpriteName(std::string_view name); // "Atlas/Sprite" sets both
    void TakeSpriteSize();                     // its size in units, without the pad

    void SetFill(SpriteFill fill);
    void SetFillDirection(FillDirection direction, bool inverted = false);
    float FillAmount() const { return fillAmount_; }
    void SetFillAmount(float amount); // 0 to 1
    void SetFlip(bool horizontally, bool vertically);

    // The disabled look: grey, one shared material whose value follows the final alpha.
    bool UsesDisabledLook() const { return usesDisabledLook_; }
    SpriteWidget* SetDisabledLook(bool on);
    Material* GetMaterial() const override;
    void SetMaterial(AssetRef<Material> material);
    void Fill(WidgetGeometry& geometry) override;

private:
    AssetRef<Atlas> atlas_;
    std::string sprite_;
    SpriteFill fill_ = SpriteFill::Sliced;
    FillDirection fillDirection_ = FillDirection::Horizontal;
    bool fillInverted_ = false, flipX_ = false, flipY_ = false, usesDisabledLook_ = false;
    float fillAmount_ = 1;
    AssetRef<Material> material_;

    DESCRIBE(SpriteWidget, Widget, atlas_, sprite_, fill_, fillDirection_, fillInverted_, flipX_, flipY_,
             usesDisabledLook_, fillAmount_, material_)
};

class TextureWidget : public Widget {
public:
    AssetRef<Texture> GetTexture() const { return texture_; }
    void SetTexture(AssetRef<Texture> texture);
    void SetFlip(bool horizontally, bool vertically);
    void SetUv(Rect uv);
    Material* GetMaterial() const override;
    void SetMaterial(AssetRef<Material> material);
    void Fill(WidgetGeometry& geometry) override;

private:
    AssetRef<Texture> texture_;
    AssetRef<Material> material_;
    bool flipX_ = false, flipY_ = false;
    Rect uv_{0, 0, 1, 1};

    DESCRIBE(TextureWidget, Widget, texture_, material_, flipX_, flipY_, uv_)
};
