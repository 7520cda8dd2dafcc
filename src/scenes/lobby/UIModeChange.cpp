/*
 * Switches between day and night at a tap and shows the face that belongs to the mode. Setup has
 * to run before the first tap, as it stores the action and opens or closes the switch. The action
 * runs last, so its receiver already reads the new mode.
 */
#include "scenes/lobby/UIModeChange.h"
#include "core/SoundManager.h"
#include "engine/widgets/Pictures.h"
#include "rules/stages/PlayState.h"
#include "rules/tutorial/SavedTutorial.h"
#include "tables/Tutorial.h"
#include "ui/Parts.h"
#include "userdata/UserData.h"

DESCRIBED(UIModeChange)

void UIModeChange::Setup(const Action& onClick) {
    onClick_ = onClick;
    RefreshMode();
    SetOpen(PlayState::IsNightModeUnlocked());
}

void UIModeChange::RefreshMode() {
    const bool isNight = UserData::IsNightMode();
    for (size_t i = 0; i < spriteBody.size(); ++i) SetShown(spriteBody[i], (i == 1) == isNight);
}

void UIModeChange::SetOpen(bool isOpen) {
    isOpen_ = isOpen;
    for (const auto& face : spriteBody)
        for (SpriteWidget* part : face->GetObject()->GetAllBelow<SpriteWidget>(true)) part->SetDisabledLook(!isOpen);
}

void UIModeChange::OnClicked_Change() {
    SoundManager::PlayButtonSound();
    if (isOpen_) {
        const bool isNight = UserData::IsNightMode();
        // isNight still holds the mode before the switch, so a lesson is looked up only on the way
        // from night to day.
        const auto* lesson = isNight && PlayState::LobbyNightMode ? Table::Tutorial.GetNightLobbyTutorial() : nullptr;
        if (lesson) { // This lesson is needless for players who come back from the night.
            const auto* block = UserData::SavedTutorial::GetSavedTutorial(lesson->Id);
            // A lesson that has already ended keeps its record.
            if (!block || block->end == 0) UserData::SavedTutorial::SetSkipClear(lesson->Id);
        }
        UserData::SetNightMode(!isNight);
        RefreshMode();
    }
    onClick_();
}
