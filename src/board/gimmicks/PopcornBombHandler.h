// Popcorn bombs burst over the cells around them.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"

class ChipAbstract;

class PopcornBombHandler : public GimmickHandlerBase {
public:
    void Register(ChipAbstract* chip);

private:
    static void Explode(ChipAbstract* chip);
};
