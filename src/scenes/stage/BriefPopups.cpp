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
#include "ui/ScreenHelpers.h"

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
    OnClose(true);
}

void PopupNoMoreMatch::Open(Camera* ParentCamera, const Action& _CallBackClose) {
    BasePopup::Open(ParentCamera, _CallBackClose);
    ShowFor(closeDelay);
}

void PopupCharacterSkill::Open(Camera* ParentCamera, const Action& _CallBackClose) {
    BasePopup::Open(ParentCamera, _CallBackClose);
    const auto* row = Table::Character.TryGetActiveCharacterById(IngameState::GetModeCharacterSkinId());
    if (!row) return OnClose(true);
    GameUtil::ShowIcon(sprite_CharIcon, row->Atlas, row->Icon);
    label_CharName->SetText(Say(row->Locale));
    label_SkillName->SetText(GetPlayAbilityText(row->Id, IngameState::CurrentType));
    sprite_Grade->SetSpriteName(CharacterLooks::BadgeOfGrade(row->Grade));
    SoundManager::PlaySound(CutInSound);
    ani_Main->Play();
    ShowFor(ani_Main->clip ? ani_Main->clip->Length : 0);
}
