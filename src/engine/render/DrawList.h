// Everything that one camera draws: collected in any order, sorted, and drawn in few calls.
#pragma once
#include "engine/render/Geometry.h"
#include "engine/render/Look.h"
#include <memory>
#include <span>
#include <vector>

class BatchPainter;
struct DrawBatch;
struct CameraView;

// The place of an object in the drawing order of its camera: compared from top to bottom.
struct DrawOrder {
    int layer = 0; // Index of the sorting layer.
    int order = 0; // Within the sorting layer.
    int queue = 3000;
    float z = 0; // Greater is farther away and drawn first.
    int creation = 0;
};

// A rectangle beyond which nothing shows, and outside of which a picture fades in over `softness`.
struct Clip {
    Matrix toWorld;
    Rect region;
    Vector2 softness;            // Lies inside the region.
    const Clip* outer = nullptr; // The clip of a panel further up; only one such level counts.
};

enum class MaskMode { None, Inside, Outside }; // How a thing is drawn relative to the camera's masks.
DESCRIBE_ENUM(MaskMode, None, Inside, Outside)

struct DrawState {
    const Texture* texture = nullptr; // Null for a plain colour.
    const Look* look = nullptr;       // Null if drawn as painted.
    const Clip* clip = nullptr;
    MaskMode mask = MaskMode::None;

    bool operator==(const DrawState&) const = default;
};

class DrawList {
public:
    DrawList();
    ~DrawList();

    // A point of the world is seen at `fromEye` × (point - eye): -1 to 1, upwards.
    void Begin(Vector3 eye, const Matrix& fromEye);

    // Whether any of a box may be seen: a quick answer before its corners are made.
    bool CanSee(const Matrix& toWorld, Rect box) const;

    // Textures, looks and clips must live until End. What is out of view is left out. `alpha` fades what was filled
    // before.
    void AddQuads(const DrawOrder& order, const DrawState& state, const Matrix& toWorld,
                  std::span<const Vertex> corners, float alpha = 1);
    // Shapes whose alpha shows, or hides, what asks for it by its MaskMode. Solid ones are opaque and upright
    // rectangles.
    void AddMask(const Texture* texture, const Matrix& toWorld, std::span<const Vertex> corners, bool isSolid = false);

    void End(); // Draws all.

private:
    struct Item;

    Item* Take(const DrawState& state, const Matrix& toWorld, std::span<const Vertex> vertices);
    void AddQuadIndices(Item& item, size_t corners);
    void LeaveOutMasks();
    void Append(const Item& item, DrawBatch& batch, int slot);
    std::vector<DrawBatch> MakeBatches(const std::vector<Item*>& items);

    std::unique_ptr<CameraView> view_;
    std::vector<Vertex> vertices_;
    std::vector<uint32_t> indices_, drawn_; // The order of adding, and that of drawing.
    std::vector<Item> items_, masks_;
    std::unique_ptr<BatchPainter> painter_;
};
