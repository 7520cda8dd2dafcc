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

void UIStarAdventureInfo::Refresh() {
    shownCount_ = PlayState::GetAvailableStarCount() - IngameState::Outcome.addedStars;
    ShowCount();
}

void UIStarAdventureInfo::AddOneStar() {
    shownCount_ = std::min(shownCount_ + 1, PlayState::GetAvailableStarCount()); // A late star counts already.
    ShowCount();
    PlayPulse();
}

SpriteWidget* UIStarAdventureInfo::GetStarSprite() const {
    return spriteStar;
}

void UIStarAdventureInfo::ShowCount() {
    labelStarPoint->SetText(std::to_string(shownCount_));
}

void UIStarAdventureInfo::PlayPulse() {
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
