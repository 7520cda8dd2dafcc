// Popcorn bombs burst over the cells around them.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"

class Chip;

class PopcornBombHandler : public GimmickHandlerBase {
public:
    void Register(Chip* chip);

private:
    static void Explode(Chip* chip);
};
