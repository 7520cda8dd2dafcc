/*
 * Drives four popups on top of LocalPrefs, UserData and the credit table. The accessibility
 * handlers write straight to LocalPrefs and ShowState reads from there, so that popup holds no
 * copy of the settings. The language popup keeps a choice of its own until it is confirmed, then
 * stays open until LocalizeTexts runs with the change under way. The credits build their rows once
 * and afterwards move the whole column; a drag stops the rising sequence, and its end starts a new
 * one. The goods popup only reads.
 */
#include "scenes/options/OptionPopups.h"
#include "core/SoundManager.h"
#include "engine/base/Format.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/WidgetInput.h"
#include "engine/widgets/WidgetRoot.h"
#include "scenes/options/UISlotLanguage.h"
#include "tables/Credit.h"
#include "tables/Texts.h"
#include "ui/Parts.h"
#include "ui/UIToggleObject.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"

DESCRIBED(PopupOptionAccessibility)
DESCRIBED(PopupOptionLanguage)
DESCRIBED(PopupOptionCredit)
DESCRIBED(PopupGoodsInfo)

// ---- Help for eyes and nerves ----

namespace {
// A toggle's place in arrayToggleObjects and the index given to OnClicked_Color both count into
// this table, so its order is bound to the popup's layout: 0 is Normal, 4 is Achromatopsia, and
// there may be no more toggles than entries.
constexpr ColorBlindMode Colors[] = {ColorBlindMode::Normal, ColorBlindMode::Protanopia, ColorBlindMode::Deuteranopia,
                                     ColorBlindMode::Tritanopia, ColorBlindMode::Achromatopsia};
}

void PopupOptionAccessibility::LocalizeTexts() {
    for (const auto& label : arrayLabelLocale) Texts::LocalizeLabel(label);
}

void PopupOptionAccessibility::ShowState() {
    // Shaking and hints are stored as enabled, but their toggles mean the opposite: stored true
    // paints the toggle off. Painting is silent so that it doesn't pass for a change by the
    // player.
    toggleCameraShaking->SetSilently(!LocalPrefs::IsCameraShakingEnabled());
    toggleMatchHint->SetSilently(!LocalPrefs::IsMatchHintEnabled());
    toggleLightEffect->SetSilently(LocalPrefs::IsLightEffectReduced());
    for (size_t i = 0; i < arrayToggleObjects.size(); ++i)
        arrayToggleObjects[i]->SetValue(Colors[i] == LocalPrefs::GetColorFilterMode(), false);
    buttonReset->SetEnabled(!IsAllDefault());
}

// These must stay the same four values that OnClicked_Reset writes. If one differed, the reset
// button would remain enabled after a reset.
bool PopupOptionAccessibility::IsAllDefault() {
    return LocalPrefs::GetColorFilterMode() == ColorBlindMode::Normal && !LocalPrefs::IsLightEffectReduced() &&
           LocalPrefs::IsMatchHintEnabled() && LocalPrefs::IsCameraShakingEnabled();
}

void PopupOptionAccessibility::OnClicked_Color(int index) {
    SoundManager::PlayButtonSound();
    LocalPrefs::SetColorFilterMode(Colors[index]);
}

void PopupOptionAccessibility::OnClicked_Reset() {
    SoundManager::PlayButtonSound();
    LocalPrefs::SetLightEffectReduced(false);
    LocalPrefs::SetMatchHintEnabled(true);
    LocalPrefs::SetCameraShakingEnabled(true);
    LocalPrefs::SetColorFilterMode(ColorBlindMode::Normal);
}

