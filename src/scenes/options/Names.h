// Names that the options share with their content.
#pragma once
#include <string_view>

namespace OptionText { // Locale keys.
constexpr std::string_view Account = "OPTION_ACCOUNT", Version = "OPTION_VERSION", Copied = "OPTION_COPIED";
constexpr std::string_view Rules = "OPTION_RULES", RulesBody = "OPTION_RULES_TEXT", Terms = "OPTION_TERMS";
constexpr std::string_view Help = "OPTION_HELP", HelpBody = "OPTION_HELP_TEXT", Privacy = "OPTION_PRIVACY",
                           PrivacyBody = "OPTION_PRIVACY_TEXT", Licences = "OPTION_LICENCES";
}
