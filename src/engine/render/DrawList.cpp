/*
 * Collects quads for one camera and turns them into few draw calls. Between Begin and End, adding
 * maps corners to the screen at once, drops what is out of view, and stores the rest in shared
 * vertex and index arrays. End sorts pointers to the items, copies their indices into drawing
 * order, merges neighbours into batches and hands these to the painter. Vertices stay where they
 * were added, so indices remain valid throughout.
 */
#include "engine/render/DrawList.h"
#include "engine/render/BatchPainter.h"
#include "engine/render/Graphics.h"
#include "engine/render/OutlineFace.h"
#include "engine/render/Texture.h"
#include <bit>

namespace {
// Several textures in one call cost a look into each for every pixel, so larger areas (1 being the screen) are drawn
// alone.
constexpr float SmallArea = 0.05f;

// All four channels at once, since colours are multiplied by alpha. `part` counts to 256.
void Fade(uint32_t& color, uint32_t part) {
    // Two channels share one multiplication with a free byte above each: 255 * 256 still fits into
    // 16 bits, so nothing carries over. A part of 256 leaves the colour as it is, and 128 turns
    // 255 into 127.
    constexpr uint32_t everySecond = 0x00ff00ff;
    color = ((color & everySecond) * part >> 8 & everySecond) | ((color >> 8 & everySecond) * part & ~everySecond);
}

struct Key {
    uint64_t high, low;

    // Greater floats give smaller numbers.
    static uint32_t Descending(float value) {
        // Otherwise 0 and -0 would get different keys, and creation would not decide between them.
        const uint32_t bits = std::bit_cast<uint32_t>(value + 0.0f); // -0 becomes 0.
        // Bits of positive floats grow with the value and are flipped; those of negative ones
        // already grow as the value falls. So 2 gives 0x3fffffff, 1 gives 0x407fffff and -1 gives
        // 0xbf800000.
        return bits >> 31 ? bits : ~bits & 0x7fffffff;
    }
    static uint32_t Ascending(int value) { return uint32_t(value) ^ 0x80000000; }

    // From the top: 8 bits of layer, 32 of order and 24 of queue, then z and creation. A layer
    // above 255 would lose its upper bits.
    explicit Key(const DrawOrder& order)
        : high(uint64_t(order.layer) << 56 | uint64_t(Ascending(order.order)) << 24 |
               uint64_t(Maths::Clamp(order.queue, 0, 0xffffff))),
          low(uint64_t(Descending(order.z)) << 32 | Ascending(order.creation)) {}
    // Compares the members as declared, so `high` has to stay first.
    auto operator<=>(const Key&) const = default;
};

}

uint32_t Vertex::Premultiplied(Color color) {
    return Color{color.r * color.a, color.g * color.a, color.b * color.a, color.a}.ToBytes();
}

uint32_t Vertex::Glowing(Color color) {
    return Color{color.r * color.a, color.g * color.a, color.b * color.a, 0}.ToBytes();
}

Rect Geometry::Box() const {
    ScreenBox box;
    for (const Piece& piece : pieces)
        for (const Vertex& corner : piece.corners) box.Include(corner.position);
    // Without any corners the size is negative, as the box starts out inverted.
    return {box.low.x, box.low.y, box.high.x - box.low.x, box.high.y - box.low.y};
}

struct DrawList::Item {
    Key key;
    DrawState state;
    uint32_t firstVertex, vertexCount, firstIndex, indexCount = 0;
    ScreenBox box;
    bool isSolidMask = false;
};

DrawList::DrawList() : view_(std::make_unique<CameraView>()) {}
// Defined here because the header only declares the types that the pointers own.
DrawList::~DrawList() = default;

void DrawList::Begin(Vector3 eye, const Matrix& fromEye) {
    view_->eye = eye, view_->fromEye = fromEye;
    vertices_.clear(), indices_.clear(), items_.clear(), masks_.clear();
}

bool DrawList::CanSee(const Matrix& toWorld, Rect box) const {
    const FlatMap map = view_->MapFrom(toWorld);
    const Vector2 center = map(box.Center()), half = box.Size() / 2;
    // Half the extent of the upright box around the turned one. It may reach into view where the
    // shape itself doesn't, but a visible box is not refused.
    const Vector2 reach{std::abs(map.xx * half.x) + std::abs(map.xy * half.y),
                        std::abs(map.yx * half.x) + std::abs(map.yy * half.y)};
    return std::abs(center.x) < 1 + reach.x && std::abs(center.y) < 1 + reach.y;
}

DrawList::Item* DrawList::Take(const DrawState& state, const Matrix& toWorld, std::span<const Vertex> vertices) {
    const size_t first = vertices_.size();
    const FlatMap map = view_->MapFrom(toWorld);
    ScreenBox box;
    vertices_.resize(first + vertices.size());
    Vertex* to = vertices_.data() + first;
    for (const Vertex& vertex : vertices) {
        *to = vertex;
        to->position = map(vertex.position);
        box.Include((to++)->position);
    }
    // Also true without vertices. The corners are taken back, so a rejected shape leaves nothing
    // behind.
    if (!box.IsInView()) {
        vertices_.resize(first);
        return nullptr;
    }
    items_.push_back({Key({}), state, uint32_t(first), uint32_t(vertices.size()), uint32_t(indices_.size()), 0, box});
    // MakeBatches looks into each texture, so none may be null from here on.
    if (!state.texture) items_.back().state.texture = &Texture::White();
    // Points into items_, and is valid only until the next item is added.
    return &items_.back();
}

