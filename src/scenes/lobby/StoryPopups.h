// The two stories that are told once everything is played. Their pages turn by a tap or automatically, and the last
// one stays.
#pragma once
#include "ui/BasePopup.h"
#include "ui/UICurtainAnimation.h"
#include "util/PopupId.h"

class Label;

class StoryPopup : public BasePopup {
public:
    void StartStory();
    void LocalizeTexts() override;
    void OnClicked_Bg() override;
    void CleanUp() override; // The lobby gets its music back.

protected:
    void CloseStep(bool callBack) override; // Turns the page, until the last one.
    virtual std::string_view GetMusic() const = 0;

private:
    Sequence Tell();
    Sequence DrawCurtain(UICurtainAnimation::CurtainKind kind);
    std::vector<Ref<Label>> arrayLocalLabel;
    std::vector<Ref<SceneObject>> arrayObj; // The pages, each with its clip.
    MaybeRef<UICurtainAnimation> curtain;   // Falls before the last page.
    Ref<SceneObject> objClose;              // Appears with the last page.
    bool isTelling_ = false, isTurned_ = false;
    DESCRIBE(StoryPopup, BasePopup, arrayLocalLabel, arrayObj, curtain, objClose)
};

class PopupEpilogue : public StoryPopup {
public:
    PopupId GetPopupId() const override { return PopupId::Epilogue; }

protected:
    std::string_view GetMusic() const override;
    DESCRIBE(PopupEpilogue, StoryPopup)
};

class PopupNightCookie : public StoryPopup {
public:
    PopupId GetPopupId() const override { return PopupId::NightCookie; }

protected:
    std::string_view GetMusic() const override;
    DESCRIBE(PopupNightCookie, StoryPopup)
};
