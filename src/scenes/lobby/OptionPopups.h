// What the options lead to: help for eyes and nerves, the languages, the credits, and what the player has.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class Button;
class EventCatcher;
class Label;
class TableLayout;
class UISlotLanguage;
class UIToggleObject;
enum class LanguageType;
namespace Table {
struct tb_Credit;
}

class PopupOptionAccessibility : public BasePopup { // every change is stored and shown at once
public:
    PopupId GetPopupId() const override { return PopupId::OptionAccessibility; }
    void LocalizeTexts() override;
    void Open(Camera* parentCamera, const Action& onClosed) override;
    void OnCreated() override;

private:
    void RefreshToggles();
    void RefreshResetButton();
    static bool IsAllDefault();

    void OnClicked_Color(int index);
    void OnClicked_Reset();
    void OnChanged_CameraShaking(bool isOff);
    void OnChanged_MatchHint(bool isOff);
    void OnChanged_LightEffect(bool isReduced);

    std::vector<Ref<Label>> arrayLabelLocale;
    // Colours as painted, for red, green and blue weakness, and without colour.
    std::vector<Ref<UIToggleObject>> arrayToggleObjects;
    Ref<UIToggleObject> toggleCameraShaking, toggleMatchHint, toggleLightEffect; // switched on, they take effects away
    Ref<Button> buttonReset;
    DESCRIBE(PopupOptionAccessibility, BasePopup, arrayLabelLocale, arrayToggleObjects, toggleCameraShaking,
             toggleMatchHint, toggleLightEffect, buttonReset, OnClicked_Color, OnClicked_Reset)
};

class PopupOptionLanguage : public BasePopup { // closes by itself once the texts of the new language are there
public:
    PopupId GetPopupId() const override { return PopupId::OptionLanguage; }
    void LocalizeTexts() override;
    void Open(Camera* parentCamera, const Action& onClosed) override;
    void ProcessEsc() override;
    void CleanUp() override;
    void OnCreated() override;

private:
    void OnClicked_Language(LanguageType language);
    void OnClicked_Confirm();
    void OnLanguageChanged();
    void RefreshSelection();

    Ref<Label> labelTitle, labelButton;
    std::vector<Ref<UISlotLanguage>> slotLanguage; // one for each language
    Ref<Button> buttonConfirm;
    LanguageType current_{}, selected_{};
    bool isChanging_ = false;
    DESCRIBE(PopupOptionLanguage, BasePopup, labelTitle, labelButton, slotLanguage, buttonConfirm, OnClicked_Confirm)
};

class PopupOptionCredit : public BasePopup { // a column that rises by itself, over and over; a finger may drag it
public:
    PopupId GetPopupId() const override { return PopupId::OptionCredit; }
    void LocalizeTexts() override;
    void Open(Camera* parentCamera, const Action& onClosed) override;
    void CleanUp() override { StopAllSequences(); }
    void OnCreated() override;

private:
    Sequence Rise();
    void OnDragStart() { StopAllSequences(); }
    void OnDragEnd() { StartSequence(Rise()); }
    void MoveBy(float way);
    float GetLowest() const; // the column's place just below the view

    Ref<Label> labelTitle;
    Ref<SceneObject> objCredit1, objCredit2; // rows with one text, and with two
    Ref<TableLayout> tableCredit;
    Ref<Widget> widgetScroll;
    Ref<EventCatcher> eventListener;
    float scrollDelta = 50;                      // units a second
    std::vector<const Table::tb_Credit*> lines_; // title, list and thanks
    DESCRIBE(PopupOptionCredit, BasePopup, labelTitle, objCredit1, objCredit2, tableCredit, widgetScroll, eventListener,
             scrollDelta)
};

class PopupGoodsInfo : public BasePopup { // tells paid goods from gifts, as the account holds them
public:
    PopupId GetPopupId() const override { return PopupId::GoodsInfo; }
    void LocalizeTexts() override;
    void Open(Camera* parentCamera, const Action& onClosed) override;

private:
    static bool HasRecord(); // true only for accounts that are older than this game's shop
    std::vector<Ref<Label>> arrayLabelLocale;
    Ref<Label> labelFreeDiamondAmount, labelPaidDiamondAmount, labelFreeGoldAmount, labelPaidGoldAmount, labelNote;
    DESCRIBE(PopupGoodsInfo, BasePopup, arrayLabelLocale, labelFreeDiamondAmount, labelPaidDiamondAmount,
             labelFreeGoldAmount, labelPaidGoldAmount, labelNote)
};
