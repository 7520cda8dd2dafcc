// Popups over the board that close by themselves.
#pragma once
#include "ui/BasePopup.h"

class ClipPlayer;
class Label;
class SpriteWidget;

class BriefPopup : public BasePopup {
public:
    void ProcessEsc() override {}

protected:
    void ShowFor(float seconds);

private:
    Sequence CloseAfter(float seconds);
};

// No move is left: the board is shuffled.
class PopupNoMoreMatch : public BriefPopup {
public:
    void Open(Camera* ParentCamera, const Action& _CallBackClose) override;
    PopupId GetPopupId() const override { return PopupId::NoMoreMatch; }

private:
    float closeDelay = 1;
    DESCRIBE(PopupNoMoreMatch, BasePopup, closeDelay)
};

// The character cuts in: it helps now.
class PopupCharacterSkill : public BriefPopup {
public:
    void Open(Camera* ParentCamera, const Action& _CallBackClose) override;
    PopupId GetPopupId() const override { return PopupId::CharacterSkill; }

private:
    Ref<SpriteWidget> sprite_CharIcon, sprite_Grade;
    Ref<Label> label_CharName, label_SkillName;
    Ref<ClipPlayer> ani_Main;
    DESCRIBE(PopupCharacterSkill, BasePopup, sprite_CharIcon, sprite_Grade, label_CharName, label_SkillName, ani_Main)
};
