// The scenery of a zone's map, between its ground and its stages: trees, houses, boats, lamps. It is drawn in one go,
// and the place of each piece is computed from the time.
#pragma once
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"

class ZoneScenery : public Renderer {
public:
    bool isNight = false; // Pieces of the day are tinted by night, lights come on.

    void OnCreated() override;
    void Draw(DrawList& list) override;

private:
    struct Piece {
        AssetRef<Sprite> sprite;
        std::vector<Vertex> corners;
        Vector2 place, scale;
        bool byDay = true, byNight = true, isLight = false;
        float spin = 0, sway = 0, bob = 0, wind = 0, pulse = 0, rise = 0, flutter = 0, slide = 0, slideTime = 0;
        float start = 0; // Where the motion starts, from 0 to 1.
    };
    struct Pose {
        Vector2 place, scale;
        float angle = 0, alpha = 1;
    };
    Pose PoseOf(const Piece& piece, float time) const;
    void Add(DrawList& list, const Piece& piece, const Pose& pose);
    void Flush(DrawList& list);

    std::string map;    // The zone's name in the art.
    bool isAir = false; // True for what flies above the stages, false for everything else.
    std::vector<Piece> pieces_;
    Vector2 size_;
    Color tint_;
    const Texture* texture_ = nullptr; // The texture of all corners gathered so far.
    std::vector<Vertex> corners_;
    DESCRIBE(ZoneScenery, Renderer, map, isAir)
};
