/*
 * Leads the player from the title to the lobby through the states of SetState: WaitUser offers the
 * login, LoadData takes new content and loads, Success enters the game. The terms must be agreed
 * to before loading starts, and the question about a patch comes in between. A fault in opening,
 * loading or entering ends in OnDataFailed, whose notice leads back to StartScene. All notices
 * share one popup and its two callbacks, onConfirm_ and onResult_, so one notice replaces another.
 */
#include "scenes/title/TitleScene.h"
#include "core/GameManager.h"
#include "core/SceneLoadingManager.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Tween.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Application.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Scrolling.h"
#include "rules/events/ServerEvents.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/passes/WishLamps.h"
#include "rules/service/LocalSchedule.h"
#include "rules/StartChecks.h"
#include "scenes/title/UITitleController.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "ui/Parts.h"
#include "userdata/UserData.h"
#include "util/BuildPatchInfo.h"
#include "util/Language.h"
#include "util/LocalPrefs.h"
#include "util/TimeStamp.h"

DESCRIBED(TitleScene)

namespace {
// False while the data isn't open, as the account id can't be asked for then.
bool IsFirstStart() { // The account gets its id when the title is passed.
    return GameManager::IsPlayerDataOpen() && UserData::GetAccountId().empty();
}
}

void TitleScene::OnCreated() {
    SceneSingleton::OnCreated();
    SetUpSounds();
    ChooseTitleController();
    SetLoginButtonVisible(false);
    LocalizeTexts();
    SetShown(objPopupNotice, false);
    SetShown(objDownloadPopup, false);
    SetShown(objAgreementPopup, false);
    // Matches the intro, which StartScene plays under the same condition.
    SetShown(objWhiteSprite, IsFirstStart());
    SetShown(objAgeRating, Application::SystemLanguage() == Language::Korean);
    BuildPatchInfo::LoadBuildData();
    BuildPatchInfo::UseContentPatch();
}

// There is no sound manager before the tables are loaded.
void TitleScene::SetUpSounds() {
    if (audioSource) {
        audioSource->SetVolume(SoundManager::VolumeFromLevel(LocalPrefs::GetMusicLevel()));
        audioSource->SetEnabled(!LocalPrefs::IsBGMuted());
    }
    if (audioSourceTouch) {
        audioSourceTouch->SetVolume(SoundManager::VolumeFromLevel(LocalPrefs::GetEffectLevel()));
        audioSourceTouch->SetMuted(LocalPrefs::IsEffectMuted());
    }
}

// Hides all the title pictures, then picks one by the event kept in the local preferences and the
// device's clock, as no tables are loaded yet.
void TitleScene::ChooseTitleController() {
    const Ref<UITitleController> all[] = {titleController, eventTypeATitleController, eventTypeBTitleController};
    for (const auto& controller : all)
        if (controller) controller->GetObject()->SetActive(false);

    const auto event = LocalPrefs::GetTitleEvent();
    const int now = TimeStamp::GetDeviceNow();
    // Both ends count: an event from 100 to 200 still runs at 200.
    const bool isRunning = event && event->StartTime <= now && now <= event->EndTime;
    if (isRunning) controller_ = event->GroupId == 1 ? eventTypeATitleController : eventTypeBTitleController;
    // Also covers a running event whose own controller isn't set.
    if (!controller_) controller_ = titleController;
    if (!controller_) return;
    controller_->LoadTexts();
    controller_->GetObject()->SetActive(true);
}

void TitleScene::LocalizeTexts() {
    // Labels without a key keep the text they have.
    for (Label* label : GetObject()->GetAllBelow<Label>(true))
        if (!label->KeyText().empty()) label->SetText(TableManager::GetBuiltInText(label->KeyText()));
}

void TitleScene::SetLoginButtonVisible(bool show) {
    buttonLogin->GetObject()->SetActive(show);
    if (show && titleAnimation) titleAnimation->Play("Login");
}

// ---- From state to state ----

void TitleScene::StartScene() {
    // Each retry comes through here again, so the data is opened anew before anything else.
    if (!GameManager::OpenPlayerData()) return OnDataFailed();
    if (controller_) controller_->ShowUpdate();
    AnalyticsEvents::RaiseInstall();
    SetLoginButtonVisible(false);
    if (IsFirstStart())
        StartSequence(PlayIntro());
    else
        SetState(TitleState::WaitUser);
}

Sequence TitleScene::PlayIntro() {
    // If the clip can't be played, the login appears at once.
    if (titleAnimation && titleAnimation->Play("Intro"))
        co_await Until([this] { return !titleAnimation->IsPlaying("Intro"); });
    SetState(TitleState::WaitUser);
}

// Each state starts its own work right here, and that work may set the next state before this call
// returns.
void TitleScene::SetState(TitleState state) {
    state_ = state;
    switch (state) {
    case TitleState::None: return StartScene();
    case TitleState::WaitUser:
        if (controller_) controller_->HideUpdate(), controller_->SetDownloadVisible(false);
        return SetLoginButtonVisible(true);
    case TitleState::LoadData: return StartLoadData();
    case TitleState::Success: return EnterGame();
    }
}