void PopupOptionAccessibility::OnChanged_CameraShaking() {
    SoundManager::PlayButtonSound();
    // Turned round again, as in ShowState: a toggle that is on stores false.
    LocalPrefs::SetCameraShakingEnabled(!toggleCameraShaking->Value());
}
void PopupOptionAccessibility::OnChanged_MatchHint() {
    SoundManager::PlayButtonSound();
    LocalPrefs::SetMatchHintEnabled(!toggleMatchHint->Value());
}
void PopupOptionAccessibility::OnChanged_LightEffect() {
    SoundManager::PlayButtonSound();
    // Stored as it stands, because this preference already says that something is reduced.
    LocalPrefs::SetLightEffectReduced(toggleLightEffect->Value());
}

// ---- Languages ----

namespace {
LanguageType PresentLanguage() {
    return Language::GetLanguageType(LocalPrefs::GetLanguageCode());
}
}

void PopupOptionLanguage::OnCreated() {
    // Slot i takes the language whose enum value is i, so the order of the slots follows the enum,
    // and there may be no more slots than languages.
    for (int i = 0; i < int(slotLanguage.size()); ++i) {
        const LanguageType language = LanguageType(i);
        slotLanguage[i]->SetLanguage(language);
        slotLanguage[i]->GetObject()->GetOrAdd<EventCatcher>()->onClick.Set(
            {this, [this, language] { OnClicked_Language(language); }});
    }
}

void PopupOptionLanguage::LocalizeTexts() {
    Texts::LocalizeLabel(labelTitle);
    Texts::LocalizeLabel(labelButton);
    // The flag tells the call that follows a confirmed change from an ordinary one, which must
    // leave the popup open.
    if (isChanging_) OnClose();
}

void PopupOptionLanguage::SetupFor(int) {
    // Drops a choice that was left unconfirmed the last time.
    selected_ = PresentLanguage();
    PlayOpenTween();
}

void PopupOptionLanguage::ShowState() {
    for (const auto& slot : slotLanguage) slot->SetToggle(slot->Language == selected_);
    buttonConfirm->SetEnabled(selected_ != PresentLanguage());
}

void PopupOptionLanguage::OnClicked_Language(LanguageType language) {
    SoundManager::PlayButtonSound();
    // During a change the choice is frozen, yet the popup is still painted again, so the toggles
    // go on showing selected_ whichever row was tapped.
    if (!isChanging_) selected_ = language;
    ShowNow();
}

void PopupOptionLanguage::OnClicked_Confirm() {
    SoundManager::PlayButtonSound();
    if (isChanging_ || selected_ == PresentLanguage()) return;
    // Raised before the code is stored, so that a LocalizeTexts called from within the store
    // already finds it. CleanUp lowers it.
    isChanging_ = true;
    LocalPrefs::SetLanguageCode(Language::GetLanguageCode(selected_));
}

void PopupOptionLanguage::OnBackKey() {
    // During a change the key is swallowed; closing is left to LocalizeTexts.
    if (!isChanging_) BasePopup::OnBackKey();
}

// ---- Credits ----

void PopupOptionCredit::OnCreated() {
    eventListener->onDragStart.Set({this, &PopupOptionCredit::OnDragStart});
    eventListener->onDragEnd.Set({this, &PopupOptionCredit::OnDragEnd});
    eventListener->onDrag.Add({this, [this](Vector2 delta) { MoveBy(delta.y); }});
    // An unknown id is left out of lines_ and of the column alike, so row i keeps belonging to
    // lines_[i]. LocalizeTexts relies on this when it asks for Child(i), and so the column may
    // hold no other children ahead of these rows.
    const auto add = [this](std::string_view id) {
        const auto* line = Table::Credit.TryGetCreditById(id);
        if (!line) return;
        lines_.push_back(line);
        // KO2 alone picks the kind of row, whatever the language, because the rows are built only
        // once. LocalizeTexts then fills just the labels that a row has.
        SceneObject* row = AddChild(tableCredit->GetObject(), line->KO2.empty() ? objCredit1 : objCredit2);
        for (Label* label : row->GetAllBelow<Label>()) label->SetFontSize(line->FontSize);
    };
    add("TITLE");
    for (const auto* line : Table::Credit.GetCreditLines()) add(line->Id);
    add("THANKS_TITLE"), add("THANKS_DESC");
    objCredit1->SetActive(false);
    objCredit2->SetActive(false);
}

