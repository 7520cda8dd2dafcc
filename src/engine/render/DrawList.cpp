#include "engine/render/DrawList.h"
#include "engine/render/Gl.h"
#include "engine/render/Graphics.h"
#include "engine/render/Shaders.h"
#include "engine/render/Texture.h"
#include <bit>
#include <climits>

namespace {
constexpr int mostTextures = 4;
constexpr int maskUnit = mostTextures;
// Several textures in one call cost a look into each for every pixel, so larger areas (1 being the screen) are drawn
// alone.
constexpr float smallArea = 0.05f;

struct Box {
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};

    void Include(Vector2 p) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    void Include(const Box& box) { Include(box.low), Include(box.high); }
    bool IsInView() const { return low.x < 1 && low.y < 1 && high.x > -1 && high.y > -1; }
    float Area() const { // within the screen, of which it is a part
        const float width = std::min(high.x, 1.0f) - std::max(low.x, -1.0f);
        const float height = std::min(high.y, 1.0f) - std::max(low.y, -1.0f);
        return width * height / 4;
    }
};

// The flat part of a matrix: what a picture needs.
struct Flat {
    float xx, xy, yx, yy, x, y;

    Flat(Vector3 eye, const Matrix& fromEye, const Matrix& toWorld) {
        // The eye is taken off first: far from the origin, single precision has no digits left for a difference later
        // on.
        const Vector3 origin = fromEye.Point(toWorld.Column(3) - eye);
        const Vector3 right = fromEye.Direction(toWorld.Column(0)), up = fromEye.Direction(toWorld.Column(1));
        xx = right.x, xy = up.x, yx = right.y, yy = up.y, x = origin.x, y = origin.y;
    }
    Vector2 operator()(Vector2 p) const { return {xx * p.x + xy * p.y + x, yx * p.x + yy * p.y + y}; }
};

struct Key {
    uint64_t high, low;

    // Greater floats give smaller numbers.
    static uint32_t Descending(float value) {
        const uint32_t bits = std::bit_cast<uint32_t>(value + 0.0f); // -0 becomes 0
        return bits >> 31 ? bits : ~bits & 0x7fffffff;
    }
    static uint32_t Ascending(int value) { return uint32_t(value) ^ 0x80000000; }

    explicit Key(const DrawOrder& order)
        : high(uint64_t(order.layer) << 56 | uint64_t(Ascending(order.order)) << 24 |
               uint64_t(Maths::Clamp(order.queue, 0, 0xffffff))),
          low(uint64_t(Descending(order.z)) << 32 | Ascending(order.creation)) {}
    auto operator<=>(const Key&) const = default;
};

bool IsOutlined(const Look* look) {
    return look && look->outlineWidth > 0;
}

// The map from the screen into a clip region, which reaches from -1 to 1, and how steeply pictures fade at its sides.
struct ClipShape {
    float matrix[9] = {0, 0, 0, 0, 0, 0, 0, 0, 1};
    Vector2 slope{1, 1};

    ClipShape() = default;
    ClipShape(const Clip& clip, const Flat& map) {
        const Vector2 half = clip.region.Size() / 2;
        const float area = map.xx * map.yy - map.xy * map.yx;
        if (half.x <= 0 || half.y <= 0 || area == 0) {
            slope = {0, 0}; // nothing shows
            return;
        }
        const Vector2 center = map(clip.region.Center());
        const float right[2] = {map.yy / area / half.x, -map.xy / area / half.x};
        const float up[2] = {-map.yx / area / half.y, map.xx / area / half.y};
        const float columns[9] = {right[0],
                                  up[0],
                                  0,
                                  right[1],
                                  up[1],
                                  0,
                                  -right[0] * center.x - right[1] * center.y,
                                  -up[0] * center.x - up[1] * center.y,
                                  1};
        std::copy_n(columns, 9, matrix);
        constexpr float hard = 0.01f; // layout units
        slope = {half.x / std::max(clip.softness.x, hard), half.y / std::max(clip.softness.y, hard)};
    }
};
}

uint32_t Vertex::Premultiplied(Color color) {
    return Color{color.r * color.a, color.g * color.a, color.b * color.a, color.a}.ToBytes();
}

uint32_t Vertex::Glowing(Color color) {
    return Color{color.r * color.a, color.g * color.a, color.b * color.a, 0}.ToBytes();
}

