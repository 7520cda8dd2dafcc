// Beside a text input: refuses characters while they are typed.
#pragma once
#include "engine/base/Regex.h"
#include "engine/scene/Component.h"

class UIInputFilter : public Component {
public:
    enum FilterType { None = 0, Empty = 1, Nickname = 2, Sentence = 4 }; // Flags. Empty refuses blanks.

    void SetFilter(int filters);
    void SetOnFailedValidate(const Action& onFailed) { onFailed_ = onFailed; }
    bool IsAllowed(char32_t character) const;
    char32_t Validate(const std::string& text, int position, char32_t character); // 0 when the character is refused.

    void OnFirstFrame() override;

private:
    int currentFilter = None;
    Action onFailed_;
    std::optional<Regex> nickname_, sentence_; // Patterns of what may not be typed.
    DESCRIBE(UIInputFilter, Component, currentFilter)
};
