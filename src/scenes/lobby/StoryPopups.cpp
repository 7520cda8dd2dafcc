/*
 * Tells a story page by page, each page driven by its own clip. StartStory starts Tell as a
 * sequence, which shows one page at a time and goes on when the clip ends or when isTurned_ is set
 * by a tap or a close step. The derived popups differ only in their id and their music.
 */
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
    for (const auto& label : arrayLocalLabel) Texts::LocalizeLabel(label);
}

void StoryPopup::StartStory() {
    PlayOpenTween();
    SoundManager::PlayBgmNow(GetMusic());
    isTelling_ = true;
    StartSequence(Tell());
}

Sequence StoryPopup::Tell() {
    SetShown(objClose, false);
    for (const auto& page : arrayObj) {
        const bool isLast = page == arrayObj.back();
        // The closed curtain stays shown, so the last page takes its place behind it; the call
        // after the loop opens it again.
        if (isLast) co_await DrawCurtain(UICurtainAnimation::CurtainKind::Close);
        for (const auto& other : arrayObj) SetShown(other, other == page);
        ClipPlayer& clip = *page->Get<ClipPlayer>();
        clip.Play();
        if (isLast) break;
        // A tap left over from an earlier page would turn this one at once.
        isTurned_ = false;
        const auto isOver = [this, &clip] { return isTurned_ || !clip.IsPlaying(); };
        co_await Until(isOver);
    }
    co_await DrawCurtain(UICurtainAnimation::CurtainKind::Open);
    isTelling_ = false;
    SetShown(objClose, true);
}

Sequence StoryPopup::DrawCurtain(UICurtainAnimation::CurtainKind kind) {
    if (!curtain) co_return;
    SetShown(curtain, true);
    curtain->Play(kind);
    co_await curtain->WaitUntilDone();
    SetShown(curtain, kind == UICurtainAnimation::CurtainKind::Close);
}

void StoryPopup::CloseStep(bool callBack) {
    // Real closing has to wait until Tell has cleared isTelling_.
    if (!isTelling_) return BasePopup::CloseStep(callBack);
    isTurned_ = true;
}
void StoryPopup::OnClicked_Bg() {
    isTurned_ = true;
}

void StoryPopup::CleanUp() {
    isTelling_ = false;
    if (curtain) SetShown(curtain, false);
    if (const auto* lobby = LobbyScene::GetInstance()) lobby->PlayZoneSound();
}

std::string_view PopupEpilogue::GetMusic() const {
    return LobbySound::Epilogue;
}
std::string_view PopupNightCookie::GetMusic() const {
    return LobbySound::NightStory;
}
