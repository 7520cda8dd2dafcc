// Draws batches with OpenGL, for the sources of this folder.
#pragma once
#include "engine/render/DrawBatch.h"
#include "engine/render/Gl.h"
#include <map>
#include <span>

class BatchPainter {
public:
    BatchPainter();
    ~BatchPainter();
    BatchPainter(const BatchPainter&) = delete;
    BatchPainter& operator=(const BatchPainter&) = delete;
    bool IsUsable() const { return context_ == Gl::Context; } // False once its context was closed.

    void Load(std::span<const Vertex> vertices, std::span<const uint32_t> indices);
    void DrawMasks(std::span<const DrawBatch> masks); // Holds for the batches that follow.
    void Draw(const CameraView& view, std::span<const DrawBatch> batches);

private:
    const Gl::Program& ProgramFor(const DrawBatch& batch) const;
    void Draw(const DrawBatch& batch);
    void DrawOutlined(std::span<const DrawBatch> parts);
    void SetRichUniforms(const Gl::Program& program, const DrawState& state) const;

    const int context_ = Gl::Context;
    GLuint vertexArray_ = 0, buffers_[2] = {};
    std::map<int, Gl::Program> programs_; // Keyed by features.
    Gl::Program outline_;
    Gl::Target masks_, group_;
    CameraView view_;
};
