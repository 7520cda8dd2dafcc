// Shows at the edge of the board where special things come in.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/base/Ref.h"
#include <vector>

class GenDisplaySlot;

class GeneratorDisplayHandler : public GimmickHandlerBase {
public:
    void OnBoardBuilt();
    void RefreshAll();    // Called when the gravity has turned.
    void DeactivateAll(); // Called when nothing more will come.

private:
    std::vector<Ref<GenDisplaySlot>> displays_;
};