void TitleScene::StartLoadData() {
    SetLoginButtonVisible(false);
    // With a patch waiting, LoadData runs only after the popup is answered, whichever the answer
    // is.
    BuildPatchInfo::HasNewPatch() ? ShowDownloadPopup(BuildPatchInfo::GetPatchSize()) : LoadData();
}

void TitleScene::LoadData() {
    // Done in OnCreated too, but the player may have taken a patch since.
    BuildPatchInfo::UseContentPatch();
    // Shows the bar at its start before the first report of progress arrives.
    OnDataLoading(0, 0);
    // Both handlers are set before loading starts, so that no early report or fault is missed.
    GameManager::onDataLoading.Set({this, &TitleScene::OnDataLoading});
    GameManager::onDataFailed.Set({this, &TitleScene::OnDataFailed});
    GameManager::StartDataLoading({this, [this] { SetState(TitleState::Success); }},
                                  {this, [this] {
                                       if (audioListener) audioListener->SetEnabled(false);
                                   }});
}

void TitleScene::OnDataLoading(int done, int total) {
    if (!controller_) return;
    controller_->SetDownloadVisible(true);
    controller_->ResetDownloadText();
    controller_->SetProgress(done, total);
}

void TitleScene::EnterGame() try {
    // From here on IsFirstStart is false, so a retry after a later fault skips the intro.
    // GoToLobby needs the id as well, to store it as the last account.
    if (UserData::GetAccountId().empty()) UserData::SetAccountId(UserData::GetDeviceId());
    LocalSchedule::Feed();
    StartChecks::Run();
    WishLamps::Load();
    ServerEvents::StartTimers();
    GoToLobby();
} catch (const std::exception& error) {
    // Catches what any step above throws, so the player gets the notice with a retry.
    GameManager::ReportDataError("the player's state can't be brought up to date", error);
    OnDataFailed();
}

void TitleScene::GoToLobby() {
    LocalPrefs::SetLastAccountId(UserData::GetAccountId());
    constexpr float fadeSeconds = 0.3f; // The screen is gone as soon as the loading screen covers it.
    if (audioSource) StartSequence(SoundManager::FadeOut(audioSource, fadeSeconds));
    SceneLoadingManager::ChangeScene(SceneType::Lobby);
}

void TitleScene::OnDataFailed() {
    const std::string_view fault = GameManager::GetDataFault();
    // Fills the whole popup first. The lines below replace its text, callback and button, and
    // would be overwritten if they came before it.
    ShowNotice(false, fault, BuiltInKey::DataErrorTitle, {});
    // The fault's text has a place for the data folder, which ShowNotice doesn't fill in.
    labelNoticeDesc->SetText(Text::Format(TableManager::GetBuiltInText(fault), Application::DataFolder().string()));
    // Either answer tries again, also that of the back key: nothing else can be done here.
    onResult_ = {this, [this](bool) { StartScene(); }};
    labelNoticeConfirm->SetText(TableManager::GetBuiltInText(BuiltInKey::Retry));
}

// The topmost popup is answered first: a notice is cancelled, and the download is declined, which
// goes on to loading. The question whether to quit comes only in WaitUser; during loading the key
// does nothing.
bool TitleScene::OnBackKey() {
    if (objPopupNotice->IsActiveSelf())
        OnClicked_NoticeClose();
    else if (objDownloadPopup->IsActiveSelf())
        OnClicked_DownloadClose();
    else if (state_ == TitleState::WaitUser)
        ShowNotice(true, BuiltInKey::QuitText, BuiltInKey::QuitTitle, &Application::Quit);
    return true;
}

// ---- Terms ----

void TitleScene::OnClicked_Login() {
    PlayTouchSound();
    // Terms agreed to earlier aren't shown again.
    if (LocalPrefs::IsTermsAgreed()) return SetState(TitleState::LoadData);
    labelAgreement->SetText("\n" + TableManager::GetBuiltInText(BuiltInKey::Terms)); // The first row is empty.
    ShowAgreed();
    objAgreementPopup->SetActive(true);
    scrollAgreement->ResetPosition();
}

void TitleScene::ShowAgreed() {
    const bool isAgreed = LocalPrefs::IsTermsAgreed();
    SetShown(arrayButton.at(0), !isAgreed);
    SetShown(arrayButton.at(1), isAgreed);
}

void TitleScene::OnClicked_Agreement() {
    // The flag is turned before OnClicked_ExitTerm reads it, so agreeing closes the popup and
    // starts loading with one click.
    LocalPrefs::SetTermsAgreed(!LocalPrefs::IsTermsAgreed());
    ShowAgreed();
    OnClicked_ExitTerm();
}

void TitleScene::OnClicked_ExitTerm() {
    PlayTouchSound();
    objAgreementPopup->SetActive(false);
    // Without agreement the state stays WaitUser, and the login button can open the terms again.
    if (LocalPrefs::IsTermsAgreed()) SetState(TitleState::LoadData);
}

// ---- Notices ----

