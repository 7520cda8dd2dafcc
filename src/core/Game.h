// The game as a program: in a window, in tests, or played by the robot.
#pragma once
#include "engine/device/Application.h"

namespace Game {
// Throws std::runtime_error when the machine lacks something, like a display, or the content is missing. Then
// Application runs the frames.
void Start(const Application::Options& options, std::string firstScene = "Scenes/Launcher");
void Stop();
}
