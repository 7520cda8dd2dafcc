// A panel that slides up over a friend's page, and down again.
#pragma once
#include "core/StateWatch.h"

class SlidingPanel : public StateWatch {
public:
    void Close(); // Does nothing while it moves.
    void Hide();  // Without sliding, as when its page closes.
    bool IsOpen() const { return isOpen_; }
    bool IsMoving() const;

protected:
    void SlideIn(); // Call it once the panel is filled; an open one stays where it is.

private:
    void Slide(bool isOpen);
    void OnSlid();
    void OnClicked_Close();
    bool isOpen_ = false;
    DESCRIBE(SlidingPanel, StateWatch, OnClicked_Close)
};
