// The small dialogs that any part of the game uses, beside the message dialog.
#pragma once
#include "engine/base/Format.h"
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class ClipPlayer;
class Label;
class SpriteWidget;
struct RewardInfo;

class PopupNotifyCost : public BasePopup { // It asks before something is paid.
public:
    // The item is what pays the cost: a row of the Item table, or else a GoodsType.
    void Setup(int cost, std::string_view messageKey, int itemId, std::string_view titleKey, const Action& confirm,
               const std::vector<FormatValue>& args = {});

    PopupId GetPopupId() const override { return PopupId::NotifyCost; }
    void LocalizeTexts() override;
    void ShowState() override;
    void CleanUp() override { confirm_ = {}; }

private:
    void OnClicked_Confirm();
    void OnClicked_Closed() { OnClose(); }

    Ref<Label> labelTitle, labelMsg, labelCancel, labelCost;
    Ref<SpriteWidget> spriteMoney;
    int cost_ = 0;
    Action confirm_;
    DESCRIBE(PopupNotifyCost, BasePopup, labelTitle, labelMsg, labelCancel, labelCost, spriteMoney, OnClicked_Confirm,
             OnClicked_Closed)
};

class PopupNotifyReward : public BasePopup { // It shows one reward.
public:
    void Setup(const RewardInfo& reward, std::string_view descriptionKey, std::string_view titleKey,
               const Action& confirm);

    PopupId GetPopupId() const override { return PopupId::NotifyReward; }
    void LocalizeTexts() override;
    void OnBackKey() override {}
    void CleanUp() override { confirm_ = {}; }

private:
    void OnClicked_Confirm();

    Ref<Label> labelTitle, labelDesc, labelConfirm, labelRewardCount;
    Ref<SpriteWidget> spriteRewardIcon;
    Action confirm_;
    DESCRIBE(PopupNotifyReward, BasePopup, labelTitle, labelDesc, labelConfirm, labelRewardCount, spriteRewardIcon,
             OnClicked_Confirm)
};

class PopupGameExit : public BasePopup { // It needs no set-up.
public:
    PopupId GetPopupId() const override { return PopupId::GameExit; }
    void LocalizeTexts() override;
    void Open(Camera* parentCamera, const Action& onClosed) override;

private:
    void OnClicked_Close();
    void OnClicked_Exit();

    Ref<Label> labelHeader, labelBody, labelOkay, labelCancel;
    DESCRIBE(PopupGameExit, BasePopup, labelHeader, labelBody, labelOkay, labelCancel, OnClicked_Close, OnClicked_Exit)
};

class PopupConnecting : public BasePopup { // Shown while the player waits, by PopupScene::ShowConnecting.
public:
    PopupId GetPopupId() const override { return PopupId::Connecting; }
    void LocalizeTexts() override;
    void Open(Camera* parentCamera, const Action& onClosed) override;
    void OnBackKey() override {}

private:
    Ref<ClipPlayer> thisAnimation;
    Ref<Label> labelWait;
    DESCRIBE(PopupConnecting, BasePopup, thisAnimation, labelWait)
};

class PopupAuthority : public BasePopup { // Explains why the game asks the device for permissions.
public:
    void Setup();

    PopupId GetPopupId() const override { return PopupId::Authority; }
    void OnBackKey() override {}

private:
    void OnClicked_ConfirmPermission();

    Ref<Label> labelPermissionTitle, labelPermissionDesc0, labelPermissionDesc1, labelPermissionDesc2,
        labelPermissionConfirm;
    DESCRIBE(PopupAuthority, BasePopup, labelPermissionTitle, labelPermissionDesc0, labelPermissionDesc1,
             labelPermissionDesc2, labelPermissionConfirm, OnClicked_ConfirmPermission)
};
