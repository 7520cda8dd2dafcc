// The words of an animal, in a bubble, for some seconds.
#pragma once
#include "engine/scene/Component.h"

class Label;
namespace Table {
struct tb_Character;
}

class UICharacterSpeechBubble : public Component {
public:
    void SetCharacter(int characterId); // Whose lines are shown; a costume may have its own.
    void ShowHello(float seconds) { Show(hello_, seconds); }
    void ShowHappy(float seconds) { Show(happy_, seconds); }
    void ShowSad(float seconds) { Show(sad_, seconds); }
    void Hide();

    void OnShown() override;

private:
    using Lines = std::vector<std::string>; // Locale keys.
    void FillLines(const Table::tb_Character& row);
    void Show(const Lines& lines, float seconds); // Shows one of the lines.
    Sequence ShowLine(std::string key, float seconds);
    void KeepInView();

    Ref<Label> labelSpeech;
    Ref<SceneObject> objSpeech;
    Lines hello_, happy_, sad_;
    DESCRIBE(UICharacterSpeechBubble, Component, labelSpeech, objSpeech)
};
