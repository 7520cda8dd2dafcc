/*
 * Presents one character, in its base form or in a costume, with figure, grade and ability, and
 * can lead on to the character page. Setup settles the two ids, spawns the figure and starts the
 * timed reveal, while ShowState fills the widgets from those ids. Until the reveal is over,
 * isRevealing_ makes taps, the back key and the equip button do nothing.
 */
#include "scenes/rewards/PopupRewardCharacter.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SoundManager.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Characters.h"
#include "scenes/characters/CharacterScene.h"
#include "scenes/rewards/Names.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "ui/CharacterLooks.h"
#include "ui/FigureObject.h"
#include "ui/Parts.h"
#include "ui/UICharacterAbilityStat.h"
#include "util/GameEvents.h"
#include "util/ItemKinds.h"

DESCRIBED(PopupRewardCharacter)
DESCRIBED(PopupPurchaseSkinInfo)

namespace {
// Both are counted from the start of the clip, so Reveal waits 0.7 s and then only the difference,
// 2 - 0.7 = 1.3 s.
constexpr float FigureComes = 0.7f, RevealEnds = 2; // Seconds in the clip of the opening.
}

void PopupRewardCharacter::Setup(int characterId, bool canEquip) {
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    // Leaves before HoldScreen, so a character without an active row neither silences the music
    // nor hides the scene.
    if (!row) return OnClose();
    HoldScreen(RewardSound::RevealShimmer);
    shownId_ = characterId;
    // For a costume this is the id of its friend. Reveal takes equal ids as the sign that a
    // friend, not a costume, is shown.
    characterId_ = row->ReferenceId;
    canEquip_ = canEquip;
    ShowFigure();
    PlayOpenTween();
    StartSequence(Reveal());
}

void PopupRewardCharacter::ShowState() {
    const auto* row = Table::Character.TryGetActiveCharacterById(shownId_);
    if (!row) return;
    labelName->SetText(TableManager::GetLocaleText(row->Locale));
    // Only a costume can lack its wearer; a base character is not asked.
    const bool isAbsent = !row->IsBase() && !Characters::IsThere(characterId_);
    // The test is stricter for a friend, whose button goes as soon as a stage is shown at all. A
    // costume loses it only if the stage is the main scene.
    const bool isAmidStage = row->IsBase() ? SceneLoadingManager::IsSceneShown(SceneType::Ingame)
                                           : SceneLoadingManager::GetMainSceneType() == SceneType::Ingame;
    const bool hasButton = canEquip_ && !isAbsent && !isAmidStage;
    SetShown(objEquipButton, hasButton);
    SetShown(labelIntroduce, !hasButton); // Where the button would stand.
    labelIntroduce->SetText(TableManager::GetLocaleText(row->Desc));
    labelAquire->SetText(
        Say(row->IsBase() ? fmt::format(ResultText::Came, int(row->AcquireType)) : row->LocaleAcquire));
    // Grades count from 1 and the lists from 0: grade 3 shows entry 2 and hides the others. A
    // grade beyond a list shows none of its entries.
    for (int i = 0; i < int(objGradeBg.size()); ++i) SetShown(objGradeBg[size_t(i)], i == row->Grade - 1);
    for (int i = 0; i < int(labelGradeText.size()); ++i) SetShown(labelGradeText[size_t(i)], i == row->Grade - 1);
    ShowAbility();
}

void PopupRewardCharacter::ShowAbility() {
    // Starts from the friend's own ability, even if a costume is shown; that of the costume is put
    // on top further down.
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId_);
    const auto* ability = row ? Table::CharacterAbility.TryGetCharacterAbilityById(row->Ability) : nullptr;
    SetShown(labelAbility, ability);
    SetShown(spriteAbility, ability);
    // All marks go off before the early return, so a character without an ability keeps none from
    // an earlier showing.
    for (const auto& mark : objBonusStageType) SetShown(mark, false);
    if (!ability) return;
    spriteAbility->SetSpriteName(ability->Icon);
    std::string text = CharacterLooks::DescribeAbility(characterId_, Characters::GetOwnedLevel(characterId_));
    // Not checked for null, because ShowState calls this only after it has found the same row.
    const auto* costume = Table::Character.TryGetActiveCharacterById(shownId_);
    const auto* more =
        costume->IsBase() ? nullptr : Table::CharacterAbility.TryGetCharacterAbilityById(costume->Ability);
    // The costume's ability counts at level 1 and takes the first line; the friend's own, at its
    // owned level, follows below.
    if (more) text = CharacterLooks::GetAbilityText(*more, more->GetStatByLevel(1)) + "\n" + text;
    labelAbility->SetText(text);
    for (const IngameType type : row->BonusIngameType) {
        const size_t mark = size_t(BonusIconOf(type));
        const bool isTold = type != IngameType::Tower || !costume->IsBase(); // Of towers with a costume alone.
        if (isTold && mark < objBonusStageType.size()) SetShown(objBonusStageType[mark], true);
    }
    gridSkillInfo->RepositionNow();
}

void PopupRewardCharacter::ShowFigure() {
    // Gives back the figure of an earlier Setup first, so the popup holds one at most.
    Figures::Return(figure_);
    const auto* row = Table::Character.TryGetActiveCharacterById(shownId_);
    if (!row) return;
    figure_ = Figures::Spawn(row->ChrPrefabs, transCharPos,
                             {.scale = TableManager::GetConstFloat(ConstKey::RevealFigureScale, 1), .hasSounds = true});
    if (!figure_) return;
    figure_->SetSortingLayer(EnumText(SortingLayer::UIFigure));
    figure_->Play(CharacterAniState::Front_Idle);
}

Sequence PopupRewardCharacter::Reveal() {
    isRevealing_ = true;
    SoundManager::PlaySound(RewardSound::Reveal);
    // The button is looked at only after this frame. ShowState decides whether it stands, and
    // Setup does not call that itself.
    co_await NextFrame();
    const bool isFriend = shownId_ == characterId_;
    const auto kind = isFriend ? TutorialGetRewardKind::Character : TutorialGetRewardKind::Skin;
    if (isFriend ? canEquip_ : objEquipButton->IsActiveSelf()) // The lesson about costumes shows the button.
        EventBus::GetEvent<TutorialTriggerEvent>()
            .SetTrigger(TutorialTrigger::GetReward)
            .SetTriggerValue(fmt::format("{},{}", EnumText(kind), shownId_))
            .Raise();
    co_await Seconds(FigureComes);
    SoundManager::PlaySound(RewardSound::FriendMoves);
    co_await Seconds(RevealEnds - FigureComes);
    isRevealing_ = false;
}

void PopupRewardCharacter::OnClicked_Equip() {
    if (isRevealing_) return;
    SoundManager::PlayButtonSound();
    const bool isCostume = Characters::WearCostume(shownId_);
    const SceneParam page{int(CharacterScene::ViewType::CharacterDetail), characterId_, isCostume};
    OnClose();
    SceneEscapeEventManager::Open(SceneType::Character, page);
}

void PopupRewardCharacter::OnClicked_Bg() {
    if (!isRevealing_) RewardPopup::OnClicked_Bg();
}
void PopupRewardCharacter::OnBackKey() {
    if (!isRevealing_) RewardPopup::OnBackKey();
}

void PopupRewardCharacter::CleanUp() {
    // This stops the sequences, perhaps in the middle of Reveal, which then never reaches its last
    // line. Hence the flag is cleared here too, or IsRevealPlaying would go on reporting a reveal.
    RewardPopup::CleanUp();
    isRevealing_ = false;
    Figures::Return(figure_);
}
