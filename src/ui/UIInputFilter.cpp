/*
 * Checks typed characters against flags and two patterns from the constants. OnFirstFrame builds
 * the patterns and hooks Validate into the text input; until then the optional patterns are empty
 * and refuse nothing. SetFilter sets the flags and removes the hook when there are none.
 */
#include "ui/UIInputFilter.h"
#include "engine/base/Text.h"
#include "engine/widgets/Controls.h"
#include "tables/TableManager.h"
#include "ui/Names.h"

DESCRIBED(UIInputFilter)

void UIInputFilter::OnFirstFrame() {
    const auto read = [](std::string_view key) {
        // The placeholder stands for letters, combining marks and numbers of any script, which
        // Unicode defines by these classes.
        return Regex(Text::Replace(TableManager::GetConstString(key), "{letters}", "\\p{L}\\p{M}\\p{N}"));
    };
    nickname_ = read(WidgetConst::NicknamePattern);
    sentence_ = read(WidgetConst::SentencePattern);
    if (TextInput* input = Get<TextInput>()) input->onValidate = {this, &UIInputFilter::Validate};
}

void UIInputFilter::SetFilter(int filters) {
    TextInput* input = Get<TextInput>();
    if (!input) return;
    currentFilter = filters;
    input->onValidate = nullptr;
    if (filters != None) input->onValidate = {this, &UIInputFilter::Validate};
}

bool UIInputFilter::IsAllowed(char32_t character) const {
    std::string text;
    Text::AppendCharacter(text, character);
    const auto isRefusedBy = [&](FilterType filter, const std::optional<Regex>& pattern) {
        // Flags of 3 test blanks and nickname_, but not sentence_; the pattern sees one character
        // alone.
        return (currentFilter & filter) && pattern && pattern->IsFoundIn(text);
    };
    if ((currentFilter & Empty) && character == U' ') return false;
    return !isRefusedBy(Nickname, nickname_) && !isRefusedBy(Sentence, sentence_);
}

char32_t UIInputFilter::Validate(const std::string& /*text*/, int /*position*/, char32_t character) {
    if (IsAllowed(character)) return character;
    onFailed_();
    return 0;
}
