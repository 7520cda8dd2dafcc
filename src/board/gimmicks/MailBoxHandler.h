// Letter boxes and oysters are fed until their goal is done. Then the boxes close, and the oysters break.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/base/Ref.h"
#include "engine/scene/Sequence.h"
#include <vector>

class ChipContainer;
namespace Table {
struct tb_IngameObject;
}

class MailBoxHandler : public GimmickHandlerBase {
public:
    void Register(ChipContainer* box);
    void CloseAll();

private:
    static Sequence Close(UseRef<ChipContainer> box, const Table::tb_IngameObject* closed);
    std::vector<UseRef<ChipContainer>> mailBoxes_;
};

class OysterHandler : public GimmickHandlerBase {
public:
    void Register(ChipContainer* oyster);
    void BreakAll();

private:
    static Sequence Break(std::vector<UseRef<ChipContainer>> oysters);
    std::vector<UseRef<ChipContainer>> oysters_;
};
