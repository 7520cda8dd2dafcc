/*
 * Draws batches of triangles out of one shared vertex buffer and index buffer. Load must come
 * first, as a batch only names a range of the indices, and it also sets the blending for what
 * follows. Masks are drawn into a picture of their own, which then stays bound for the batches
 * that read it. Batches are painted in their order, each with a program chosen by what it needs.
 * Neighbours with the same outlined look are first drawn together aside, then brought into the
 * frame with their line.
 */
#include "engine/render/BatchPainter.h"
#include "engine/content/Content.h"
#include "engine/render/DistanceField.h"
#include "engine/render/Graphics.h"
#include "engine/render/Shaders.h"
#include "engine/render/Texture.h"

namespace {
// The first unit after those of a batch's own textures, so that binding these doesn't displace the
// mask.
constexpr int MaskUnit = DrawBatch::MostTextures;

// The abilities of a program: the number of its textures less one, and these.
constexpr int FourTextures = 3, Letters = 4, Rich = 8, Anything = FourTextures | Letters | Rich;
// FourTextures is also the bit mask for the count less one, so the limit can't change without it.
static_assert(DrawBatch::MostTextures == FourTextures + 1);

// The map from the screen into a clip region, which reaches from -1 to 1, and how steeply pictures fade at its sides.
struct ClipShape {
    // As it stands, it maps every point to 0, the middle of a region, which is what a missing clip
    // needs.
    float matrix[9] = {0, 0, 0, 0, 0, 0, 0, 0, 1};
    Vector2 slope{1, 1};

    ClipShape() = default;
    ClipShape(const Clip& clip, const FlatMap& map) {
        const Vector2 half = clip.region.Size() / 2;
        // The determinant. At 0 the map flattens everything to a line or a point and has no
        // inverse.
        const float area = map.xx * map.yy - map.xy * map.yx;
        if (half.x <= 0 || half.y <= 0 || area == 0) {
            slope = {0, 0}; // Nothing shows.
            return;
        }
        const Vector2 center = map(clip.region.Center());
        // The inverse of the map, divided by half the region's size. With a scale of 0.5 and a
        // half width of 2, one screen unit from the centre gives 0.5 / 0.25 / 2 = 1, just the
        // region's side.
        const float right[2] = {map.yy / area / half.x, -map.xy / area / half.x};
        const float up[2] = {-map.yx / area / half.y, map.xx / area / half.y};
        // Column by column, as OpenGL reads it; the last column moves the centre to 0.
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
        constexpr float hard = 0.01f; // Layout units.
        // With a half width of 50 and a softness of 10 the slope is 5, so the fade takes a fifth
        // of the half width. Without softness it is 5000, where a plain division would be by 0.
        slope = {half.x / std::max(clip.softness.x, hard), half.y / std::max(clip.softness.y, hard)};
    }
};

Color Multiplied(Color color) {
    return {color.r * color.a, color.g * color.a, color.b * color.a, color.a};
}

void Set(const Gl::Program& program, const char* name, Color color) {
    glUniform4f(program.At(name), color.r, color.g, color.b, color.a);
}

// The part of the frame that a box covers, in pixels, with a margin.
void RestrictTo(const ScreenBox& box, int margin) {
    // Maps -1 to 1 onto the pixels: 0 in a width of 1280 is 640. What lies outside the screen is
    // cut to its edge first.
    const auto toPixels = [](float at, int size) {
        return int(std::lround((Maths::Clamp(at, -1.0f, 1.0f) + 1) / 2 * float(size)));
    };
    const int left = toPixels(box.low.x, Graphics::Width()), bottom = toPixels(box.low.y, Graphics::Height());
    glEnable(GL_SCISSOR_TEST);
    // The size grows by two margins because the start has moved back by one: from 100 to 300 with
    // a margin of 5, it starts at 95 and is 210 wide.
    glScissor(left - margin, bottom - margin, toPixels(box.high.x, Graphics::Width()) - left + 2 * margin,
              toPixels(box.high.y, Graphics::Height()) - bottom + 2 * margin);
}

// Clears to transparent, and only within the scissor area if one is set.
void Clear() {
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
}
}

BatchPainter::BatchPainter() : outline_(Gl::EverywhereShader, Shaders::Outline) {
    // One program for each combination of abilities. The one with all of them is made first, since
    // it stands in for the others until they are ready.
    for (int abilities = Anything; abilities >= 0; --abilities) {
        const std::string switches =
            fmt::format("#define TEXTURES {}\n#define DISTANCE_PAGE {}.0\n#define DISTANCE_RANGE {}.0\n{}{}",
                        (abilities & FourTextures) + 1, LetterDistances::PageSide, 2 * LetterDistances::Spread,
                        abilities & Letters ? "#define TEXT\n" : "", abilities & Rich ? "#define RICH\n" : "");
        programs_.try_emplace(abilities, Shaders::Vertex, Shaders::Fragment, switches);
    }
    glGenVertexArrays(1, &vertexArray_);
    glGenBuffers(2, buffers_);
    glBindVertexArray(vertexArray_);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    // The vertex array remembers this binding, but not the one of GL_ARRAY_BUFFER, which Load
    // therefore makes again.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
    const auto attribute = [](GLuint index, GLint size, GLenum type, size_t offset) {
        glEnableVertexAttribArray(index);
        // GL_TRUE turns bytes into 0 to 1, so 255 arrives as 1, for the slots as well as for the
        // colours. Floats are unaffected.
        glVertexAttribPointer(index, size, type, GL_TRUE, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, offsetof(Vertex, position));
    attribute(1, 2, GL_FLOAT, offsetof(Vertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
    attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, slot));
}

BatchPainter::~BatchPainter() {
    if (!IsUsable()) return;
    glDeleteVertexArrays(1, &vertexArray_);
    glDeleteBuffers(2, buffers_);
}

void BatchPainter::Load(std::span<const Vertex> vertices, std::span<const uint32_t> indices) {
    glBindVertexArray(vertexArray_);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(), GL_STREAM_DRAW);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); // Colours are multiplied by alpha; without alpha they add light.
}

