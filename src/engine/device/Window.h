// The window with its OpenGL ES 3 context. Whatever happens to it goes to Input, Screen and Application.
#pragma once
#include <string>

namespace Window {
struct Options {
    std::string title;
    int width = 0, height = 0; // A visible window takes their shape alone, and fits the desktop.
    bool isVisible = true;     // False: a context to draw pictures with, on machines without a display too.
};
// Throws std::runtime_error when the machine has no display or no OpenGL ES 3.
void Open(const Options& options);
void Close();
bool IsOpen();

void Show();                             // Raises the window above all others, even a minimised one.
void Present();                          // Shows what was drawn.
void TakeEvents(double waitSeconds = 0); // Waits at most this long for the first.
}
