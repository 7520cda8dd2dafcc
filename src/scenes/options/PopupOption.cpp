/*
 * Connects the sliders, labels and buttons of the options with the stored preferences, the sound
 * and other popups. SetupFor puts the stored volumes on the sliders; after that a move by the
 * player runs through LevelOf to a whole level, which is stored and also sets the volume.
 * ShowState greys the two story buttons by the same tests that their taps make again. The other
 * taps open a popup, fill the shared text popup through OpenText, or act at once, as the copying
 * of the account number does.
 */
#include "scenes/options/PopupOption.h"
#include "core/Lessons.h"
#include "core/SoundManager.h"
#include "engine/base/Files.h"
#include "engine/content/Content.h"
#include "engine/device/Application.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/stages/PlayState.h"
#include "scenes/lobby/Names.h"
#include "scenes/lobby/StoryPopups.h"
#include "scenes/options/Names.h"
#include "scenes/options/UISimpleSlider.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "ui/Notices.h"
#include "ui/Parts.h"
#include "ui/PopupNotification.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/BuildPatchInfo.h"
#include "util/LocalPrefs.h"

DESCRIBED(PopupOption)

namespace {
constexpr int VolumeStops = 5; // For six levels: the last stop is 5, and none is 4.

// Turns the slider's range of 0 to 1 into a level by whole-number division: the five stops 0,
// 0.25, 0.5, 0.75 and 1 become 25 / 20 and so on, thus 0, 1, 2, 3 and 5. Rounding comes first, so
// that a product just below 100 still gives 5.
int LevelOf(float value) {
    return Maths::Clamp(Maths::Round(value * 100) / 20, 0, 5);
}

// Used for the look in ShowState and again in OnClicked_Epilogue. The grey button still takes
// taps, so the test in the handler is the real lock.
bool IsEpilogueOpen() {
    return PlayState::IsPastLastOpenStage();
}
bool IsNightStoryOpen() {
    return PlayState::IsNightModeUnlocked() && PlayState::IsAllNightStagesCleared();
}

// Grey, but it takes the tap, which says why.
void ShowLocked(const SceneObject& button, bool isLocked) {
    // The flag is passed on in both cases, so the next ShowState after a story opens also takes
    // the grey away.
    for (SpriteWidget* sprite : button.GetAllBelow<SpriteWidget>(true)) sprite->SetDisabledLook(isLocked);
    for (Label* label : button.GetAllBelow<Label>(true)) label->SetDisabledLook(isLocked);
}

void ShowText(std::string_view key) {
    PopupScene::ShowToast(Say(key));
}
}

void PopupOption::OnCreated() {
    sliderEffectVolume->SetCallback({this, &PopupOption::OnChange_EffectVolume});
    sliderBGVolume->SetCallback({this, &PopupOption::OnChange_BGVolume});
}

void PopupOption::SetupFor(int) {
    // Belongs here and not in ShowState, which may run again while the player is dragging.
    ShowVolumes();
    PlayOpenTween();
}

void PopupOption::ShowState() {
    ShowLocked(*buttonEpilogue, !IsEpilogueOpen());
    ShowLocked(*buttonCookie, !IsNightStoryOpen());
}

void PopupOption::CleanUp() {
    PopupScene::ReleaseToast();
    StopSequence(toast_);
    // A sequence that is stopped halfway may leave its label on, and the old line would then stand
    // there at the next opening.
    labelToastMessage->GetObject()->SetActive(false);
}

void PopupOption::ShowToastMessage(std::string_view key) {
    // While one line is showing, a further one is dropped and not queued.
    if (toast_) return;
    Texts::SetLocaleText(labelToastMessage, key);
    StartSequence(toast_, ShowNotice(labelToastMessage->GetObject(), 2));
}

void PopupOption::LocalizeTexts() {
    for (const auto& label : arrayLabelLocaleText) Texts::LocalizeLabel(label);
    // For texts with a value inside them, which LocalizeLabel is not given. They are put together
    // anew whenever the texts are localized.
    const auto fill = [](Label& label, std::string_view key, const std::string& value) {
        label.SetText(Say(key, value));
    };
    fill(*labelAccountID, OptionText::Account, UserData::GetAccountNo());
    fill(*labelCurrentVersion, OptionText::Version, BuildPatchInfo::GetVersionText());
}

// ---- Volumes ----

