// A screen that nobody sees, for tests that look at pictures. What they draw lies in build/pictures afterwards.
#pragma once
#include "engine/render/Graphics.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <SDL.h>

namespace Screen {
inline void Open() {
    static const bool isOpen = [] {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_Init(SDL_INIT_VIDEO);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_Window* window = SDL_CreateWindow("", 0, 0, 1920, 1080, SDL_WINDOW_OPENGL);
        const bool isReady = window && SDL_GL_CreateContext(window);
        if (isReady) Graphics::Start();
        return isReady;
    }();
    ASSERT_TRUE(isOpen) << "no OpenGL ES 3 without a screen: " << SDL_GetError();
}

inline Image Save(const std::string& name) {
    const std::filesystem::path folder = "build/pictures";
    std::filesystem::create_directories(folder);
    Image picture = Graphics::ReadFrame();
    WritePng(picture, folder / (name + ".png"));
    return picture;
}
}
