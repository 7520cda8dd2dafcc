/*
 * Shows a player's card, either the player's own or somebody else's. ShowProfile decides which: it
 * keeps a copy of another's card, but none of the own one, which ShowState builds anew each time
 * so that edits appear. The edit handlers work on the own card only and lead to other popups or to
 * the character scene. ShowProfile also notes the own name and looks in before_, and CleanUp logs
 * them if they differ by then.
 */
#include "scenes/profile/PopupProfile.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/CharacterLog.h"
#include "rules/characters/Characters.h"
#include "rules/characters/PlayerCards.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "scenes/lobby/Names.h"
#include "scenes/options/Names.h"
#include "scenes/profile/Names.h"
#include "scenes/profile/PopupProfileEquipment.h"
#include "scenes/stage/PopupStageStart.h"
#include "tables/Character.h"
#include "tables/Grade.h"
#include "tables/IngameStage.h"
#include "tables/Names.h"
#include "tables/Profile.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "tables/Zone.h"
#include "ui/FigureObject.h"
#include "ui/Icons.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/UIBaseTooltip.h"
#include "ui/UIProfile.h"
#include "ui/UISlotCharacter.h"
#include "userdata/Reddots.h"
#include "userdata/UserData.h"

DESCRIBED(PopupProfile)

namespace {
ClientLogManager::ShownProfile OwnProfile() {
    return {UserData::GetProfileId(), UserData::GetFrameId(), UserData::GetBackId(), UserData::GetNickname()};
}
}

void PopupProfile::LocalizeTexts() {
    for (const auto& label : arrayLabelLocale) Texts::LocalizeLabel(label);
}

void PopupProfile::CleanUp() {
    ReleaseFigure();
    const auto after = OwnProfile();
    // Compares the four values as one tuple. The tuple holds references, so both cards have to
    // outlive the comparison, as before_ and after do. A change that was taken back before closing
    // is not logged.
    const auto all = [](const ClientLogManager::ShownProfile& card) {
        return std::tie(card.nickname, card.frameId, card.imageId, card.backId);
    };
    if (IsOwn() && all(before_) != all(after)) ClientLogManager::WriteSetProfileLog(before_, after);
}

// ---- The card ----

void PopupProfile::SetupFor(int) {
    // The own card is the default; a caller with another card passes it to ShowProfile after
    // opening.
    ShowProfile(PlayerCards::BuildOwn());
}

void PopupProfile::ShowProfile(const PMUserProfileDetail& detail) {
    const bool isOwn = detail.accountid() == UserData::GetAccountId();
    // A copy is needed because the caller's card may be gone by the next ShowState: the gallery,
    // for one, passes a local variable.
    othersCard_ = isOwn ? nullptr : std::make_shared<PMUserProfileDetail>(detail);
    before_ = OwnProfile();
    PlayOpenTween();
}

void PopupProfile::ShowState() {
    const bool isOwn = IsOwn();
    const PMUserProfileDetail detail = isOwn ? PlayerCards::BuildOwn() : *othersCard_;
    SetShown(objEditNickname, isOwn);
    SetShown(objEditProfile, isOwn);
    // Hidden during a stage, as this button leads away to the character scene.
    SetShown(objEditCharacter, isOwn && SceneLoadingManager::GetMainSceneType() != SceneType::Ingame);

    ShowNickname(detail.nickname(), Passes::IsRunningUniqueId(detail.passuniqueid()));
    SetShown(labelUniqueId, !detail.accountno().empty());
    labelUniqueId->SetText(Say(OptionText::Account, detail.accountno()));
    profileCard->SetUserProfile(detail);
    profileCard->SetReddot(isOwn && UserData::HasReddotOfType(ReddotType::Profile));

    // A background of 0 means that none was chosen, and the default one is used. If its row is not
    // active, the picture stays as it was.
    const int chosen = isOwn ? UserData::GetBackId() : detail.backid();
    const int background = chosen != 0 ? chosen : Table::Profile.GetDefaultBackgroundId();
    if (const auto* row = Table::Profile.TryGetActiveProfileById(background))
        Icons::Show(spriteBackInfo, row->Atlas, row->Icon);

    // The card may name a stage beyond the last open one. With 37 on the card and 30 as the last
    // open stage, stage 30 and its zone are shown. If no zone is found, both texts stay unchanged.
    const int stage = std::min(detail.maxstage(), Table::Zone.GetLastOpenStage());
    if (const auto* zone = Table::Zone.TryGetZoneByStage(stage)) {
        labelLastPlayedZone->SetText(Say(MapText::ZoneName, zone->OrderId, Say(zone->Locale)));
        labelLastPlayedStage->SetText(Say(ProfileText::Stage, stage));
    }
    labelTotalStar->SetText(std::to_string(detail.starcount()));
    labelHasCharacterCount->SetText(std::to_string(detail.charactercount()));
    labelAchieveCount->SetText(std::to_string(detail.achievecount()));
    // Grade 0 hides the league part; its score and icon are still filled in, but not seen.
    SetShown(objLeague, detail.leaguegrade() != 0);
    labelLeagueLevel->SetText(std::to_string(detail.leaguescore()));
    Icons::ShowLeagueGrade(spriteLeagueGrade, detail.leaguegrade());
    ShowCharacter(detail.maincharacter(), detail.maincharacterlevel());
}

