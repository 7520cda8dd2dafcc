// Rockets that point where things fall, and fly there when they break.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/base/Ref.h"
#include <vector>

class Chip;

class DirectionRocketHandler : public GimmickHandlerBase {
public:
    void Register(Chip* chip);
    void RefreshDirection();
    float Fire(Chip* chip); // Returns the seconds that its break lasts; 0 for other chips.
    void ShowAfterIntro() override { RefreshDirection(); }

private:
    bool Forget(const Chip* chip); // False if it wasn't known.
    std::vector<UseRef<Chip>> rockets_;
};