void PopupOptionCredit::LocalizeTexts() {
    Texts::LocalizeLabel(labelTitle);
    const bool isKorean = LocalPrefs::GetLanguageCode() == Language::Korean;
    for (int i = 0; i < int(lines_.size()); ++i) {
        const auto [first, second] = lines_[size_t(i)]->GetTexts(isKorean);
        const auto labels = tableCredit->GetObject()->Child(i)->GetAllBelow<Label>();
        if (!labels.empty()) labels[0]->SetText(first);
        if (labels.size() > 1) labels[1]->SetText(second);
    }
    // Other texts can need other heights, so the rows have to be placed again.
    tableCredit->MarkForReposition();
}

void PopupOptionCredit::SetupFor(int) {
    PlayOpenTween();
    // A popup that is opened again would otherwise go on from where the column stood when it
    // closed.
    tableCredit->GetObject()->SetLocalPosition({0, GetStart(), 0});
    StartSequence(Rise());
}

float PopupOptionCredit::GetStart() const {
    // With an offset of 100 and an active height of 1280 this is -100 - 320 = -420.
    return -startScrollPositionOffsetY - float(WidgetRoot::ActiveHeight()) / 4;
}

void PopupOptionCredit::MoveBy(float way) {
    SceneObject& column = *tableCredit->GetObject();
    // Only the lower side is held: at a start of -420 a pull of -30 changes nothing, while +30
    // leads to -390. The upper end is watched by Rise, so a column dragged beyond it returns to
    // the start after the finger lets go.
    column.SetLocalPosition({0, std::max(GetStart(), column.LocalPosition().y + way), 0});
}

Sequence PopupOptionCredit::Rise() {
    co_await NextFrame(); // The column has its height from now on.
    SceneObject& column = *tableCredit->GetObject();
    const float height = Widgets::BoundsBelow(column, &column).value_or(Bounds()).Size().y;
    // The way is the column's height plus the view's: from -420, with heights of 2000 and 800, the
    // end is 2380.
    const float end = GetStart() + height + float(widgetScroll->Height());
    for (;; co_await NextFrame()) {
        // Unscaled time keeps the speed apart from the game's time scale. At 50 units a second, a
        // frame of 0.02 seconds moves the column by one unit.
        MoveBy(scrollDelta * Time::UnscaledDelta());
        if (column.LocalPosition().y > end) column.SetLocalPosition({0, GetStart(), 0});
    }
}

// ---- What the player has ----

bool PopupGoodsInfo::HasRecord() {
    return UserData::GetFinalFreeDia() > 0 || UserData::GetFinalPaidDia() > 0 || UserData::GetFinalFreeGold() > 0 ||
           UserData::GetFinalPaidGold() > 0;
}

void PopupGoodsInfo::LocalizeTexts() {
    for (const auto& label : arrayLabelLocale) Texts::LocalizeLabel(label);
}

void PopupGoodsInfo::ShowState() {
    // Decided once for all four amounts: with a final free diamond count of 300 and the other
    // finals at 0, the popup shows 300 and three zeros, even where present balances differ.
    const bool isOld = HasRecord();
    SetShown(labelNote, isOld);
    const auto show = [isOld](Label& label, int kept, int present) {
        label.SetText(Text::Format("{0:N0}", isOld ? kept : present));
    };
    using namespace UserData;
    show(*labelFreeDiamondAmount, GetFinalFreeDia(), GetFreeDiamond());
    show(*labelPaidDiamondAmount, GetFinalPaidDia(), GetPaidDiamond());
    show(*labelFreeGoldAmount, GetFinalFreeGold(), GetFreeGold());
    show(*labelPaidGoldAmount, GetFinalPaidGold(), GetPaidGold());
}