void PopupProfile::ShowNickname(const std::string& nickname, bool hasPass) {
    // Two labels share the place of the name, and exactly one is shown: the one for pass owners or
    // the plain one.
    SetShown(labelNickname, !hasPass);
    SetShown(objPassName, hasPass);
    (hasPass ? labelPassName : labelNickname)->SetText(nickname);
}

void PopupProfile::ShowCharacter(int id, int level) {
    const auto* row = Table::Character.TryGetActiveCharacterById(id);
    // An id that is unknown or not active falls back to the default character. If that has no row
    // or grade either, the method leaves before it touches a label or the figure.
    if (!row) row = Table::Character.TryGetActiveCharacterById(Characters::DefaultId);
    const auto* grade = row ? Table::Grade.TryGetGradeById(row->Grade) : nullptr;
    if (!grade) return;
    // From here on, id is the character really shown, so the fallback is compared and remembered
    // under its own id.
    id = row->Id;
    const auto* block = IsOwn() ? UserData::SavedCharacter::GetSavedCharacter(id) : nullptr;
    // On the own card the saved level wins over the one passed in. The lowest level shown is 1,
    // even if the card says 0.
    labelCharacterLevel->SetText(Say(ProfileText::Level, std::max(block ? block->level : level, 1)));
    labelCharacterGrade->SetText(Say(grade->Locale));
    if (const auto color = Color::Parse("#" + grade->ReferenceColor)) spriteCharacterGradeBG->SetColor(*color);
    // Grades count from 1 and the list from 0: grade 3 shows only entry 2.
    for (int i = 0; i < int(textureGradeBody.size()); ++i) SetShown(textureGradeBody[i], i == row->Grade - 1);
    row->IsBase() ? SetShown(skinGrade, false) : skinGrade->SetGrade(row->Grade);
    labelCharacterName->SetText(SayInOneLine(row->Locale));
    // ShowState can run again while the card is open. The same character keeps its figure, so its
    // animation doesn't start over.
    if (characterId_ == id) return;
    ReleaseFigure();
    // Set after ReleaseFigure, which puts it to 0.
    characterId_ = id;
    figure_ =
        Figures::Spawn(row->ChrPrefabs, transformCharacterPosition,
                       {.scale = TableManager::GetConstFloat(ConstKey::ProfileFigureScale, 1), .hasSounds = true});
    if (!figure_) return;
    figure_->SetSortingLayer(EnumText(SortingLayer::UIFigure));
    figure_->PlayLooping(CharacterAniState::Front_Idle);
}

void PopupProfile::ReleaseFigure() {
    // With no id remembered, the next ShowCharacter spawns a figure even for the same character.
    characterId_ = 0;
    Figures::Return(figure_);
}

// ---- What changes it ----

void PopupProfile::Edit(PopupId popup, int tab) const {
    // Does nothing on another's card, whatever leads here, so the rule doesn't depend on the
    // buttons being hidden.
    if (!IsOwn()) return;
    SoundManager::PlayButtonSound();
    PopupScene::Show(popup, tab);
}

void PopupProfile::OnClicked_ChangeNickname() {
    Edit(PopupId::NicknameChange);
}
void PopupProfile::OnClicked_EquipProfile() {
    Edit(PopupId::ProfileEquipment, int(PopupProfileEquipment::ProfileEquipmentTab::Image));
}
void PopupProfile::OnClicked_EditBG() {
    Edit(PopupId::ProfileEquipment, int(PopupProfileEquipment::ProfileEquipmentTab::Background));
}

void PopupProfile::OnClicked_EditZentil() {
    if (!IsOwn()) return;
    SoundManager::PlayButtonSound();
    // Noted before the scene changes, because the popup may no longer be open on return. The
    // callback captures this value but not the popup itself, so it doesn't need this object to
    // exist by then.
    const bool wasStageChosen = PopupScene::IsActive(PopupId::StageStart);
    SceneEscapeEventManager::Open(SceneType::Character, {},
                                  [wasStageChosen] { OnReturnFromCharacters(wasStageChosen); });
}

void PopupProfile::OnReturnFromCharacters(bool wasStageChosen) {
    const int stageId = UserData::GetCurrentStageId();
    const bool isNight = UserData::IsNightMode();
    // The stage popup is opened again only if it was there before, the lobby is shown and the
    // current stage has a row. The card is opened after it, which restores the order the player
    // left.
    if (wasStageChosen && SceneLoadingManager::IsSceneShown(SceneType::Lobby) &&
        Table::IngameStage.TryGetIngameStageById(stageId))
        PopupStageStart::OpenFor(isNight ? IngameType::Night : IngameType::Normal);
    PopupScene::Show(PopupId::Profile);
}

void PopupProfile::OnClicked_ZentilTooltip() {
    SoundManager::PlayButtonSound();
    UIBaseTooltip::ShowText(transformTooltip, GetParentCamera(), TooltipArrow::UpRight, Say(ProfileText::Friend));
}
