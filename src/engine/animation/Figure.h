// A skeletal figure: bones, slots with pictures, skins and animations. One unit of it is one unit of its object's
// space; its feet are at the origin, and an animal is about 200 units tall.
#pragma once
#include "engine/render/Renderer.h"

class FigureData;

class Figure : public Renderer {
public:
    AssetRef<FigureData> data;   // Empty: the game's animals.
    std::string skin, animation; // Shown at first.
    bool loop = true;
    float timeScale = 1;
    float scaleX = 1; // A negative one mirrors.
    Color color = Color::White;

    struct Animation {
        std::string name;
        float duration = 0;
    };
    std::vector<Animation> Animations() const; // In the order of the data.
    std::vector<std::string> SkinNames() const;
    std::vector<std::string> SlotNames() const; // Without repetitions.

    // Tracks count from 0; a higher one counts for the bones that it moves. Replaces what the track played, from the
    // start, and the first pose shows at once. An unknown name changes nothing and returns false. A play that does not
    // loop reports its end once, unless it was replaced or cleared; a new one may be set inside.
    bool SetAnimation(int track, std::string_view name, bool loops, Action onComplete = {});
    void ClearTrack(int track); // The pose stays.
    std::string CurrentAnimation(int track = 0) const;

    bool SetSkin(std::string_view name); // False if unknown. Nothing changes then.
    void SetSlotsToSetup();              // Forgets attachments and alphas.
    // Takes a look of the slot, or any sprite of the figures. With an empty or unknown one the slot shows nothing.
    void SetAttachment(std::string_view slot, std::string_view name);
    void SetAlpha(float alpha);

    Vector2 BonePosition(std::string_view bone) const; // In the object's space; zero for an unknown bone.
    Bounds PoseBounds() const;                         // The same.

    // The figure's material is drawn as another one, until that is empty.
    void DrawAs(const AssetRef<Material>& original, AssetRef<Material> replacement);

    void OnCreated() override;
    void OnShown() override;
    void Draw(DrawList& list) override;

    DESCRIBE(Figure, Renderer, data, skin, animation, loop, timeScale, scaleX, color)

private:
    friend struct FigureAccess;
    struct Body;
    Body& GetBody() const;
    const AssetRef<Material>& DrawnMaterial() const;

    mutable std::shared_ptr<Body> body_;
    std::vector<std::pair<AssetRef<Material>, AssetRef<Material>>> drawnAs_;
};
