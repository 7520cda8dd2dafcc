// The popups behind the options: accessibility, languages, credits, and the player's goods.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class Button;
class EventCatcher;
class Label;
class TableLayout;
class Toggle;
class UISlotLanguage;
class UIToggleObject;
enum class LanguageType;
namespace Table {
struct tb_Credit;
}

class PopupOptionAccessibility : public BasePopup { // Every change is stored and shown at once.
public:
    PopupId GetPopupId() const override { return PopupId::OptionAccessibility; }
    void LocalizeTexts() override;
    void ShowState() override;

private:
    static bool IsAllDefault();

    void OnClicked_Color(int index);
    void OnClicked_Reset();
    void OnChanged_CameraShaking();
    void OnChanged_MatchHint();
    void OnChanged_LightEffect();

    std::vector<Ref<Label>> arrayLabelLocale;
    // Colours as painted, for red, green and blue weakness, and without colour.
    std::vector<Ref<UIToggleObject>> arrayToggleObjects;
    Ref<Toggle> toggleCameraShaking, toggleMatchHint, toggleLightEffect; // Switched on, they take effects away.
    Ref<Button> buttonReset;
    DESCRIBE(PopupOptionAccessibility, BasePopup, arrayLabelLocale, arrayToggleObjects, toggleCameraShaking,
             toggleMatchHint, toggleLightEffect, buttonReset, OnClicked_Color, OnClicked_Reset, OnChanged_CameraShaking,
             OnChanged_MatchHint, OnChanged_LightEffect)
};

class PopupOptionLanguage : public BasePopup { // Closes by itself once the texts of the new language are there.
public:
    PopupId GetPopupId() const override { return PopupId::OptionLanguage; }
    void LocalizeTexts() override;
    void SetupFor(int) override;
    void ShowState() override;
    void OnBackKey() override;
    void CleanUp() override { isChanging_ = false; }
    void OnCreated() override;

private:
    void OnClicked_Language(LanguageType language);
    void OnClicked_Confirm();

    Ref<Label> labelTitle, labelButton;
    std::vector<Ref<UISlotLanguage>> slotLanguage; // One for each language.
    Ref<Button> buttonConfirm;
    LanguageType selected_{};
    bool isChanging_ = false;
    DESCRIBE(PopupOptionLanguage, BasePopup, labelTitle, labelButton, slotLanguage, buttonConfirm, OnClicked_Confirm)
};

class PopupOptionCredit : public BasePopup { // A column that rises by itself, over and over; a finger may drag it.
public:
    PopupId GetPopupId() const override { return PopupId::OptionCredit; }
    void LocalizeTexts() override;
    void SetupFor(int) override;
    void CleanUp() override { StopAllSequences(); }
    void OnCreated() override;

private:
    Sequence Rise();
    void OnDragStart() { StopAllSequences(); }
    void OnDragEnd() { StartSequence(Rise()); }
    void MoveBy(float way);
    float GetStart() const; // The place from which the column rises; a finger can't pull it lower.

    Ref<Label> labelTitle;
    Ref<SceneObject> objCredit1, objCredit2; // Rows with one text, and with two.
    Ref<TableLayout> tableCredit;
    Ref<Widget> widgetScroll;
    Ref<EventCatcher> eventListener;
    float startScrollPositionOffsetY = 0;        // How much lower than a quarter of the screen it starts.
    float scrollDelta = 50;                      // Units a second.
    std::vector<const Table::tb_Credit*> lines_; // Title, list and thanks.
    DESCRIBE(PopupOptionCredit, BasePopup, labelTitle, objCredit1, objCredit2, tableCredit, widgetScroll, eventListener,
             startScrollPositionOffsetY, scrollDelta)
};

class PopupGoodsInfo : public BasePopup { // Tells paid goods from gifts, as the account holds them.
public:
    PopupId GetPopupId() const override { return PopupId::GoodsInfo; }
    void LocalizeTexts() override;
    void ShowState() override;

private:
    static bool HasRecord(); // True only for accounts that are older than this game's shop.
    std::vector<Ref<Label>> arrayLabelLocale;
    Ref<Label> labelFreeDiamondAmount, labelPaidDiamondAmount, labelFreeGoldAmount, labelPaidGoldAmount, labelNote;
    DESCRIBE(PopupGoodsInfo, BasePopup, arrayLabelLocale, labelFreeDiamondAmount, labelPaidDiamondAmount,
             labelFreeGoldAmount, labelPaidGoldAmount, labelNote)
};
