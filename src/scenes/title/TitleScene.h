// The title: login, terms, loading of all data, and on to the lobby.
#pragma once
#include "core/SceneSingleton.h"

class AudioListener;
class AudioSource;
class Button;
class ClipPlayer;
class Label;
class ScrollView;
class UITitleController;

enum class TitleState { None, WaitUser, LoadData, Success };

class TitleScene : public SceneSingleton<TitleScene> {
public:
    void StartScene() override;
    void SetState(TitleState state);
    TitleState GetState() const { return state_; }
    void OnDataLoading(int done, int total);
    void OnDataFailed(); // Runs when the player's file can't be read, and offers to try again.
    bool OnBackKey() override;

    // A dialog with one button, or with two when it asks. The texts are keys of the built-in table.
    void ShowNotice(bool ask, std::string_view text, std::string_view title, const Action& onConfirm);
    void ShowAsk(std::string_view text, std::string_view title, std::string_view okay, std::string_view cancel,
                 const Delegate<void(bool)>& onResult);

    void ShowDownloadPopup(int64_t size); // Asks before new content is taken. The size is in bytes; 0: unknown.

    void OnCreated() override;
    void OnClicked_Login();
    void OnClicked_Agreement();
    void OnClicked_ExitTerm();
    void OnClicked_NoticeConfirm();
    void OnClicked_NoticeCancel();
    void OnClicked_NoticeClose();
    void OnClicked_Download();
    void OnClicked_DownloadClose(); // The game's own content does until the next start.

private:
    void SetUpSounds();
    void ChooseTitleController();
    void LocalizeTexts();
    void SetLoginButtonVisible(bool show);
    Sequence PlayIntro();
    void StartLoadData();
    void LoadData();
    Sequence TakePatch();
    void EnterGame();
    void GoToLobby();
    void ShowAgreed();
    Sequence SwellUp(Ref<SceneObject> body);
    void CloseNotice(bool isConfirmed);
    void PlayTouchSound();

    Ref<Button> buttonLogin;
    Ref<AudioListener> audioListener; // Needed until the sound manager has its own.
    Ref<AudioSource> audioSource, audioSourceTouch;
    Ref<ClipPlayer> titleAnimation;                // Plays Intro at the first start, then Login.
    Ref<SceneObject> objWhiteSprite, objAgeRating; // Shown at the first start; shown on Korean systems.
    Ref<SceneObject> objPopupNotice, objPopupNoticeBody, objPopupConfirm, objPopupAsk;
    Ref<Label> labelNoticeTitle, labelNoticeDesc, labelNoticeConfirm, labelNoticeOkay, labelNoticeCancel;
    Ref<SceneObject> objDownloadPopup, objDownloadPopupBody;
    Ref<Label> labelDownloadSize;
    Ref<SceneObject> objAgreementPopup;
    Ref<Label> labelAgreement;
    Ref<ScrollView> scrollAgreement;
    std::vector<Ref<SceneObject>> arrayButton; // Before and after the player has agreed.
    Ref<UITitleController> titleController;
    MaybeRef<UITitleController> eventTypeATitleController, eventTypeBTitleController;

    TitleState state_ = TitleState::None;
    Ref<UITitleController> controller_;
    Action onConfirm_;
    Delegate<void(bool)> onResult_;

    DESCRIBE(TitleScene, SceneSingleton<TitleScene>, buttonLogin, audioListener, audioSource, audioSourceTouch,
             titleAnimation, objWhiteSprite, objAgeRating, objPopupNotice, objPopupNoticeBody, objPopupConfirm,
             objPopupAsk, labelNoticeTitle, labelNoticeDesc, labelNoticeConfirm, labelNoticeOkay, labelNoticeCancel,
             objDownloadPopup, objDownloadPopupBody, labelDownloadSize, objAgreementPopup, labelAgreement,
             scrollAgreement, arrayButton, titleController, eventTypeATitleController, eventTypeBTitleController,
             OnClicked_Login, OnClicked_Agreement, OnClicked_ExitTerm, OnClicked_NoticeConfirm, OnClicked_NoticeCancel,
             OnClicked_NoticeClose, OnClicked_Download, OnClicked_DownloadClose)
};
