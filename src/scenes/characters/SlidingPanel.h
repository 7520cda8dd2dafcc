// What slides up over a friend's page, and down again.
#pragma once
#include "engine/scene/Component.h"

class SlidingPanel : public Component {
public:
    void Close();
    void Hide(); // at once, with its page
    bool IsOpen() const { return isOpen_; }
    bool IsMoving() const;

protected:
    void SlideIn(); // once it is filled; one that is open stays in its place

private:
    void Slide(bool isOpen);
    void OnSlid();
    bool isOpen_ = false;
    DESCRIBE(SlidingPanel, Component)
};
