// One kind of gimmick: its handler knows all of them on the board.
#pragma once

class GimmickHandlerBase {
public:
    virtual ~GimmickHandlerBase() = default;
    virtual void HideBeforeIntro() {} // Hides what would be seen before its cell appears.
    virtual void ShowAfterIntro() {}
};
