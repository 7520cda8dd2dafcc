/*
 * Shows a player's card and, when it is the player's own, opens what can change it. ShowProfile is
 * where the data comes in: it fills labels, pictures and the figure, and own cards reach it from
 * PlayerCards::BuildOwn, also after each profile event. The snapshot before_ serves two ends: its
 * presence marks the card as the own one, and CleanUp compares it with the present state to log a
 * change. Open and CleanUp pair the event listener, while ShowCharacter and ReleaseFigure share
 * figure_ and characterId_.
 */
#include "scenes/lobby/PopupProfile.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/Characters.h"
#include "rules/characters/PlayerCards.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "scenes/lobby/Names.h"
#include "scenes/lobby/PopupNicknameChange.h"
#include "scenes/lobby/PopupProfileEquipment.h"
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
#include "ui/Tooltips.h"
#include "ui/UIBaseTooltip.h"
#include "ui/UIProfile.h"
#include "ui/UISlotCharacter.h"
#include "userdata/Reddots.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"

DESCRIBED(PopupProfile)

namespace {
// Reads the present state at each call, so an early result and a late one can be compared.
ClientLogManager::ShownProfile OwnProfile() {
    return {UserData::GetProfileId(), UserData::GetFrameId(), UserData::GetBackId(), UserData::GetNickname()};
}
}

void PopupProfile::Open(Camera* parentCamera, const Action& onClosed) {
    BasePopup::Open(parentCamera, onClosed);
    // The listener is bound to this object and must be removed with the same pair in CleanUp, or
    // events would go on reaching a closed popup.
    EventBus::AddListener<ProfileChangedEvent>({this, &PopupProfile::OnChangeProfile});
    PlayOpenTween();
}

void PopupProfile::LocalizeTexts() {
    for (const auto& label : arrayLabelLocale) Texts::LocalizeLabel(label);
}

void PopupProfile::CleanUp() {
    EventBus::RemoveListener<ProfileChangedEvent>({this, &PopupProfile::OnChangeProfile});
    ReleaseFigure();
    // Taking the snapshot out also empties it, so the next own card starts a new one and a second
    // CleanUp logs nothing.
    const auto before = std::exchange(before_, {});
    const auto after = OwnProfile();
    const auto all = [](const ClientLogManager::ShownProfile& card) {
        return std::tie(card.nickname, card.frameId, card.imageId, card.backId);
    };
    // Only the net change counts: a frame changed from 3 to 5 and back to 3 writes no log. Another
    // player's card has no snapshot and is skipped.
    if (before && all(*before) != all(after)) ClientLogManager::WriteSetProfileLog(*before, after);
}

// ---- The card ----

void PopupProfile::SetupFor(int) {
    ShowProfile(PlayerCards::BuildOwn());
}

void PopupProfile::ShowProfile(const PMUserProfileDetail& detail) {
    const bool isOwn = detail.accountid() == UserData::GetAccountId();
    // This has to be settled before the rest, since ShowCharacter and RefreshReddot ask IsOwn,
    // which reads before_. An existing snapshot is kept, because a refresh after an edit would
    // otherwise replace the starting state and CleanUp would find no difference.
    if (!isOwn) before_.reset();
    if (isOwn && !before_) before_ = OwnProfile();
    SetShown(objEditNickname, isOwn);
    SetShown(objEditProfile, isOwn);
    // This button leads away to the character scene, so it is not offered while the main scene is
    // Ingame.
    SetShown(objEditCharacter, isOwn && SceneLoadingManager::GetMainSceneType() != SceneType::Ingame);

    ShowNickname(detail.nickname(), Passes::IsRunningUniqueId(detail.passuniqueid()));
    SetShown(labelUniqueId, !detail.accountno().empty());
    labelUniqueId->SetText(Say(OptionText::Account, detail.accountno()));
    profileCard->SetUserProfile(detail);

    // The own background comes from UserData rather than from the message. An id of 0 stands for
    // no choice and gives the default; an id without an active row leaves the picture as it is.
    const int chosen = isOwn ? UserData::GetBackId() : detail.backid();
    const int background = chosen != 0 ? chosen : Table::Profile.GetDefaultBackgroundId();
    if (const auto* row = Table::Profile.TryGetActiveProfileById(background))
        Icons::Show(spriteBackInfo, row->Atlas, row->Icon);

    // Progress is capped at the last open stage: with a maximum of 205 and stage 200 as the last
    // open one, the card shows 200. If no zone holds the stage, both labels keep their text.
    const int stage = std::min(detail.maxstage(), Table::Zone.GetLastOpenStage());
    if (const auto* zone = Table::Zone.TryGetZoneByStage(stage)) {
        labelLastPlayedZone->SetText(Say(MapText::ZoneName, zone->OrderId, Say(zone->Locale)));
        labelLastPlayedStage->SetText(Say(ProfileText::Stage, stage));
    }
    labelTotalStar->SetText(std::to_string(detail.starcount()));
    labelHasCharacterCount->SetText(std::to_string(detail.charactercount()));
    labelAchieveCount->SetText(std::to_string(detail.achievecount()));
    SetShown(objLeague, detail.leaguegrade() != 0);
    labelLeagueLevel->SetText(std::to_string(detail.leaguescore()));
    Icons::ShowLeagueGrade(spriteLeagueGrade, detail.leaguegrade());
    ShowCharacter(detail.maincharacter(), detail.maincharacterlevel());
}

void PopupProfile::ShowNickname(const std::string& nickname, bool hasPass) {
    SetShown(labelNickname, !hasPass);
    SetShown(objPassName, hasPass);
    (hasPass ? labelPassName : labelNickname)->SetText(nickname);
}

