// The speech bubble beside something that was tapped. Spawned under its target, filled by one of the set-ups, then
// given to PopupScene::ShowTooltip; after some seconds it goes back to its pool.
#pragma once
#include "engine/scene/Component.h"
#include "protocol/Enums.h"
#include "userdata/RewardInfo.h"

class Camera;
class Grid;
class Label;
class SpriteWidget;
class UICharacterAbilityStat;
class Widget;
namespace Table {
struct tb_Character;
}

// A tooltip that PopupScene can show. There is one at a time.
class ITooltip : public Component {
public:
    virtual void Clear() = 0;
    virtual void Show() = 0;
    DESCRIBE(ITooltip, Component)
};

// Where the arrow is. Max: none is wanted, and as a result, that a direction fits.
enum class TooltipArrow : int { DownLeft, DownRight, UpLeft, UpRight, Up, Down, Max };
DESCRIBE_ENUM(TooltipArrow, DownLeft, DownRight, UpLeft, UpRight, Up, Down, Max)

class UIBaseTooltip : public ITooltip {
public:
    // The bubble as it looks with the arrow in one direction.
    struct ArrowType {
        TooltipArrow type = TooltipArrow::Max;
        Ref<Widget> widgetActive; // The whole bubble.
        Ref<Label> labelName, labelDesc;
        Ref<Grid> gridPackage;
        Ref<SpriteWidget> spriteBg;
        Ref<SceneObject> moveTrans;                    // Stands at the point of the arrow.
        Ref<SceneObject> checkPos;                     // Stands at the far corner of the bubble.
        Vector3 movePosition = {}, textsPosition = {}; // The places of moveTrans and the texts in the template.
        DESCRIBE_RECORD(ArrowType, void, type, widgetActive, labelName, labelDesc, gridPackage, spriteBg, moveTrans,
                        checkPos)
    };

    static UIBaseTooltip* Spawn(std::string_view name, SceneObject* target); // Null if there is no such template.

    // Shows a plain text at the target. Slim bubbles fit beside the widest board.
    static void ShowText(SceneObject* target, Camera* camera, TooltipArrow arrow, std::string_view text,
                         bool isSlim = false);
    // Explains a friend's ability, and where it is stronger.
    static void ShowAbility(SceneObject* target, Camera* camera, TooltipArrow arrow, std::string_view text,
                            const Table::tb_Character& character, IngameType type);

    // The camera is the one that shows the target. A negative scale mirrors, others are taken for 1.
    void SetupText(Camera* camera, TooltipArrow arrow, std::string_view text);
    void SetupNameAndDesc(Camera* camera, TooltipArrow arrow, std::string_view name, std::string_view description,
                          float scale);
    void SetupPackage(Camera* camera, TooltipArrow arrow, int packageId, float scale, bool greyWhenNotOwned);
    void SetupRewards(Camera* camera, TooltipArrow arrow, std::string_view text, const RewardLines& rewards);
    void SetupAbility(Camera* camera, TooltipArrow arrow, std::string_view text, const Table::tb_Character& character,
                      IngameType type);

    void Clear() override;
    void Show() override;
    ArrowType* CurrentArrow() const { return current_; }

    void OnCreated() override;

private:
    void Place(Camera* camera, TooltipArrow arrow);
    void ApplyScale(float scale);
    void FillPackage(const ArrowType& arrow, const RewardLines& rewards, bool greyWhenNotOwned) const;
    Sequence ShowRoutine();
    void ApplyArrow(TooltipArrow direction);
    ArrowType* FindArrow(TooltipArrow direction);
    void MakeCurrent(ArrowType& arrow);
    void AttachAbility() const;

    std::vector<ArrowType> arrayArrowInfo;
    float autoCloseTime = 3;
    MaybeRef<SceneObject> unitItem; // The slot for what a package holds.
    MaybeRef<UICharacterAbilityStat> characterAbility;

    TooltipArrow cameFrom_ = TooltipArrow::Max, preferred_ = TooltipArrow::Max;
    SequenceRef show_;
    ArrowType* current_ = nullptr;

    DESCRIBE(UIBaseTooltip, ITooltip, arrayArrowInfo, autoCloseTime, unitItem, characterAbility)
};
