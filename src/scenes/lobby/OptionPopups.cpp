/*
 * Runs four popups of the lobby: accessibility, language, credits and the player's balance of
 * diamonds and gold. Accessibility writes each change straight to LocalPrefs and reads the
 * switches back from there. The language is only marked at first; confirming stores it, and the
 * popup stays until the change is announced. The credits build their rows once, fill them with
 * texts in LocalizeTexts, and then rise in an endless sequence that a drag can also move.
 */
#include "scenes/lobby/OptionPopups.h"
#include "core/GameManager.h"
#include "core/SoundManager.h"
#include "engine/base/Format.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/WidgetInput.h"
#include "scenes/lobby/UISlot_Language.h"
#include "tables/Credit.h"
#include "tables/Texts.h"
#include "ui/PopupScene.h"
#include "ui/UIToggleObject.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"

DESCRIBED(PopupOptionAccessibility)
DESCRIBED(PopupOptionLanguage)
DESCRIBED(PopupOptionCredit)
DESCRIBED(PopupGoodsInfo)

// ---- Help for eyes and nerves ----

namespace {
// The place in this list is the index of the toggle in _arrayToggleObjects and the one
// OnClicked_Color receives. The order must match the scene, and there may be no more than five
// toggles.
constexpr ColorBlindMode Colors[] = {ColorBlindMode::Normal, ColorBlindMode::Protanopia, ColorBlindMode::Deuteranopia,
                                     ColorBlindMode::Tritanopia, ColorBlindMode::Achromatopsia};
}

void PopupOptionAccessibility::OnCreated() {
    _toggleCameraShaking->SetCallback({this, &PopupOptionAccessibility::OnChanged_CameraShaking});
    _toggleMatchHint->SetCallback({this, &PopupOptionAccessibility::OnChanged_MatchHint});
    _toggleLightEffect->SetCallback({this, &PopupOptionAccessibility::OnChanged_LightEffect});
}

void PopupOptionAccessibility::LocalizeTexts() {
    for (const auto& label : _arrayLabelLocale) GameUtil::LocalizeLabel(label);
}

void PopupOptionAccessibility::Open(Camera* ParentCamera, const Action& _CallBackClose) {
    BasePopup::Open(ParentCamera, _CallBackClose);
    RefreshToggles();
    PlayOpenTween();
}

void PopupOptionAccessibility::RefreshToggles() {
    // These two switches mean "off" while the settings mean "on", hence the negation: with shaking
    // enabled the switch is false. The light effect is stored as "reduced" and needs none.
    _toggleCameraShaking->SetValue(!LocalPrefs::IsCameraShakingEnabled(), false);
    _toggleMatchHint->SetValue(!LocalPrefs::IsMatchHintEnabled(), false);
    _toggleLightEffect->SetValue(LocalPrefs::IsLightEffectReduced(), false);
    for (size_t i = 0; i < _arrayToggleObjects.size(); ++i)
        _arrayToggleObjects[i]->SetValue(Colors[i] == LocalPrefs::GetColorFilterMode(), false);
    RefreshResetButton();
}

bool PopupOptionAccessibility::IsAllDefault() {
    // Must name the same four values that OnClicked_Reset writes, or the reset button would stay
    // enabled after a reset.
    return LocalPrefs::GetColorFilterMode() == ColorBlindMode::Normal && !LocalPrefs::IsLightEffectReduced() &&
           LocalPrefs::IsMatchHintEnabled() && LocalPrefs::IsCameraShakingEnabled();
}
void PopupOptionAccessibility::RefreshResetButton() {
    _buttonReset->SetEnabled(!IsAllDefault());
}

void PopupOptionAccessibility::OnClicked_Color(int index) {
    SoundManager::PlayButtonSound();
    LocalPrefs::SetColorFilterMode(Colors[index]);
    RefreshToggles();
}

void PopupOptionAccessibility::OnClicked_Reset() {
    SoundManager::PlayButtonSound();
    LocalPrefs::SetLightEffectReduced(false);
    LocalPrefs::SetMatchHintEnabled(true);
    LocalPrefs::SetCameraShakingEnabled(true);
    LocalPrefs::SetColorFilterMode(ColorBlindMode::Normal);
    RefreshToggles();
}