void PopupProfile::ShowCharacter(int id, int level) {
    const auto* row = Table::Character.TryGetActiveCharacterById(id);
    // An unknown or inactive character gives way to the default one. If that has no row either, or
    // the grade is missing, the method leaves the character part untouched.
    if (!row) row = Table::Character.TryGetActiveCharacterById(Characters::DefaultId);
    const auto* grade = row ? Table::Grade.TryGetGradeById(row->Grade) : nullptr;
    if (!grade) return;
    // From here on the id is that of the row really shown, so the saved level and the comparison
    // with characterId_ fit the default character too.
    id = row->Id;
    const auto* block = IsOwn() ? UserData::SavedCharacter::GetSavedCharacter(id) : nullptr;
    // The own card prefers the saved level to the one passed in. The floor of 1 means that a level
    // of 0 is shown as 1.
    labelCharacterLevel->SetText(Say(ProfileText::Level, std::max(block ? block->level : level, 1)));
    labelCharacterGrade->SetText(Say(grade->Locale));
    if (const auto color = Color::Parse("#" + grade->ReferenceColor)) spriteCharacterGradeBG->SetColor(*color);
    // Grades count from 1 and the list from 0, so grade 3 shows the entry at index 2.
    for (int i = 0; i < int(textureGradeBody.size()); ++i) SetShown(textureGradeBody[i], i == row->Grade - 1);
    row->IsBase() ? SetShown(skinGrade, false) : skinGrade->SetGrade(row->Grade);
    RefreshReddot();
    // The same character keeps its figure and its running animation; only the level, grade and red
    // dot above are renewed.
    if (std::exchange(characterId_, id) == id) return;

    labelCharacterName->SetText(SayInOneLine(row->Locale));
    ReleaseFigure();
    // ReleaseFigure has just set this to 0, so it must be stored again, or the next refresh would
    // spawn the same figure anew.
    characterId_ = id;
    figure_ =
        Figures::Spawn(row->ChrPrefabs, transformCharacterPosition,
                       {.scale = TableManager::GetConstFloat(ConstKey::ProfileFigureScale, 1), .hasSounds = true});
    if (!figure_) return;
    figure_->SetSortingLayer(EnumText(SortingLayer::UIFigure));
    figure_->PlayLooping(CharacterAniState::Front_Idle);
}

void PopupProfile::ReleaseFigure() {
    // With 0 here, the next ShowCharacter spawns a figure even for the character that was shown
    // last.
    characterId_ = 0;
    Figures::Return(figure_);
}

void PopupProfile::RefreshReddot() {
    profileCard->SetReddot(IsOwn() && UserData::HasReddotOfType(ReddotType::Profile));
}

void PopupProfile::OnChangeProfile() {
    // The event tells of the own profile, so another player's card on show must not be replaced by
    // it.
    if (IsOwn()) ShowProfile(PlayerCards::BuildOwn());
}

// ---- What changes it ----

template <class T> T* PopupProfile::Edit(PopupId kind) {
    if (!IsOwn()) return nullptr;
    SoundManager::PlayButtonSound();
    return PopupScene::Open<T>(kind, {this, &PopupProfile::RefreshReddot});
}

void PopupProfile::OnClicked_ChangeNickname() {
    Edit<PopupNicknameChange>(PopupId::NicknameChange);
}
void PopupProfile::OnClicked_EquipProfile() {
    if (auto* popup = Edit<PopupProfileEquipment>(PopupId::ProfileEquipment))
        popup->ShowTab(PopupProfileEquipment::ProfileEquipmentTab::Image);
}
void PopupProfile::OnClicked_EditBG() {
    if (auto* popup = Edit<PopupProfileEquipment>(PopupId::ProfileEquipment))
        popup->ShowTab(PopupProfileEquipment::ProfileEquipmentTab::Background);
}

void PopupProfile::OnClicked_EditZentil() {
    if (!IsOwn()) return;
    SoundManager::PlayButtonSound();
    // Noted before the scene changes. The callback captures only this flag and calls a static
    // method, so it does not need this popup to exist when the player returns.
    const bool wasStageChosen = PopupScene::IsActive(PopupId::StageStart);
    SceneEscapeEventManager::Open(SceneType::Character, {},
                                  [wasStageChosen] { OnReturnFromCharacters(wasStageChosen); });
}

void PopupProfile::OnReturnFromCharacters(bool wasStageChosen) {
    const int stageId = UserData::GetCurrentStageId();
    const bool isNight = UserData::IsNightMode();
    // The stage popup is opened first, so that the profile comes after it. It is left out when the
    // lobby is not shown or the current stage has no row; the profile is opened in either case.
    if (wasStageChosen && SceneLoadingManager::IsSceneShown(SceneType::Lobby) &&
        Table::IngameStage.TryGetIngameStageById(stageId))
        PopupStageStart::OpenFor(isNight ? IngameType::Night : IngameType::Normal);
    if (auto* profile = PopupScene::Open<PopupProfile>(PopupId::Profile)) profile->ShowProfile(PlayerCards::BuildOwn());
}

void PopupProfile::OnClicked_ZentilTooltip() {
    SoundManager::PlayButtonSound();
    UIBaseTooltip* tooltip = Tooltips::Spawn(transformTooltip);
    if (!tooltip) return;
    tooltip->SetupText(GetParentCamera(), TooltipArrow::UpRight, Say(ProfileText::Friend));
    PopupScene::ShowTooltip(tooltip);
}
