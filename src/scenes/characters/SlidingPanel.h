// A panel that slides up over a friend's page, and down again.
#pragma once
#include "engine/scene/Component.h"

class SlidingPanel : public Component {
public:
    void Close();
    void Hide(); // Without sliding, as when its page closes.
    bool IsOpen() const { return isOpen_; }
    bool IsMoving() const;

protected:
    void SlideIn(); // Call it once the panel is filled; an open one stays where it is.

private:
    void Slide(bool isOpen);
    void OnSlid();
    bool isOpen_ = false;
    DESCRIBE(SlidingPanel, Component)
};
