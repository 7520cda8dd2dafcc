// OpenGL for the sources of this folder; no other header includes it.
#pragma once
#include "engine/base/Math.h"
#include <GLES3/gl3.h>
#include <string>
#include <string_view>
#include <unordered_map>

namespace Gl {
inline int DrawCalls = 0;

// Counts the contexts that were opened: what belongs to an earlier one is gone.
inline int Context = 0;

// Compiled at its first use, unless PrepareNext came before.
class Program {
public:
    // `switches` are #define lines put before both shaders.
    Program(const char* vertexShader, const char* fragmentShader, std::string switches = {});
    ~Program();
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;
    bool IsReady() const { return id_; }
    void Use() const;
    GLint At(const char* uniform) const; // Asks the program in use.

    static void PrepareNext(); // The oldest that isn't ready, since each takes several milliseconds.

private:
    void Compile() const;

    const char *vertexShader_, *fragmentShader_;
    const std::string switches_;
    mutable GLuint id_ = 0;
    mutable std::unordered_map<std::string_view, GLint> places_;
};

// A picture that can be drawn into.
class Target {
public:
    Target() = default;
    Target(const Target&) = delete;
    Target& operator=(const Target&) = delete;
    ~Target();
    void Resize(int width, int height);
    void DrawInto() const; // Holds until another target or the frame is chosen.
    void Bind(int unit) const;
    GLuint Framebuffer() const { return framebuffer_; }
    int Width() const { return width_; }
    int Height() const { return height_; }

private:
    GLuint framebuffer_ = 0, texture_ = 0;
    int context_ = 0;
    int width_ = 0, height_ = 0;
};

inline const Target* Frame = nullptr; // Takes the place of the window's picture.
void DrawIntoFrame();
void CopyFrame(const Target& target); // Scaled to the target's size.
// Two triangles over the whole target; `uv` runs from 0 to 1, upwards.
void DrawEverywhere();
extern const char* const EverywhereShader;
}
