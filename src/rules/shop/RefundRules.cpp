/*
 * Chooses refund rules by the saved nation, with device settings and the language as fallbacks.
 */
#include "rules/shop/RefundRules.h"
#include "engine/base/Text.h"
#include "engine/device/Application.h"
#include "userdata/UserData.h"
#include "util/Language.h"
#include "util/LocalPrefs.h"

namespace Shop {
int GetRefundPeriodDays() {
    constexpr std::string_view korea = "KR";
    const std::string nation = UserData::GetNation();
    // A saved nation outranks the device: with "US" a Korean device still gets 14 days.
    const bool isKorean = nation.empty() ? Application::SystemLanguage() == Language::Korean : nation == korea;
    return isKorean ? 7 : 14;
}

bool IsRefundNoticeRegion() {
    constexpr std::string_view japan = "JP";
    if (UserData::GetNation() == japan) return true;
    const std::string locale = Application::Locale();
    const std::string_view region = Text::Cut(locale, "-").second;
    // "ja-JP" has the region "JP"; a bare "ja" has none, so the game's language decides.
    if (region.empty()) return Language::GetLanguageType(LocalPrefs::GetLanguageCode()) == LanguageType::Japanese;
    return Text::ToUpper(region) == japan;
}
}
