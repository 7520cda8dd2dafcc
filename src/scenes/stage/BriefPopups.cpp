/*
 * Opens popups that need no input: ShowFor plays the opening and starts a timed sequence that ends
 * in OnClose. As the back key is ignored, each way through Open must lead to ShowFor or OnClose,
 * or the popup would stay.
 */
#include "scenes/stage/BriefPopups.h"
#include "core/SoundManager.h"
#include "engine/animation/Clip.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/UIStageCharacter.h"
#include "tables/Character.h"
#include "tables/Say.h"
#include "ui/CharacterLooks.h"
#include "ui/Icons.h"

DESCRIBED(PopupNoMoreMatch)
DESCRIBED(PopupCharacterSkill)

namespace {
constexpr std::string_view CutInSound = "level-up";
}

void BriefPopup::ShowFor(float seconds) {
    PlayOpenTween();
    StartSequence(CloseAfter(seconds));
}

Sequence BriefPopup::CloseAfter(float seconds) {
    co_await Seconds(seconds);
    OnClose();
}

void PopupNoMoreMatch::Open(Camera* parentCamera, const Action& onClosed) {
    BasePopup::Open(parentCamera, onClosed);
    ShowFor(closeDelay);
}

void PopupCharacterSkill::Open(Camera* parentCamera, const Action& onClosed) {
    BasePopup::Open(parentCamera, onClosed);
    // Without an active character there is nothing to show. A bare return would leave the popup
    // open.
    if (!Table::Character.TryGetActiveCharacterById(IngameState::GetModeSkinId())) return OnClose();
    SoundManager::PlaySound(CutInSound);
    aniMain->Play();
    // The popup lasts as long as its clip; without one the delay is 0.
    ShowFor(aniMain->clip ? aniMain->clip->Length : 0);
}

void PopupCharacterSkill::ShowState() {
    const auto* row = Table::Character.TryGetActiveCharacterById(IngameState::GetModeSkinId());
    // Open is closing the popup in this case, so the widgets can stay unfilled.
    if (!row) return;
    Icons::Show(spriteCharIcon, row->Atlas, row->Icon);
    labelCharName->SetText(Say(row->Locale));
    labelSkillName->SetText(GetPlayAbilityText(row->Id, IngameState::CurrentType, StrongerOnColor));
    spriteGrade->SetSpriteName(CharacterLooks::BadgeOfGrade(row->Grade));
}
