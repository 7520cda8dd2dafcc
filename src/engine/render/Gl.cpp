/*
 * Wraps the OpenGL objects of the renderer: programs that compile late, and pictures to draw into.
 * A Program waits in one list until its first Use or until PrepareNext reaches it. A Target
 * remembers the number of the context that made its objects, so that Resize makes new ones after a
 * change of context. The chosen program, framebuffer and texture are state of OpenGL itself, so
 * uniforms are set after Use, and a draw comes after DrawInto or DrawIntoFrame.
 */
#include "engine/render/Gl.h"
#include "engine/base/Log.h"
#include "engine/render/Graphics.h"

namespace Gl {
// The corners come from the vertex number alone: 0 to 3 give uv (0, 0), (1, 0), (0, 1) and (1, 1),
// which are stretched to -1 and 1. No vertex buffer is needed.
const char* const EverywhereShader = R"(
out vec2 uv;
void main() {
    uv = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
})";

namespace {
GLuint CompileShader(GLenum kind, std::string_view switches, std::string_view source) {
    // GLSL wants #version before all else, so the switches follow it.
    const std::string text = fmt::format("#version 300 es\nprecision highp float;\n{}{}", switches, source);
    const char* start = text.c_str();
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint isCompiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
    if (!isCompiled) {
        char message[1000] = "";
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        Log::Error("A shader does not compile: {}\n{}", message, text);
    }
    return shader;
}

std::vector<const Program*>& Unready() {
    static auto& programs = *new std::vector<const Program*>;
    return programs;
}
}

Program::Program(const char* vertexShader, const char* fragmentShader, std::string switches)
    : vertexShader_(vertexShader), fragmentShader_(fragmentShader), switches_(std::move(switches)) {
    Unready().push_back(this);
}

Program::~Program() {
    std::erase(Unready(), this);
}

void Program::PrepareNext() {
    if (!Unready().empty()) Unready().front()->Compile();
}

void Program::Use() const {
    if (!id_) Compile();
    glUseProgram(id_);
}

void Program::Compile() const {
    // Leaves the list even if compiling fails, or PrepareNext would try the same one for ever.
    std::erase(Unready(), this);
    id_ = glCreateProgram();
    const GLuint vertex = CompileShader(GL_VERTEX_SHADER, switches_, vertexShader_);
    const GLuint fragment = CompileShader(GL_FRAGMENT_SHADER, switches_, fragmentShader_);
    glAttachShader(id_, vertex);
    glAttachShader(id_, fragment);
    glLinkProgram(id_);
    GLint isLinked = 0;
    glGetProgramiv(id_, GL_LINK_STATUS, &isLinked);
    if (!isLinked) Log::Error("The shaders do not fit together:\n{}{}", vertexShader_, fragmentShader_);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    // glUniform1i sets the program in use. Names that the shaders lack give -1, which OpenGL
    // ignores; a sampler with another name stays at unit 0.
    glUseProgram(id_);
    constexpr std::array samplers{"texture0", "texture1", "texture2", "texture3", "mask"};
    for (size_t unit = 0; unit < samplers.size(); ++unit) glUniform1i(At(samplers[unit]), GLint(unit));
}

GLint Program::At(const char* uniform) const {
    // The map keeps only views of the names, so `uniform` must outlive the program, as a string
    // literal does.
    const auto [found, isNew] = places_.try_emplace(uniform);
    if (isNew) found->second = glGetUniformLocation(id_, uniform);
    return found->second;
}

Target::~Target() {
    // Objects of an earlier context went with it, and their numbers may now belong to others.
    if (context_ != Context) return;
    glDeleteFramebuffers(1, &framebuffer_);
    glDeleteTextures(1, &texture_);
}

void Target::Resize(int width, int height) {
    if (context_ == Context && width == width_ && height == height_) return;
    width_ = width, height_ = height;
    if (std::exchange(context_, Context) != Context) {
        glGenFramebuffers(1, &framebuffer_);
        glGenTextures(1, &texture_);
    }
    Bind(0);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    // There are no mipmaps, and with the default filter the texture would count as incomplete.
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_, 0);
}

void Target::DrawInto() const {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glViewport(0, 0, width_, height_);
}

void Target::Bind(int unit) const {
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, texture_);
}

void DrawIntoFrame() {
    glBindFramebuffer(GL_FRAMEBUFFER, Frame ? Frame->Framebuffer() : 0);
    glViewport(0, 0, Graphics::Width(), Graphics::Height());
}

void CopyFrame(const Target& target) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target.Framebuffer());
    glBlitFramebuffer(0, 0, Graphics::Width(), Graphics::Height(), 0, 0, target.Width(), target.Height(),
                      GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

void DrawEverywhere() {
    ++DrawCalls;
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}
}
