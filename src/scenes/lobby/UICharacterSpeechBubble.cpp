/*
 * Shows one random line of a character in a bubble for a given time, moved sideways where it would
 * leave the view. SetCharacter has to come first, since an empty list of lines shows nothing. Show
 * and Hide both stop the sequence that runs, so an old line can't hide the bubble of a newer one.
 */
#include "scenes/lobby/UICharacterSpeechBubble.h"
#include "engine/base/Random.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "rules/characters/Characters.h"
#include "tables/Character.h"
#include "tables/Texts.h"
#include "ui/Parts.h"
#include "util/GameIds.h"

DESCRIBED(UICharacterSpeechBubble)

void UICharacterSpeechBubble::OnShown() {
    SetShown(objSpeech, false);
}

void UICharacterSpeechBubble::SetCharacter(int characterId) {
    hello_.clear(), happy_.clear(), sad_.clear();
    const int groupId = Characters::GetGroupId(characterId);
    const auto* group = Table::Character.TryGetActiveCharacterById(groupId);
    if (!group) return;
    const auto* own = characterId == groupId ? nullptr : Table::Character.TryGetActiveCharacterById(characterId);
    // A costume's own row goes first, because FillLines fills only lists that are still empty. The
    // group's row then supplies the moods the costume has no lines for.
    if (own) FillLines(*own);
    FillLines(*group);
}

void UICharacterSpeechBubble::FillLines(const Table::tb_Character& row) {
    if (hello_.empty()) hello_ = row.LocaleHello;
    if (happy_.empty()) happy_ = row.LocaleHappy;
    if (sad_.empty()) sad_ = row.LocaleSad;
}

void UICharacterSpeechBubble::Show(const Lines& lines, float seconds) {
    if (lines.empty()) return;
    StopAllSequences();
    StartSequence(ShowLine(lines[size_t(Random::Range(0, int(lines.size())))], seconds));
}

Sequence UICharacterSpeechBubble::ShowLine(std::string key, float seconds) {
    Texts::SetLocaleText(labelSpeech, key);
    co_await NextFrame();
    SetShown(objSpeech, true);
    co_await NextFrame(); // The text has its size from now on.
    KeepInView();
    co_await Seconds(seconds);
    SetShown(objSpeech, false);
}

// The arrow stays above the speaker.
void UICharacterSpeechBubble::KeepInView() {
    constexpr float frame = 30, gap = 8;
    const Panel* view = nullptr; // The outermost panel: those within it move with the map.
    for (const SceneObject* above = GetObject(); above; above = above->Parent())
        if (const Panel* panel = above->Get<Panel>()) view = panel;
    if (!view) return;
    const float scale = GetObject()->Scale().x / view->GetObject()->Scale().x;
    const float middle = view->GetObject()->ToLocal(GetObject()->Position()).x;
    const float half = (float(labelSpeech->Width()) / 2 + frame) * scale, room = view->ViewSize().x / 2 - gap - half;
    // With room 200 and middle 250, the clamped place is 200 and aside is -50. At scale 0.5 the
    // text then moves by -100 in the bubble's own units. Within the room aside is 0, which also
    // brings back a text that was moved before.
    const float aside = Maths::Clamp(middle, -room, room) - middle;
    SceneObject& text = *labelSpeech->GetObject();
    text.SetLocalPosition({aside / scale, text.LocalPosition().y, 0});
}

void UICharacterSpeechBubble::Hide() {
    StopAllSequences();
    SetShown(objSpeech, false);
}