void DrawList::AddQuadIndices(Item& item, size_t corners) {
    // Four corners from vertex 8 on give 8, 9, 10 and 8, 10, 11. An incomplete group at the end
    // gets no triangles.
    for (uint32_t corner = item.firstVertex; corner + 4 <= item.firstVertex + corners; corner += 4)
        indices_.insert(indices_.end(), {corner, corner + 1, corner + 2, corner, corner + 2, corner + 3});
    item.indexCount = uint32_t(indices_.size()) - item.firstIndex;
}

void DrawList::AddQuads(const DrawOrder& order, const DrawState& state, const Matrix& toWorld,
                        std::span<const Vertex> corners, float alpha) {
    Item* item = Take(state, toWorld, corners);
    if (!item) return;
    item->key = Key(order);
    AddQuadIndices(*item, corners.size());
    if (alpha >= 1) return;
    const uint32_t part = uint32_t(Maths::Clamp01(alpha) * 256);
    for (uint32_t i = 0; i < item->vertexCount; ++i) Fade(vertices_[item->firstVertex + i].color, part);
}

void DrawList::AddMask(const Texture* texture, const Matrix& toWorld, std::span<const Vertex> corners, bool isSolid) {
    Item* item = Take({.texture = texture}, toWorld, corners);
    if (!item) return;
    AddQuadIndices(*item, corners.size());
    item->isSolidMask = isSolid;
    // Only the item moves; its vertices and indices stay in the shared arrays.
    masks_.push_back(*item);
    items_.pop_back();
}

// For what lies within a solid one as a whole, like fruit at rest in its cell.
void DrawList::LeaveOutMasks() {
    for (Item& item : items_) {
        // The box equals the shape only for solid masks. One mask must contain the item alone: two
        // that cover it together don't count.
        const auto showsAll = [&](const Item& mask) { return mask.isSolidMask && mask.box.Contains(item.box); };
        if (item.state.mask == MaskMode::Inside && std::ranges::any_of(masks_, showsAll))
            item.state.mask = MaskMode::None;
    }
}

void DrawList::Append(const Item& item, DrawBatch& batch, int slot) {
    if (slot)
        for (uint32_t i = 0; i < item.vertexCount; ++i) vertices_[item.firstVertex + i].slot = uint8_t(slot);
    drawn_.insert(drawn_.end(), indices_.begin() + item.firstIndex,
                  indices_.begin() + item.firstIndex + item.indexCount);
    batch.indexCount += item.indexCount;
    batch.box.Include(item.box);
}

std::vector<DrawBatch> DrawList::MakeBatches(const std::vector<Item*>& items) {
    std::vector<DrawBatch> batches;
    for (size_t i = 0; i < items.size();) {
        const DrawState& state = items[i]->state;
        float area = 0;
        size_t end = i;
        // Equal neighbours are measured together: ten items of 0.006 make 0.06, which is large
        // although each is small.
        for (; end < items.size() && items[end]->state == state; ++end) area += items[end]->box.Area();

        const bool isLarge = area > SmallArea;
        if (batches.empty() || !batches.back().CanTake(state, isLarge)) {
            batches.push_back({.state = state, .isLarge = isLarge, .firstIndex = uint32_t(drawn_.size())});
        }
        DrawBatch& batch = batches.back();
        const int slot = batch.SlotOf(state.texture);
        // The texture is new to the batch. There is room, since CanTake has checked it or the
        // batch is empty.
        if (slot == batch.textureCount) batch.textures[size_t(batch.textureCount++)] = state.texture;
        batch.isLarge |= isLarge;
        batch.hasText |= state.texture->HoldsDistances();
        for (; i < end; ++i) Append(*items[i], batch, slot);
    }
    return batches;
}

void DrawList::End() {
    if (!Graphics::IsStarted() || items_.empty()) return;
    // Made only once drawing has started, and again when the context it belongs to was closed.
    if (!painter_ || !painter_->IsUsable()) painter_ = std::make_unique<BatchPainter>();

    const auto pointersTo = [](std::vector<Item>& items) {
        std::vector<Item*> pointers(items.size());
        std::ranges::transform(items, pointers.begin(), [](Item& item) { return &item; });
        return pointers;
    };
    std::vector<Item*> sorted = pointersTo(items_);
    // Stable, so shapes added with equal order keep the sequence of their calls.
    std::ranges::stable_sort(sorted, [](const Item* a, const Item* b) { return a->key < b->key; });

    drawn_.clear();
    // Has to precede the batching, which keeps different mask modes apart, and may spare drawing
    // the masks at all.
    LeaveOutMasks();
    const std::vector<DrawBatch> masks = MakeBatches(pointersTo(masks_));
    const std::vector<DrawBatch> batches = MakeBatches(sorted);
    // Of few different lengths: a driver asked for as much as in the last frame uses its memory again.
    const auto roundUp = [](auto& list) { list.resize((list.size() + 8191) / 8192 * 8192); };
    // 10000 entries become 16384. The batches already have their ranges, so the filling is not
    // drawn.
    roundUp(vertices_), roundUp(drawn_);
    OutlineFace::FinishLetters();
    painter_->Load(vertices_, drawn_);
    const auto isMasked = [](const DrawBatch& batch) { return batch.state.mask != MaskMode::None; };
    if (std::ranges::any_of(batches, isMasked)) painter_->DrawMasks(masks);
    painter_->Draw(*view_, batches);
}