void PopupOptionAccessibility::OnChanged_CameraShaking(bool isOff) {
    // Turns the switch's "off" back into the stored "on". The switch has already moved, so only
    // the reset button needs a refresh.
    LocalPrefs::SetCameraShakingEnabled(!isOff);
    RefreshResetButton();
}
void PopupOptionAccessibility::OnChanged_MatchHint(bool isOff) {
    LocalPrefs::SetMatchHintEnabled(!isOff);
    RefreshResetButton();
}
void PopupOptionAccessibility::OnChanged_LightEffect(bool isReduced) {
    LocalPrefs::SetLightEffectReduced(isReduced);
    RefreshResetButton();
}

// ---- Languages ----

void PopupOptionLanguage::OnCreated() {
    for (int i = 0; i < int(_slotLanguage.size()); ++i) {
        // Slot i stands for the language with the value i, so the slots must follow the order of
        // LanguageType. The handler keeps its own copy of the language, since the loop variable is
        // gone when the tap comes.
        const LanguageType language = LanguageType(i);
        _slotLanguage[i]->SetLanguage(language);
        _slotLanguage[i]->GetObject()->GetOrAdd<EventCatcher>()->onClick.Set(
            {this, [this, language] { OnClicked_Language(language); }});
    }
}

void PopupOptionLanguage::LocalizeTexts() {
    GameUtil::LocalizeLabel(_labelTitle);
    GameUtil::LocalizeLabel(_labelButton);
}

void PopupOptionLanguage::Open(Camera* ParentCamera, const Action& _CallBackClose) {
    BasePopup::Open(ParentCamera, _CallBackClose);
    // Both start from the stored language, so the confirm button is disabled until another one is
    // chosen.
    selected_ = current_ = Language::GetLanguageType(LocalPrefs::GetLanguageCode());
    RefreshSelection();
    PlayOpenTween();
    // Registered at each opening and taken back in CleanUp with the same callback, so a closed
    // popup does not react to a change of language.
    GameManager::RegisterLanguageChanged(true, {this, &PopupOptionLanguage::OnLanguageChanged});
}

void PopupOptionLanguage::CleanUp() {
    // Without this, the popup would ignore taps on languages, the confirm button and the back key
    // when it is opened again.
    isChanging_ = false;
    GameManager::RegisterLanguageChanged(false, {this, &PopupOptionLanguage::OnLanguageChanged});
}

void PopupOptionLanguage::RefreshSelection() {
    for (const auto& slot : _slotLanguage) slot->SetToggle(slot->Language == selected_);
    _buttonConfirm->SetEnabled(selected_ != current_);
}

void PopupOptionLanguage::OnClicked_Language(LanguageType language) {
    SoundManager::PlayButtonSound();
    // While a change is under way the choice is frozen; the refresh then marks the same slot
    // again.
    if (!isChanging_) selected_ = language;
    RefreshSelection();
}

void PopupOptionLanguage::OnClicked_Confirm() {
    SoundManager::PlayButtonSound();
    if (isChanging_ || selected_ == current_) return;
    // Set before the code is stored, so the popup is already locked when the change begins.
    // OnLanguageChanged closes it in the end.
    isChanging_ = true;
    LocalPrefs::SetLanguageCode(Language::GetLanguageCode(selected_));
}

void PopupOptionLanguage::OnLanguageChanged() {
    OnClose(true);
}

void PopupOptionLanguage::ProcessEsc() {
    // Going back has to wait until the change is done.
    if (!isChanging_) BasePopup::ProcessEsc();
}

// ---- Credits ----

