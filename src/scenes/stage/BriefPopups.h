// Popups over the board that close by themselves.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class ClipPlayer;
class Label;
class SpriteWidget;

class BriefPopup : public BasePopup {
public:
    void OnBackKey() override {}

protected:
    void ShowFor(float seconds);

private:
    Sequence CloseAfter(float seconds);
};

// No move is left: the board is shuffled.
class PopupNoMoreMatch : public BriefPopup {
public:
    void Open(Camera* parentCamera, const Action& onClosed) override;
    PopupId GetPopupId() const override { return PopupId::NoMoreMatch; }

private:
    float closeDelay = 1;
    DESCRIBE(PopupNoMoreMatch, BasePopup, closeDelay)
};

// The friend cuts in: it helps now.
class PopupCharacterSkill : public BriefPopup {
public:
    void Open(Camera* parentCamera, const Action& onClosed) override;
    PopupId GetPopupId() const override { return PopupId::CharacterSkill; }
    void ShowState() override;

private:
    Ref<SpriteWidget> spriteCharIcon, spriteGrade;
    Ref<Label> labelCharName, labelSkillName;
    Ref<ClipPlayer> aniMain;
    DESCRIBE(PopupCharacterSkill, BasePopup, spriteCharIcon, spriteGrade, labelCharName, labelSkillName, aniMain)
};