// Only once: some levels lie between two stops, so the handle would leave the finger.
void PopupOption::ShowVolumes() {
    const auto show = [](UISimpleSlider& slider, bool isMuted, int level) {
        slider.SetNumberOfSteps(VolumeStops);
        // Muted shows as 0, whatever level is stored. The false keeps this silent: if it were
        // reported, the stop would be written back as the level, and a stored 4, which no stop
        // yields, would be lost.
        slider.SetValue(SoundManager::VolumeFromLevel(isMuted ? 0 : level), false);
    };
    show(*sliderEffectVolume, LocalPrefs::IsEffectMuted(), LocalPrefs::GetEffectLevel());
    show(*sliderBGVolume, LocalPrefs::IsBGMuted(), LocalPrefs::GetMusicLevel());
}

void PopupOption::OnChange_EffectVolume(float value) {
    // The level and not the raw value feeds all three calls: 0.25 becomes level 1, and the volume
    // set is VolumeFromLevel(1), which the slider is also given at the next opening. Level 0
    // raises the mute flag as well, and ShowVolumes looks at that flag before the level.
    const int level = LevelOf(value);
    SoundManager::SetEffectVolumeLevel(level);
    LocalPrefs::SetEffectMuted(level < 1);
    SoundManager::SetEffectVolume(SoundManager::VolumeFromLevel(level));
}
void PopupOption::OnChange_BGVolume(float value) {
    const int level = LevelOf(value);
    SoundManager::SetMusicVolumeLevel(level);
    LocalPrefs::SetBGMuted(level < 1);
    SoundManager::SetMusicVolume(SoundManager::VolumeFromLevel(level));
}

// ---- Other popups ----

void PopupOption::OnClicked_Language() {
    SoundManager::PlayButtonSound();
    PopupScene::Show(PopupId::OptionLanguage);
}
void PopupOption::OnClicked_Credit() {
    SoundManager::PlayButtonSound();
    PopupScene::Show(PopupId::OptionCredit);
}
void PopupOption::OnClicked_Accessibility() {
    SoundManager::PlayButtonSound();
    PopupScene::Show(PopupId::OptionAccessibility);
}
void PopupOption::OnClicked_GoodsInfo() {
    SoundManager::PlayButtonSound();
    PopupScene::Show(PopupId::GoodsInfo);
}
void PopupOption::OnClicked_Notification() {
    SoundManager::PlayButtonSound();
    if (auto* popup = PopupScene::Open<PopupNoticeList>(PopupId::NoticeList, {}, true)) popup->ShowNotices();
}

// ---- Texts ----

void PopupOption::OpenText(std::string_view titleKey, const std::string& text) {
    SoundManager::PlayButtonSound();
    // The popup is opened first and filled afterwards; if Open returns null, there is nothing to
    // fill.
    if (auto* popup = PopupScene::Open<PopupNotification>(PopupId::Notification, {}, true))
        popup->SetupText(titleKey, text);
}
void PopupOption::OnClicked_Operation() {
    OpenText(OptionText::Rules, Say(OptionText::RulesBody));
}
void PopupOption::OnClicked_Service() {
    OpenText(OptionText::Terms, TableManager::GetBuiltInText(BuiltInKey::Terms)); // The same text as on the title.
}
void PopupOption::OnClicked_Help() {
    OpenText(OptionText::Help, Say(OptionText::HelpBody));
}
void PopupOption::OnClicked_Privacy() {
    OpenText(OptionText::Privacy, Say(OptionText::PrivacyBody));
}
void PopupOption::OnClicked_OpenSourceLicense() {
    // The body has no locale key: it is read from the content folder at each tap.
    OpenText(OptionText::Licences, std::string(Files::Read(Content::Folder() / "credits.txt").Text()));
}

void PopupOption::OnClicked_CopyAccount() {
    SoundManager::PlayButtonSound();
    // The bare number is copied, without the words around it in labelAccountID.
    Application::SetClipboard(UserData::GetAccountNo());
    ShowText(OptionText::Copied);
}

// ---- Stories ----

void PopupOption::OnClicked_Intro() {
    SoundManager::PlayButtonSound();
    Lessons::Get().PlayIntro();
}

void PopupOption::OnClicked_Epilogue() {
    SoundManager::PlayButtonSound();
    if (!IsEpilogueOpen()) return ShowText(LobbyText::StoryLocked);
    // This popup's PlayOpenTween goes along as a callback. The story is started only if a popup
    // comes back.
    if (auto* story =
            PopupScene::OpenOrGoOn<PopupEpilogue>(PopupId::Epilogue, {this, &PopupOption::PlayOpenTween}, true))
        story->StartStory();
}
void PopupOption::OnClicked_Cookie() {
    SoundManager::PlayButtonSound();
    if (!IsNightStoryOpen()) return ShowText(LobbyText::NightStoryLocked);
    if (auto* story =
            PopupScene::OpenOrGoOn<PopupNightCookie>(PopupId::NightCookie, {this, &PopupOption::PlayOpenTween}, true))
        story->StartStory();
}