struct DrawList::Item {
    Key key;
    DrawState state;
    uint32_t firstVertex, vertexCount, firstIndex, indexCount = 0;
    Box box;
};

struct DrawList::Batch {
    DrawState state; // its texture is the first of all
    std::array<const Texture*, mostTextures> textures{};
    int textureCount = 0;
    bool hasText = false, isLarge = false;
    uint32_t firstIndex, indexCount = 0;
    Box box;

    int SlotOf(const Texture* texture) const {
        return int(std::find(textures.begin(), textures.begin() + textureCount, texture) - textures.begin());
    }
    bool LooksLike(const DrawState& other) const {
        return state.look == other.look && state.clip == other.clip && state.mask == other.mask;
    }
    bool CanTake(const DrawState& other, bool largeArea) const {
        if (!LooksLike(other)) return false;
        if (textureCount == 1 && textures[0] == other.texture) return true;
        if (isLarge || largeArea) return false;
        return SlotOf(other.texture) < textureCount || textureCount < mostTextures;
    }
    bool IsRich() const { return state.look || state.clip || state.mask != MaskMode::None; }
};

struct DrawList::Gpu {
    const int context = Gl::context;
    GLuint vertexArray = 0, buffers[2] = {};
    std::map<int, Gl::Program> programs;
    Gl::Program outline{Gl::EverywhereShader, Shaders::Outline};
    Gl::Target masks, group;

    Gpu() {
        glGenVertexArrays(1, &vertexArray);
        glGenBuffers(2, buffers);
        glBindVertexArray(vertexArray);
        glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
        const auto attribute = [](GLuint index, GLint size, GLenum type, size_t offset) {
            glEnableVertexAttribArray(index);
            glVertexAttribPointer(index, size, type, GL_TRUE, sizeof(Vertex), reinterpret_cast<const void*>(offset));
        };
        attribute(0, 2, GL_FLOAT, offsetof(Vertex, position));
        attribute(1, 2, GL_FLOAT, offsetof(Vertex, uv));
        attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
        attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, slot));
    }
    ~Gpu() {
        if (context != Gl::context) return;
        glDeleteVertexArrays(1, &vertexArray);
        glDeleteBuffers(2, buffers);
    }

    const Gl::Program& ProgramFor(const Batch& batch) {
        const int key = batch.textureCount | (batch.hasText ? 8 : 0) | (batch.IsRich() ? 16 : 0);
        const auto found = programs.find(key);
        if (found != programs.end()) return found->second;
        const std::string switches =
            fmt::format("#define TEXTURES {}\n#define DISTANCE_PAGE {}.0\n#define DISTANCE_RANGE {}.0\n{}{}",
                        batch.textureCount, Shaders::DistancePage, Shaders::DistanceRange,
                        batch.hasText ? "#define TEXT\n" : "", batch.IsRich() ? "#define RICH\n" : "");
        const Gl::Program& program =
            programs.try_emplace(key, Shaders::Vertex, Shaders::Fragment, switches).first->second;
        program.Use();
        for (int i = 0; i < mostTextures; ++i)
            glUniform1i(program.At(std::array{"texture0", "texture1", "texture2", "texture3"}[size_t(i)]), i);
        glUniform1i(program.At("mask"), maskUnit);
        return program;
    }
};

DrawList::DrawList() = default;
DrawList::~DrawList() = default;

void DrawList::Begin(Vector3 eye, const Matrix& fromEye) {
    eye_ = eye, fromEye_ = fromEye;
    vertices_.clear(), indices_.clear(), items_.clear(), masks_.clear();
}

bool DrawList::CanSee(const Matrix& toWorld, Rect box) const {
    const Flat map(eye_, fromEye_, toWorld);
    const Vector2 center = map(box.Center()), half = box.Size() / 2;
    const Vector2 reach{std::abs(map.xx * half.x) + std::abs(map.xy * half.y),
                        std::abs(map.yx * half.x) + std::abs(map.yy * half.y)};
    return std::abs(center.x) < 1 + reach.x && std::abs(center.y) < 1 + reach.y;
}