void TitleScene::ShowNotice(bool ask, std::string_view text, std::string_view title, const Action& onConfirm) {
    // ShowAsk sets up two buttons and clears onConfirm_, so the choice of buttons and the callback
    // must follow it.
    ShowAsk(text, title, BuiltInKey::Okay, BuiltInKey::Cancel, {});
    objPopupAsk->SetActive(ask);
    objPopupConfirm->SetActive(!ask);
    onConfirm_ = onConfirm;
}

// Takes keys of built-in texts, not the texts themselves. The answer goes to onResult, true for
// the confirming button and false for cancel or close.
void TitleScene::ShowAsk(std::string_view text, std::string_view title, std::string_view okay, std::string_view cancel,
                         const Delegate<void(bool)>& onResult) {
    labelNoticeTitle->SetText(TableManager::GetBuiltInText(title));
    labelNoticeDesc->SetText(TableManager::GetBuiltInText(text));
    labelNoticeOkay->SetText(TableManager::GetBuiltInText(okay));
    labelNoticeCancel->SetText(TableManager::GetBuiltInText(cancel));
    labelNoticeConfirm->SetText(TableManager::GetBuiltInText(BuiltInKey::Okay));
    objPopupAsk->SetActive(true);
    objPopupConfirm->SetActive(false);
    objPopupNotice->SetActive(true);
    StartSequence(SwellUp(objPopupNoticeBody));
    // Removes the callback of an earlier notice, which would otherwise run on this one's
    // confirmation.
    onConfirm_ = nullptr;
    onResult_ = onResult;
}

// Grows the body to 1.15 in 0.15 seconds and lets it settle at 1 in another 0.1.
Sequence TitleScene::SwellUp(Ref<SceneObject> body) {
    TweenScale::Begin(body, 0.15f, Vector3{0.01f, 0.01f, 0.01f}, Vector3{1.15f, 1.15f, 1.15f})->method = Easing::EaseIn;
    co_await Seconds(0.15);
    // The body may have gone during the wait.
    if (body) TweenScale::Begin(body, 0.1f, Vector3{1, 1, 1})->method = Easing::EaseOut;
}

void TitleScene::OnClicked_NoticeConfirm() {
    CloseNotice(true);
}
void TitleScene::OnClicked_NoticeCancel() {
    CloseNotice(false);
}
void TitleScene::OnClicked_NoticeClose() {
    CloseNotice(false);
}

void TitleScene::CloseNotice(bool isConfirmed) {
    PlayTouchSound();
    objPopupNotice->SetActive(false);
    const auto onConfirm = std::exchange(onConfirm_, {}); // Taken out first, because it may open the next notice.
    const auto onResult = std::exchange(onResult_, {});
    // A confirmation runs both callbacks, onConfirm first; a refusal runs only onResult.
    if (isConfirmed) onConfirm();
    onResult(isConfirmed);
}

// ---- New content ----

void TitleScene::ShowDownloadPopup(int64_t size) {
    // The pattern is fetched by the label's key and not from its shown text, which an earlier call
    // may have filled in already.
    const std::string text = TableManager::GetBuiltInText(labelDownloadSize->KeyText());
    labelDownloadSize->SetText(size != 0 ? Text::Format(text, Texts::FormatMegabytes(size)) : "");
    objDownloadPopup->SetActive(true);
    StartSequence(SwellUp(objDownloadPopupBody));
}

void TitleScene::OnClicked_Download() {
    PlayTouchSound();
    objDownloadPopup->SetActive(false);
    StartSequence(TakePatch());
}

void TitleScene::OnClicked_DownloadClose() {
    PlayTouchSound();
    objDownloadPopup->SetActive(false);
    // Declining still loads the game, only without marking the patch as taken.
    LoadData();
}

// Reads all of it first: the game mustn't depend on a file that can't be read.
Sequence TitleScene::TakePatch() {
    constexpr int64_t bytesInFrame = 4'000'000;
    const int64_t total = BuildPatchInfo::GetPatchSize();
    int64_t done = 0, shown = 0;
    if (controller_) controller_->SetDownloadVisible(true);
    try {
        for (const auto& file : BuildPatchInfo::GetPatchFiles()) {
            done += int64_t(Files::Read(file).size);
            // Updates the bar about every 4 MB and lets a frame pass, so that small files don't
            // cost a frame each. Files of 1, 2 and 3 MB out of 6 give sums of 1, 3 and 6, and only
            // the last is shown.
            if (done - shown < bytesInFrame && done < total) continue;
            shown = done;
            if (controller_) controller_->SetSizeProgress(done, total);
            co_await NextFrame();
        }
        // Reached only when every file could be read; an exception skips it, and the patch isn't
        // recorded as taken.
        LocalPrefs::SetTakenPatch(BuildPatchInfo::GetPatchVersion()->Version);
    } catch (const std::exception& error) { // Also that it is too large for the memory.
        Log::Error("the patch can't be taken: {}", error.what());
    }
    // Runs after success and failure alike, so a broken patch doesn't keep the player out.
    LoadData();
}

void TitleScene::PlayTouchSound() {
    if (audioSourceTouch) audioSourceTouch->PlayOnce(audioSourceTouch->Clip());
}
