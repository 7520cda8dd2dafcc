// A stone that breaks throws flower beds over the cells around it.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/base/Ref.h"
#include "engine/scene/Sequence.h"
#include <vector>

class AreaInfo;
class Chip;

class StoneHandler : public GimmickHandlerBase {
public:
    void Register(Chip* chip);

private:
    static void Spread(Chip* chip);
    static Sequence ThrowBeds(std::vector<Ref<AreaInfo>> cells, float wait);
};
