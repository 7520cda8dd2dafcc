#include "core/Game.h"
#include "engine/base/Log.h"

int main() try {
    Game::Start({});
    Application::Run();
    Game::Stop();
} catch (const std::runtime_error& error) {
    Log::Error("Petalkin can't start: {}", error.what());
    return 1;
}