DrawList::Item* DrawList::Take(const DrawState& state, const Matrix& toWorld, std::span<const Vertex> vertices) {
    const size_t first = vertices_.size();
    const Flat map(eye_, fromEye_, toWorld);
    Box box;
    vertices_.resize(first + vertices.size());
    Vertex* to = vertices_.data() + first;
    for (const Vertex& vertex : vertices) {
        *to = vertex;
        to->position = map(vertex.position);
        box.Include((to++)->position);
    }
    if (!box.IsInView()) {
        vertices_.resize(first);
        return nullptr;
    }
    items_.push_back({Key({}), state, uint32_t(first), uint32_t(vertices.size()), uint32_t(indices_.size()), 0, box});
    if (!state.texture) items_.back().state.texture = &Texture::White();
    return &items_.back();
}

void DrawList::AddQuadIndices(Item& item, size_t corners) {
    for (uint32_t corner = item.firstVertex; corner + 4 <= item.firstVertex + corners; corner += 4)
        indices_.insert(indices_.end(), {corner, corner + 1, corner + 2, corner, corner + 2, corner + 3});
    item.indexCount = uint32_t(indices_.size()) - item.firstIndex;
}

void DrawList::AddQuads(const DrawOrder& order, const DrawState& state, const Matrix& toWorld,
                        std::span<const Vertex> corners) {
    Item* item = Take(state, toWorld, corners);
    if (!item) return;
    item->key = Key(order);
    AddQuadIndices(*item, corners.size());
}

void DrawList::AddMesh(const DrawOrder& order, const DrawState& state, const Matrix& toWorld,
                       std::span<const Vertex> vertices, std::span<const uint16_t> triangles) {
    Item* item = Take(state, toWorld, vertices);
    if (!item) return;
    item->key = Key(order);
    for (const uint16_t corner : triangles) indices_.push_back(item->firstVertex + corner);
    item->indexCount = uint32_t(triangles.size());
}

void DrawList::AddMask(const Texture* texture, const Matrix& toWorld, std::span<const Vertex> corners) {
    Item* item = Take({.texture = texture}, toWorld, corners);
    if (!item) return;
    AddQuadIndices(*item, corners.size());
    masks_.push_back(*item);
    items_.pop_back();
}

void DrawList::Append(const Item& item, Batch& batch, int slot) {
    if (slot)
        for (uint32_t i = 0; i < item.vertexCount; ++i) vertices_[item.firstVertex + i].slot = uint8_t(slot);
    drawn_.insert(drawn_.end(), indices_.begin() + item.firstIndex,
                  indices_.begin() + item.firstIndex + item.indexCount);
    batch.indexCount += item.indexCount;
    batch.box.Include(item.box);
}

std::vector<DrawList::Batch> DrawList::MakeBatches(const std::vector<Item*>& items) {
    std::vector<Batch> batches;
    for (size_t i = 0; i < items.size();) {
        const DrawState& state = items[i]->state;
        float area = 0;
        size_t end = i;
        for (; end < items.size() && items[end]->state == state; ++end) area += items[end]->box.Area();

        const bool isLarge = area > smallArea;
        if (batches.empty() || !batches.back().CanTake(state, isLarge)) {
            batches.push_back({.state = state, .isLarge = isLarge, .firstIndex = uint32_t(drawn_.size())});
        }
        Batch& batch = batches.back();
        const int slot = batch.SlotOf(state.texture);
        if (slot == batch.textureCount) batch.textures[size_t(batch.textureCount++)] = state.texture;
        batch.isLarge |= isLarge;
        batch.hasText |= state.texture->HoldsDistances();
        for (; i < end; ++i) Append(*items[i], batch, slot);
    }
    return batches;
}

void DrawList::End() {
    if (!Graphics::IsStarted() || items_.empty()) return;
    if (!gpu_ || gpu_->context != Gl::context) gpu_ = std::make_unique<Gpu>();

    const auto pointersTo = [](std::vector<Item>& items) {
        std::vector<Item*> pointers(items.size());
        std::transform(items.begin(), items.end(), pointers.begin(), [](Item& item) { return &item; });
        return pointers;
    };
    std::vector<Item*> sorted = pointersTo(items_);
    std::stable_sort(sorted.begin(), sorted.end(), [](const Item* a, const Item* b) { return a->key < b->key; });

    drawn_.clear();
    const std::vector<Batch> masks = MakeBatches(pointersTo(masks_));
    const std::vector<Batch> batches = MakeBatches(sorted);

    glBindVertexArray(gpu_->vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, gpu_->buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices_.size() * sizeof(Vertex)), vertices_.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(drawn_.size() * sizeof(uint32_t)), drawn_.data(), GL_STREAM_DRAW);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); // colours are multiplied by alpha; without alpha they add light

    const bool isMasked =
        std::any_of(items_.begin(), items_.end(), [](const Item& item) { return item.state.mask != MaskMode::None; });
    if (isMasked) DrawMasks(masks);
    DrawBatches(batches);
}

