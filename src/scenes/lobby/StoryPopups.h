// The two stories that the game tells once all is played: pages that turn by themselves, with the last one left
// standing.
#pragma once
#include "ui/BasePopup.h"
#include "ui/UICurtainAnimation.h"
#include "util/PopupId.h"

class Label;

class StoryPopup : public BasePopup {
public:
    void StartStory();
    void LocalizeTexts() override;
    void CleanUp() override; // the lobby gets its music back

protected:
    void CloseStep(bool callBack) override; // stays open until the last page
    virtual std::string_view GetMusic() const = 0;

private:
    Sequence Tell();
    Sequence DrawCurtain(UICurtainAnimation::CurtainKind kind);
    std::vector<Ref<Label>> arrayLocalLabel;
    std::vector<Ref<SceneObject>> arrayObj; // the pages, each with its clip
    MaybeRef<UICurtainAnimation> curtain;   // falls before the last page
    Ref<SceneObject> objClose;              // appears with the last page
    bool isTelling_ = false;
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
