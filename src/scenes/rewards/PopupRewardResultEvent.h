// Gifts of events: each kind has a look of its own, and may come in a box.
#pragma once
#include "scenes/rewards/RewardPopups.h"
#include "util/PopupId.h"

class FigureObject;
class UIEventBoxAnimation;
enum class RewardResultFormType;

class RewardResultForm : public Component { // A look for one kind of gifts.
public:
    // The first shows the gifts at once, without a box; the second adds the figure of the main
    // character.
    bool isSkipBoxAnimation = false, isShowCharacter = false;
    Ref<Label> labelTitle, labelSub;
    Ref<Grid> gridResult;
    DESCRIBE(RewardResultForm, Component, isSkipBoxAnimation, isShowCharacter, labelTitle, labelSub, gridResult)
};

class PopupRewardResultEvent : public RewardPopup {
public:
    // The values are positions in arrayResultForm, so their order must match the list in the
    // template. A kind inserted in the middle shifts all that follow.
    enum class FormKind {
        Normal,
        NormalBox,
        Coffee,
        AttendanceNormal,
        AttendanceBonus,
        OneTimeReward,
        CouponReward,
        BlockMaking,
        ServerReward,
        DiceEventReward
    };
    // An empty title key gives the common title, and an empty subtitle key hides that label. The
    // lines come by value because characters may be taken out of them.
    void Setup(RewardResultFormType type, std::string_view titleKey, std::string_view subtitleKey, RewardLines lines);

    PopupId GetPopupId() const override { return PopupId::RewardResultEvent; }
    void CleanUp() override;

protected:
    void CloseStep(bool callBack) override;

private:
    enum class Box { None, Plain, Event };
    static FormKind GetFormKind(RewardResultFormType type);
    // More than a query: it also gives the box widget its sprites, so it has to run before
    // ShowBox.
    Box ChooseBox(RewardResultFormType type, const RewardLines& lines);
    void ShowBox(Box box);
    void ShowResult();
    void ShowFigure(bool isHappy);

    Ref<Label> labelClickDesc;
    Ref<SceneObject> objRewardResultSlot; // The units are copies of it.
    std::vector<Ref<RewardResultForm>> arrayResultForm;
    Ref<UIBoxOpenAnimation> boxOpenAnimation;
    Ref<UIEventBoxAnimation> eventBoxOpenAnimation;
    Ref<SceneObject> transformCharacterPos;

    RewardLines lines_;
    FormKind kind_ = FormKind::Normal;
    // Null before a fitting Setup and again after CleanUp; one of arrayResultForm otherwise.
    Ref<RewardResultForm> form_;
    Box box_ = Box::None; // The box that is still shut.
    // True from the tap on a box until ShowResult.
    bool isOpening_ = false;
    UseRef<FigureObject> figure_;
    DESCRIBE(PopupRewardResultEvent, RewardPopup, labelClickDesc, objRewardResultSlot, arrayResultForm,
             boxOpenAnimation, eventBoxOpenAnimation, transformCharacterPos)
};
