// Keeps what is open true: late in each frame in which something may have changed that screens show, ShowState of every
// open screen and popup is called. That is after any change of what the player has or has set, of the language and the
// window, at the end of a countdown, and at midnight. So a screen need not know what changes the things it shows.
#pragma once
#include "util/MonoSingleton.h"

class StateWatch : public MonoSingleton<StateWatch> {
public:
    // For changes that are stored nowhere, and for screens that held something back while it was on its way.
    static void ShowAgain();

    void Init() override { MakePersistent(); }
    void OnLateFrame() override;

private:
    struct Seen {
        int stored = 0, settings = 0, countdowns = 0, dayEnd = 0;
        static Seen Now();
        bool operator==(const Seen&) const = default;
    };

    Seen seen_;
    DESCRIBE(StateWatch, MonoSingleton<StateWatch>)
};
