/*
 * Keeps one JSON text in the user data that holds a start note or, once the stage is won, a win
 * note that repeats the start's fields.
 */
#include "rules/plays/PlayNote.h"
#include "engine/base/JsonRecord.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"

namespace UserData {
void SaveIngameStartNote(int stage, int time, IngameType type) {
    SetIngameStartLog(ToJson(IngameStartInfo{stage, time, int(type)}));
}

void SaveIngameWinNote(const std::string& playKey, const WonPlay& play) {
    // Without a readable start note the win is not noted.
    if (const auto start = GetIngameStartNote()) SetIngameStartLog(ToJson(IngameWinInfo{*start, playKey, play}));
}

std::optional<IngameStartInfo> GetIngameStartNote() {
    return TryFromJson<IngameStartInfo>(GetIngameStartLog());
}

std::optional<IngameWinInfo> GetIngameWinNote() {
    const auto note = TryFromJson<IngameWinInfo>(GetIngameStartLog());
    return note && !note->playKey.empty() ? note : std::nullopt;
}

bool HasIngameStartNote() {
    // Looks at the raw text, so it needn't parse.
    return !GetIngameStartLog().empty();
}

void ClearIngameStartNote() {
    SetIngameStartLog(Texts::DefaultText);
}

void ClearStaleIngameStartNote() {
    if (GetIngameStartNote()) ClearIngameStartNote();
}
}
