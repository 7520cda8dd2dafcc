// The strip on the title that shows the progress of loading, with changing tips.
#pragma once
#include "engine/scene/Component.h"

class ClipPlayer;
class Label;
class ProgressBar;

class UITitleController : public Component {
public:
    virtual void LoadTexts(); // Call it once, before it is shown.
    void ShowUpdate();        // "Looking for news …"
    void HideUpdate();
    void SetDownloadVisible(bool show); // Shows the bar and begins with the first tip.
    void ResetDownloadText();
    void SetProgress(int done, int total);
    void SetSizeProgress(int64_t done, int64_t total); // Bytes.

    void PlayTitleAnimation(std::string_view clip);
    bool IsTitleAnimationPlaying() const;

    void OnCreated() override;

private:
    Sequence ShowTips();

    Ref<ProgressBar> sliderDownload;
    Ref<Label> labelDownload; // Its authored text is the key of the size's format.
    Ref<Label> labelDownloadTip, labelUpdate;
    MaybeRef<ClipPlayer> animationTitle; // The logo's.
    std::string updateText_, countFormat_, sizeFormat_;
    std::vector<std::string> tips_;
    SequenceRef tipRoutine_;

    DESCRIBE(UITitleController, Component, sliderDownload, labelDownload, labelDownloadTip, labelUpdate, animationTitle)
};
