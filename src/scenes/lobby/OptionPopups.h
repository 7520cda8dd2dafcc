// What the options lead to: help for eyes and nerves, the languages, the credits, and what the player has.
#pragma once
#include "ui/BasePopup.h"

class Button;
class EventCatcher;
class Label;
class TableLayout;
class UISlot_Language;
class UIToggleObject;
enum class LanguageType;
namespace Table {
struct tb_Credit;
}

class PopupOptionAccessibility : public BasePopup { // every change is stored and shown at once
public:
    PopupId GetPopupId() const override { return PopupId::OptionAccessibility; }
    void LocalizeTexts() override;
    void Open(Camera* ParentCamera, const Action& _CallBackClose) override;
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

    std::vector<Ref<Label>> _arrayLabelLocale;
    std::vector<Ref<UIToggleObject>> _arrayToggleObjects; // of the colours: as painted, red, green, blue, all
    Ref<UIToggleObject> _toggleCameraShaking, _toggleMatchHint, _toggleLightEffect; // on: less of it
    Ref<Button> _buttonReset;
    DESCRIBE(PopupOptionAccessibility, BasePopup, _arrayLabelLocale, _arrayToggleObjects, _toggleCameraShaking,
             _toggleMatchHint, _toggleLightEffect, _buttonReset, OnClicked_Color, OnClicked_Reset)
};

class PopupOptionLanguage : public BasePopup { // closes by itself once the texts of the new language are there
public:
    PopupId GetPopupId() const override { return PopupId::OptionLanguage; }
    void LocalizeTexts() override;
    void Open(Camera* ParentCamera, const Action& _CallBackClose) override;
    void ProcessEsc() override;
    void CleanUp() override;
    void OnCreated() override;

private:
    void OnClicked_Language(LanguageType language);
    void OnClicked_Confirm();
    void OnLanguageChanged();
    void RefreshSelection();

    Ref<Label> _labelTitle, _labelButton;
    std::vector<Ref<UISlot_Language>> _slotLanguage; // one for each
    Ref<Button> _buttonConfirm;
    LanguageType current_{}, selected_{};
    bool isChanging_ = false;
    DESCRIBE(PopupOptionLanguage, BasePopup, _labelTitle, _labelButton, _slotLanguage, _buttonConfirm,
             OnClicked_Confirm)
};

class PopupOptionCredit : public BasePopup { // a column that rises by itself, over and over; a finger may drag it
public:
    PopupId GetPopupId() const override { return PopupId::OptionCredit; }
    void LocalizeTexts() override;
    void Open(Camera* ParentCamera, const Action& _CallBackClose) override;
    void CleanUp() override { StopAllSequences(); }
    void OnCreated() override;

private:
    Sequence Rise();
    void OnDragStart() { StopAllSequences(); }
    void OnDragEnd() { StartSequence(Rise()); }
    void MoveBy(float way);
    float GetLowest() const; // just below the view

    Ref<Label> _labelTitle;
    Ref<SceneObject> obj_Credit1, obj_Credit2; // rows of one column, and of two
    Ref<TableLayout> table_Credit;             // the column
    Ref<Widget> _widgetScroll;                 // the visible area
    Ref<EventCatcher> _eventListener;
    float _scrollDelta = 50;                     // units a second
    std::vector<const Table::tb_Credit*> lines_; // title, list, thanks
    DESCRIBE(PopupOptionCredit, BasePopup, _labelTitle, obj_Credit1, obj_Credit2, table_Credit, _widgetScroll,
             _eventListener, _scrollDelta)
};

class PopupGoodsInfo : public BasePopup { // what was paid for, and what was a gift, as the account holds it
public:
    PopupId GetPopupId() const override { return PopupId::GoodsInfo; }
    void LocalizeTexts() override;
    void Open(Camera* ParentCamera, const Action& _CallBackClose) override;

private:
    std::vector<Ref<Label>> _arrayLabelLocale;
    Ref<Label> _labelFreeDiamondAmount, _labelPaidDiamondAmount, _labelFreeGoldAmount, _labelPaidGoldAmount;
    DESCRIBE(PopupGoodsInfo, BasePopup, _arrayLabelLocale, _labelFreeDiamondAmount, _labelPaidDiamondAmount,
             _labelFreeGoldAmount, _labelPaidGoldAmount)
};