void BatchPainter::DrawMasks(std::span<const DrawBatch> masks) {
    masks_.Resize(Graphics::Width(), Graphics::Height());
    masks_.DrawInto();
    Clear();
    for (const DrawBatch& mask : masks) Draw(mask);
    // Drawing must leave the picture before it is bound, as a texture can't be read while it is
    // drawn into.
    Gl::DrawIntoFrame();
    masks_.Bind(MaskUnit);
}

void BatchPainter::Draw(const CameraView& view, std::span<const DrawBatch> batches) {
    // Kept for SetRichUniforms, which needs it to place the clips on the screen.
    view_ = view;
    while (!batches.empty()) {
        size_t count = 1;
        // Only neighbours are joined, because the order of painting must stay: looks A, B, A give
        // three outlines.
        if (batches[0].IsOutlined()) {
            while (count < batches.size() && batches[count].state.look == batches[0].state.look) ++count;
            DrawOutlined(batches.first(count));
        } else
            Draw(batches[0]);
        batches = batches.subspan(count);
    }
}

void BatchPainter::Draw(const DrawBatch& batch) {
    const Gl::Program& program = ProgramFor(batch);
    program.Use();
    for (int i = 0; i < batch.textureCount; ++i) batch.textures[size_t(i)]->Bind(i);
    // The program for everything reads these values even for a plain batch, and would otherwise
    // use those of the batch before.
    if (batch.IsRich() || &program == &programs_.at(Anything)) SetRichUniforms(program, batch.state);
    ++Gl::DrawCalls;
    // The start is given in bytes: index 6 is at byte 24.
    glDrawElements(GL_TRIANGLES, GLsizei(batch.indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(size_t(batch.firstIndex) * sizeof(uint32_t)));
}

// Until the right one is ready, the one that can draw anything does it.
const Gl::Program& BatchPainter::ProgramFor(const DrawBatch& batch) const {
    // Three textures with letters give 2 | 4 = 6. A batch must have at least one texture, since a
    // count of 0 would give -1, for which there is no program.
    const int needed = (batch.textureCount - 1) | (batch.hasText ? Letters : 0) | (batch.IsRich() ? Rich : 0);
    const Gl::Program& program = programs_.at(needed);
    return program.IsReady() || Content::CompletesAtOnce ? program : programs_.at(Anything);
}

void BatchPainter::SetRichUniforms(const Gl::Program& program, const DrawState& state) const {
    // For batches that are rich only by a mask or a clip, or that are drawn by the program for
    // everything.
    static const Look asPainted;
    const Look& look = state.look ? *state.look : asPainted;
    glUniform1f(program.At("grey"), look.grey);
    glUniform1f(program.At("glow"), look.glow);
    Set(program, "cover", look.cover);
    Set(program, "tint", Multiplied(look.tint));
    glUniform1i(program.At("maskMode"), int(state.mask));

    ClipShape shapes[2];
    const Clip* clip = state.clip;
    // Takes the innermost clip and the one around it. Where there is none, the default shape
    // stays.
    for (ClipShape& shape : shapes) {
        if (!clip) break;
        shape = ClipShape(*clip, view_.MapFrom(clip->toWorld));
        clip = clip->outer;
    }
    float matrices[18];
    // The inner copy runs first and returns the place where the second matrix goes.
    std::copy_n(shapes[1].matrix, 9, std::copy_n(shapes[0].matrix, 9, matrices));
    glUniformMatrix3fv(program.At("clips"), 2, GL_FALSE, matrices);
    glUniform4f(program.At("clipSlopes"), shapes[0].slope.x, shapes[0].slope.y, shapes[1].slope.x, shapes[1].slope.y);
}

// Draws the parts aside, so that the line goes round them all.
void BatchPainter::DrawOutlined(std::span<const DrawBatch> parts) {
    const Look& look = *parts.front().state.look;
    // The width is meant for a height of 720: an outline of 2 is 4 pixels wide at 1440.
    const float width = look.outlineWidth * float(Graphics::Height()) / 720;
    ScreenBox box;
    for (const DrawBatch& part : parts) box.Include(part.box);

    group_.Resize(Graphics::Width(), Graphics::Height());
    group_.DrawInto();
    // Rounded down, with 2 pixels to spare: a width of 4.5 gives 6, so 12 pixels round the box are
    // cleared and 6 are painted.
    const int reach = int(width) + 2;
    RestrictTo(box, 2 * reach); // At the edge the outline looks as far again, and must see nothing there.
    Clear();
    for (const DrawBatch& part : parts) Draw(part);

    Gl::DrawIntoFrame();
    RestrictTo(box, reach);
    group_.Bind(0);
    outline_.Use();
    Set(outline_, "line", Multiplied(look.outline));
    glUniform1f(outline_.At("threshold"), look.threshold);
    // As shares of the picture, since textures are read from 0 to 1; the two differ unless the
    // frame is square.
    glUniform2f(outline_.At("width"), width / float(Graphics::Width()), width / float(Graphics::Height()));
    Gl::DrawEverywhere();
    // Otherwise the batches that follow would be cut to this box.
    glDisable(GL_SCISSOR_TEST);
}
