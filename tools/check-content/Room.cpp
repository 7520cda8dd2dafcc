// Texts shrink until they fit their labels: too far, where a label has no room for the words of a language.
#include "core/LabelLanguage.h"
#include "engine/base/Csv.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/Content.h"
#include "engine/content/TextAsset.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Label.h"
#include "tools/check-content/Checks.h"
#include "util/Language.h"
#include <map>

namespace {
constexpr float LeastSize = 16; // A phone shows it as 7 points.

// The key is a copy, because CheckRoom overwrites the label's text with one translation after the
// other.
struct Shown {
    Label* label;
    std::string key, address;
};

std::vector<Shown> FindLabels() {
    std::vector<Shown> all;
    for (const auto& file : PackFiles("", ".template")) {
        const auto found = Content::Load<Template>(AddressOf(file));
        if (!found || !found->Root()) continue;
        for (Label* label : found->Root()->GetAllBelow<Label>(true))
            if (IsTextKey(label->Text())) all.push_back({label, label->Text(), AddressOf(file)});
    }
    return all;
}

// Lessons are read at a glance.
void CheckMessages(const std::map<std::string, std::string>& texts, const std::string& language) {
    // More lines than this are logged as an error; exactly three still pass.
    constexpr int mostLines = 3;
    const auto message = Content::Load<Template>("Guide/Message");
    Label& label = *message->Root()->Get<Label>();
    if (const auto font = LabelLanguage::FontFor(label, language)) label.SetFont(font);
    for (const auto& [key, text] : texts) {
        if (!key.starts_with("LEARN_")) continue;
        label.SetText(text);
        // The lines are counted after the font and the text are set, since both decide where the
        // text wraps.
        if (const int lines = label.Layout().LineCount(); lines > mostLines)
            Log::Error("{} has {} lines in {}: {}", key, lines, language, text);
    }
}

// Maps the first column to the second; a row with a single field is left out, and of two rows with
// the same key the later one wins. The two characters \n become a real line break, so that the
// layout measures the lines that the text asks for.
std::map<std::string, std::string> ReadTexts(const std::string& language) {
    std::map<std::string, std::string> texts;
    const auto table = Content::Load<TextAsset>("Locale/" + language);
    for (std::string_view rest = table->Text(); !rest.empty();) {
        const auto row = TakeCsvRow(rest);
        if (row.size() > 1) texts[row[0]] = Text::Replace(row[1], "\\n", "\n");
    }
    return texts;
}
}

void CheckRoom() {
    // Must come before the loop: FindLabels recognises a label by the key in its text, and the
    // loop replaces that text.
    const auto all = FindLabels();
    for (int type = 0; type < int(LanguageType::Max); ++type) {
        const std::string language = Language::GetLanguageCode(LanguageType(type));
        const auto texts = ReadTexts(language);
        CheckMessages(texts, language);
        for (const auto& [label, key, address] : all) {
            const auto text = texts.find(key);
            if (text == texts.end()) continue;
            if (const auto font = LabelLanguage::FontFor(*label, language)) label->SetFont(font);
            label->SetText(text->second);
            const float size = label->Layout().FontSize();
            // A label that is small by design is no fault until it shrinks. One of 40 that ends at
            // 14 is logged, as 14 is below 16; one of 12 that stays at 12 is not, as the limit is
            // then 12.
            if (size < std::min(LeastSize, float(label->FontSize())))
                Log::Error("{}: {}: '{}' is only {:.1f} high in {}", address, label->GetObject()->Path(), text->second,
                           size, language);
        }
    }
}
