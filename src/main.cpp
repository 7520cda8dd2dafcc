/*
 * Runs the game; a runtime_error from any step ends with code 1.
 */
#include "core/Game.h"

int main() try {
    Game::Start({});
    Application::Run();
    Game::Stop();
} catch (const std::runtime_error& error) {
    Application::Fail(fmt::format("Petalkin can't start: {}", error.what()));
    return 1;
}