void PopupOptionCredit::OnCreated() {
    _eventListener->onDragStart.Set({this, &PopupOptionCredit::OnDragStart});
    _eventListener->onDragEnd.Set({this, &PopupOptionCredit::OnDragEnd});
    _eventListener->onDrag.Add({this, [this](Vector2 delta) { MoveBy(delta.y); }});
    const auto add = [this](std::string_view id) {
        const auto* line = Table::Credit.TryGetCreditById(id);
        // An unknown id adds neither a line nor a row, which keeps lines_ and the table in step.
        if (!line) return;
        lines_.push_back(line);
        // A line without a second Korean text uses the template for one column, the others the one
        // for two.
        SceneObject* row = AddChild(table_Credit->GetObject(), line->KO2.empty() ? obj_Credit1 : obj_Credit2);
        for (Label* label : row->GetAllBelow<Label>()) label->SetFontSize(line->FontSize);
    };
    add("TITLE");
    for (const auto* line : Table::Credit.GetCreditLines()) add(line->Id);
    add("THANKS_TITLE"), add("THANKS_DESC");
    obj_Credit1->SetActive(false);
    obj_Credit2->SetActive(false);
}

void PopupOptionCredit::LocalizeTexts() {
    GameUtil::LocalizeLabel(_labelTitle);
    const bool isKorean = LocalPrefs::GetLanguageCode() == Language::Korean;
    for (int i = 0; i < int(lines_.size()); ++i) {
        // Row i of the table belongs to lines_[i]. A row with one label drops the second text.
        const auto [first, second] = lines_[size_t(i)]->GetTexts(isKorean);
        const auto labels = table_Credit->GetObject()->Child(i)->GetAllBelow<Label>();
        if (!labels.empty()) labels[0]->SetText(first);
        if (labels.size() > 1) labels[1]->SetText(second);
    }
    // Other texts may have other heights, so the rows are laid out again.
    table_Credit->MarkForReposition();
}

void PopupOptionCredit::Open(Camera* ParentCamera, const Action& _CallBackClose) {
    BasePopup::Open(ParentCamera, _CallBackClose);
    PlayOpenTween();
    // With a view 600 high the lowest place is -300 and the column starts at -150.
    table_Credit->GetObject()->SetLocalPosition({0, GetLowest() / 2, 0}); // its title is there at once
    StartSequence(Rise());
}

float PopupOptionCredit::GetLowest() const {
    return -float(_widgetScroll->Height()) / 2;
}

void PopupOptionCredit::MoveBy(float way) {
    SceneObject& column = *table_Credit->GetObject();
    // Limited only at the lower end: from -290 a drag of -50 stops at -300. Rise takes care of the
    // upper end.
    column.SetLocalPosition({0, std::max(GetLowest(), column.LocalPosition().y + way), 0});
}

Sequence PopupOptionCredit::Rise() {
    co_await NextFrame(); // the column has its height then
    SceneObject& column = *table_Credit->GetObject();
    const float height = Widgets::BoundsBelow(column, &column).value_or(Bounds()).Size().y;
    // A column 2000 high in a view of 600 ends at -300 + 2000 + 600 = 2300. Once past that, it
    // starts again from the lowest place, and so on without end.
    const float end = GetLowest() + height + float(_widgetScroll->Height());
    for (;; co_await NextFrame()) {
        // _scrollDelta is a speed per second. Unscaled time keeps the credits moving at the same
        // pace when the game's time is slowed or stopped.
        MoveBy(_scrollDelta * Time::UnscaledDelta());
        if (column.LocalPosition().y > end) column.SetLocalPosition({0, GetLowest(), 0});
    }
}

// ---- What the player has ----

void PopupGoodsInfo::LocalizeTexts() {
    for (const auto& label : _arrayLabelLocale) GameUtil::LocalizeLabel(label);
}

void PopupGoodsInfo::Open(Camera* ParentCamera, const Action& _CallBackClose) {
    BasePopup::Open(ParentCamera, _CallBackClose);
    // Whole numbers with grouped digits, so 1234567 reads as 1,234,567. The amounts are read once
    // at each opening.
    const auto show = [](Label& label, int amount) { label.SetText(Text::Format("{0:N0}", amount)); };
    show(*_labelFreeDiamondAmount, UserData::GetFinalFreeDia());
    show(*_labelPaidDiamondAmount, UserData::GetFinalPaidDia());
    show(*_labelFreeGoldAmount, UserData::GetFinalFreeGold());
    show(*_labelPaidGoldAmount, UserData::GetFinalPaidGold());
    PlayOpenTween();
}
