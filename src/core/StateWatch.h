// Keeps what is open true. Base of all screens and popups, and of the widgets that show on their own what the player
// has, such as the money bar: none of them needs to know what changes the things that it shows.
#pragma once
#include "engine/scene/Component.h"

class StateWatch : public Component {
public:
    // Brings all that can change up to date. Called late in the frame in which this appears, and in each in which
    // something was stored or set, the language or the window has changed, or a new second has begun. So it is called
    // often, also while something moves and while a finger rests on a button: it changes what is there, and builds
    // nothing anew. What is on its way, such as gold that flies to the purse, keeps its old number until it arrives.
    virtual void ShowState() {}

    // For changes that are stored nowhere, and after something was held back while it was on its way.
    static void ShowAgain();

protected:
    void ShowNow(); // At once, since it is set up to show something else.

private:
    static void ShowChanges();
    static const bool takesPart_; // In each frame.

    int shown_ = 0; // Number of the last change that it shows.
    DESCRIBE(StateWatch, Component)
};
