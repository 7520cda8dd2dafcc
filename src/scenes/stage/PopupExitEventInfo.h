// What a stage counts for in the running events, on the popups that end it. They prepare it and keep it hidden.
#pragma once
#include "engine/scene/Component.h"

class Grid;
class Label;
class SpriteWidget;
namespace Table {
struct tb_Content;
}

enum class ExitEventInfoKind { Exit, TurnAdd };

class PopupExitEventInfoMultiItem : public Component { // One of the events.
public:
    void Show(const Table::tb_Content* row);

private:
    Ref<SpriteWidget> sprIcon;
    Ref<Label> labelCount, labelMeter;
    DESCRIBE(PopupExitEventInfoMultiItem, Component, sprIcon, labelCount, labelMeter)
};

class PopupExitEventInfo : public Component {
public:
    void Setup(ExitEventInfoKind kind);

private:
    Ref<SceneObject> objSingle, objMulti;
    Ref<Grid> eventMultiGrid;
    Ref<Label> labelEventMsg;
    std::vector<Ref<PopupExitEventInfoMultiItem>> multiItem;
    std::vector<float> labelPosY; // The place of the message, by kind.
    DESCRIBE(PopupExitEventInfo, Component, objSingle, objMulti, eventMultiGrid, labelEventMsg, multiItem, labelPosY)
};
