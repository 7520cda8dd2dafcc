/*
 * Shows the star count without the stars that are still on their way, and raises it by one with a
 * pulse as each of them arrives. AwaitStars only sets the number; the label follows when the state
 * is next shown.
 */
#include "ui/UIStarAdventureInfo.h"
#include "core/SceneLoadingManager.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "ui/PopupScene.h"
#include "util/PopupId.h"

DESCRIBED(UIStarAdventureInfo)

void UIStarAdventureInfo::ShowState() {
    // With 20 stars available, none in addedStars and 3 awaited, the label says 17; three arrivals
    // bring it to 20.
    const int onTheirWay = IngameState::Outcome.addedStars + awaited_;
    labelStarPoint->SetText(std::to_string(PlayState::GetAvailableStarCount() - onTheirWay));
}

void UIStarAdventureInfo::AddOneStar() {
    awaited_ = std::max(awaited_ - 1, 0); // A late star counts already.
    ShowNow();
    PlayPulse();
}

SpriteWidget* UIStarAdventureInfo::GetStarSprite() const {
    return spriteStar;
}

void UIStarAdventureInfo::PlayPulse() {
    // A star that arrives during a pulse starts it again from the beginning.
    tweenScale->ResetToStart();
    tweenScale->onFinished.Set({this, &UIStarAdventureInfo::EndPulse});
    tweenScale->PlayForward();
}

void UIStarAdventureInfo::EndPulse() {
    tweenScale->GetObject()->SetLocalScale({1, 1, 1});
    tweenScale->SetEnabled(false);
}

void UIStarAdventureInfo::OnClicked_StarAdventure() {
    SoundManager::PlayButtonSound();
    if (SceneLoadingManager::IsSceneShown(SceneType::Lobby)) PopupScene::Show(PopupId::StarAdventureGuide);
}
