// Messages and questions: each opens the same dialog, and calls back even if that can't open.
#include "ui/PopupScene.h"
#include "core/Lessons.h"
#include "core/SceneLoadingManager.h"
#include "tables/PopupType.h"
#include "ui/Names.h"
#include "ui/PopupNotify.h"
#include "util/PopupId.h"

namespace {
// Before there are popups the game continues as if the player had agreed. Later, a question that can't be asked counts
// as declined.
void AnswerUnasked(const Action& confirm, const Action& close) {
    // Only confirm runs here, without the close that goes before it in a real popup. If there is
    // no confirm, close runs even before popups are loaded.
    if (!SceneLoadingManager::isPopupSceneLoaded && confirm) return confirm();
    close();
}
}

// Goes straight to OpenInstance, past the checks in Open for lessons and for a kind that is open
// already, so several messages can be open at once. Null tells the caller to answer in the
// player's place.
PopupNotify* PopupScene::OpenMessage(const Action& close) {
    PopupScene* host = SceneLoadingManager::isPopupSceneLoaded ? GetInstance() : nullptr;
    if (!host) return nullptr;
    // Another lesson may follow the skipped one at once. Popups that ask the player something still answer their
    // caller.
    if (Lessons::isPlaying) Lessons::Get().SkipTutorial(true);
    ReleaseToast(); // It would cover the text.
    return As<PopupNotify>(host->OpenInstance(PopupId::Notify, close));
}

PopupNotify* PopupScene::OpenWithButtons(bool hasCancel, std::string_view messageKey, std::string_view titleKey,
                                         const Action& confirm, const Action& close, const FormatArgs& args) {
    if (PopupNotify* popup = OpenMessage(close)) {
        // The popup already runs close when it closes, so the same callback passed as confirm
        // would run twice after Ok. An empty Action takes its place.
        popup->SetupAction(hasCancel, messageKey, titleKey, confirm == close ? Action() : confirm, args);
        return popup;
    }
    AnswerUnasked(confirm, close);
    return nullptr;
}

PopupNotify* PopupScene::OpenNotify(std::string_view messageKey, std::string_view titleKey, const Action& confirm,
                                    const Action& close, const FormatArgs& args) {
    return OpenWithButtons(false, messageKey, titleKey, confirm, close, args);
}
PopupNotify* PopupScene::OpenQuestion(std::string_view messageKey, std::string_view titleKey, const Action& confirm,
                                      const Action& close, const FormatArgs& args) {
    return OpenWithButtons(true, messageKey, titleKey, confirm, close, args);
}

PopupNotify* PopupScene::OpenNotice(int noticeId, const Action& confirm, const Action& close, const FormatArgs& args) {
    const auto* row = Table::PopupNotice.TryGetPopupNoticeById(noticeId);
    // The row picks the form: with ViewCancel there is a Cancel button as in OpenQuestion, without
    // it the popup is like that of OpenNotify.
    return row ? OpenWithButtons(row->ViewCancel, row->DescLocale, row->Titlelocale, confirm, close, args) : nullptr;
}

PopupNotify* PopupScene::OpenNotifyTwoButtons(std::string_view okKey, std::string_view cancelKey,
                                              std::string_view messageKey, std::string_view titleKey,
                                              const Action& confirm, const Action& close, const FormatArgs& args) {
    if (PopupNotify* popup = OpenMessage(close)) {
        // As in OpenWithButtons, a confirm that equals close is left out. Only the button texts
        // are the caller's own.
        popup->SetupTwoButtons(okKey, cancelKey, messageKey, titleKey, confirm == close ? Action() : confirm, args);
        return popup;
    }
    AnswerUnasked(confirm, close);
    return nullptr;
}

PopupNotify* PopupScene::OpenNotifyTwoButtonsResult(std::string_view okKey, std::string_view cancelKey,
                                                    std::string_view messageKey, std::string_view titleKey,
                                                    const ResultCallback& result, const FormatArgs& args) {
    // No close callback is given, because result alone reports both outcomes.
    if (PopupNotify* popup = OpenMessage({})) {
        popup->SetupTwoButtonsResult(result, okKey, cancelKey, messageKey, titleKey, args);
        return popup;
    }
    // Unlike AnswerUnasked, this counts as declined even before popups are loaded, so a caller
    // never gets true for a question that wasn't shown.
    result(false);
    return nullptr;
}

PopupNotify* PopupScene::OpenNotifyResultWithTitle(std::string_view messageKey, std::string_view titleKey,
                                                   const ResultCallback& result, const FormatArgs& args) {
    if (PopupNotify* popup = OpenMessage({})) {
        popup->SetupResult(messageKey, titleKey, result, args);
        return popup;
    }
    // No popup has received result on this path, so it has to be called here, or the caller would
    // wait for an answer.
    result(false);
    return nullptr;
}

PopupNotify* PopupScene::OpenNotifyResult(std::string_view messageKey, const ResultCallback& result,
                                          const FormatArgs& args) {
    return OpenNotifyResultWithTitle(messageKey, PopupText::Notice, result, args);
}
