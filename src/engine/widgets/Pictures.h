// Widgets that show a sprite of an atlas, or a whole texture.
#pragma once
#include "engine/render/Sprite.h"
#include "engine/widgets/Widget.h"

class Atlas;
class Texture;

class SpriteWidget : public Widget {
public:
    // Setting one keeps the other, so that a screen is re-skinned by swapping atlases. Unknown or empty: draws nothing.
    AssetRef<Atlas> GetAtlas() const;
    void SetAtlas(AssetRef<Atlas> atlas);
    std::string SpriteName() const;            // Within the atlas.
    void SetSpriteName(std::string_view name); // "Atlas/Sprite" sets both.
    AssetRef<Sprite> GetSprite() const;

    SpriteFill FillType() const { return fill_; }
    float FillAmount() const { return fillAmount_; }
    void SetFillAmount(float amount) { Set(fillAmount_, Maths::Clamp01(amount)); }
    void SetFlip(bool horizontally, bool vertically) { Set(flipX_, horizontally), Set(flipY_, vertically); }

    // The disabled look: matt and grey, whatever the material.
    bool UsesDisabledLook() const { return usesDisabledLook_; }
    SpriteWidget* SetDisabledLook(bool on);
    Material* GetMaterial() const override;
    void Fill(Geometry& geometry, Color color) override;

private:
    template <class T> void Set(T& field, T value) {
        if (field == value) return;
        field = value;
        MarkChanged();
    }
    AssetRef<Atlas> atlas_;
    std::string sprite_; // May begin with its atlas, as in templates.
    SpriteFill fill_ = SpriteFill::Sliced;
    FillDirection fillDirection_ = FillDirection::Horizontal;
    bool fillInverted_ = false, flipX_ = false, flipY_ = false, usesDisabledLook_ = false;
    float fillAmount_ = 1;
    AssetRef<Material> material_;
    AssetRef<Sprite> drawn_; // Stays loaded as long as its panel draws it.

    DESCRIBE(SpriteWidget, Widget, atlas_, sprite_, fill_, fillDirection_, fillInverted_, flipX_, flipY_,
             usesDisabledLook_, fillAmount_, material_)
};

class TextureWidget : public Widget {
public:
    void SetTexture(AssetRef<Texture> texture);
    void OnShown() override;
    Material* GetMaterial() const override;
    void Fill(Geometry& geometry, Color color) override;

private:
    AssetRef<Texture> texture_;
    AssetRef<Material> material_;
    bool flipX_ = false, flipY_ = false;
    Rect uv_{0, 0, 1, 1};

    DESCRIBE(TextureWidget, Widget, texture_, material_, flipX_, flipY_, uv_)
};