void DrawList::DrawMasks(std::span<const Batch> masks) {
    gpu_->masks.Resize(Graphics::Width(), Graphics::Height());
    gpu_->masks.DrawInto();
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    for (const Batch& mask : masks) Draw(mask);
    Gl::DrawIntoFrame();
    gpu_->masks.Bind(maskUnit);
}

void DrawList::DrawBatches(std::span<const Batch> batches) {
    for (size_t i = 0; i < batches.size(); ++i) {
        if (!IsOutlined(batches[i].state.look)) {
            Draw(batches[i]);
            continue;
        }
        size_t end = i + 1;
        while (end < batches.size() && batches[end].state.look == batches[i].state.look) ++end;
        DrawOutlined(batches.subspan(i, end - i));
        i = end - 1;
    }
}

void DrawList::Draw(const Batch& batch) {
    const Gl::Program& program = gpu_->ProgramFor(batch);
    program.Use();
    for (int i = 0; i < batch.textureCount; ++i) batch.textures[size_t(i)]->Bind(i);
    if (batch.IsRich()) SetRichUniforms(program, batch.state);
    ++Gl::drawCalls;
    glDrawElements(GL_TRIANGLES, GLsizei(batch.indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(size_t(batch.firstIndex) * sizeof(uint32_t)));
}

void DrawList::SetRichUniforms(const Gl::Program& program, const DrawState& state) const {
    const auto set = [&](const char* name, Color color) {
        glUniform4f(program.At(name), color.r, color.g, color.b, color.a);
    };
    static const Look asPainted;
    const Look& look = state.look ? *state.look : asPainted;
    glUniform1f(program.At("grey"), look.grey);
    glUniform1f(program.At("glow"), look.glow);
    set("cover", look.cover);
    set("tint", {look.tint.r * look.tint.a, look.tint.g * look.tint.a, look.tint.b * look.tint.a, look.tint.a});
    glUniform1i(program.At("maskMode"), int(state.mask));

    ClipShape shapes[2];
    const Clip* clip = state.clip;
    for (ClipShape& shape : shapes) {
        if (!clip) break;
        shape = ClipShape(*clip, Flat(eye_, fromEye_, clip->toWorld));
        clip = clip->outer;
    }
    float matrices[18];
    std::copy_n(shapes[1].matrix, 9, std::copy_n(shapes[0].matrix, 9, matrices));
    glUniformMatrix3fv(program.At("clips"), 2, GL_FALSE, matrices);
    glUniform4f(program.At("clipSlopes"), shapes[0].slope.x, shapes[0].slope.y, shapes[1].slope.x, shapes[1].slope.y);
}

// Draws the parts aside, so that the line goes round them all.
void DrawList::DrawOutlined(std::span<const Batch> parts) {
    const Look& look = *parts.front().state.look;
    const float width = look.outlineWidth * float(Graphics::Height()) / 720;
    Box box;
    for (const Batch& part : parts) box.Include(part.box);
    const auto toPixels = [](float at, int size) {
        return int(std::lround((Maths::Clamp(at, -1.0f, 1.0f) + 1) / 2 * float(size)));
    };
    const int margin = int(width) + 2;
    const int left = toPixels(box.low.x, Graphics::Width()) - margin,
              bottom = toPixels(box.low.y, Graphics::Height()) - margin;

    gpu_->group.Resize(Graphics::Width(), Graphics::Height());
    gpu_->group.DrawInto();
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, bottom, toPixels(box.high.x, Graphics::Width()) + margin - left,
              toPixels(box.high.y, Graphics::Height()) + margin - bottom);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    for (const Batch& part : parts) Draw(part);

    Gl::DrawIntoFrame();
    gpu_->group.Bind(0);
    gpu_->outline.Use();
    const Color line = look.outline;
    glUniform4f(gpu_->outline.At("line"), line.r * line.a, line.g * line.a, line.b * line.a, line.a);
    glUniform1f(gpu_->outline.At("threshold"), look.threshold);
    glUniform2f(gpu_->outline.At("width"), width / float(Graphics::Width()), width / float(Graphics::Height()));
    Gl::DrawEverywhere();
    glDisable(GL_SCISSOR_TEST);
}
