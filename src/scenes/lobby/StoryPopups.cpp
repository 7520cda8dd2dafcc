#include "scenes/lobby/StoryPopups.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Label.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/Names.h"
#include "tables/Texts.h"
#include "ui/Parts.h"

DESCRIBED(StoryPopup)
DESCRIBED(PopupEpilogue)
DESCRIBED(PopupNightCookie)

void StoryPopup::LocalizeTexts() {
    for (const auto& label : _arrayLocalLabel) GameUtil::LocalizeLabel(label);
}

void StoryPopup::StartStory() {
    PlayOpenTween();
    SoundManager::PlayBgmNow(GetMusic());
    isTelling_ = true;
    StartSequence(Tell());
}

Sequence StoryPopup::Tell() {
    SetShown(_objClose, false);
    for (const auto& page : _arrayObj) {
        for (const auto& other : _arrayObj) SetShown(other, other == page);
        ClipPlayer& clip = *page->Get<ClipPlayer>();
        clip.Play();
        if (page != _arrayObj.back()) co_await Seconds(clip.Clips().front()->Length());
    }
    isTelling_ = false;
    SetShown(_objClose, true);
}

void StoryPopup::CloseStep(bool IsCallBackPlay) {
    if (!isTelling_) BasePopup::CloseStep(IsCallBackPlay);
}

void StoryPopup::CleanUp() {
    isTelling_ = false;
    if (const auto* lobby = LobbyScene::GetInstance()) lobby->PlayZoneSound(false);
}

std::string_view PopupEpilogue::GetMusic() const {
    return LobbySound::Epilogue;
}
std::string_view PopupNightCookie::GetMusic() const {
    return LobbySound::NightStory;
}
