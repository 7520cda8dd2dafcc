// The words in which lessons are written.
#pragma once
#include "engine/base/Reflect.h"

// Scripts name their steps in any letter case, or by these numbers.
enum class TutorialStepType {
    // Values count up from 0: WaitSecond is 0 and Message is 1. As scripts may hold these numbers,
    // a new step belongs at the end; one put in between would change the meaning of every number
    // after it.
    WaitSecond,
    Message,
    MessageClose,
    FocusTarget,
    FocusRect,
    FocusObject,
    WaitPopup,
    WaitScene,
    ActiveDim,
    ClearDimRect,
    DimTargetClick,
    TargetClick,
    JumpCondition,
    Reward,
    PlayEffect,
    TutorialSkip,
    TutorialPushPermission,
    WaitZoneLoading,
    OpenHelpPopup,
    FocusZone,
    // From here, 20, to StartPopupZentilEquip, 27, the steps are listed in
    // TutorialScript::ScreenSteps.
    StarAdventureReward,
    CharacterSelect,
    SkinEquip,
    WishLamp,
    WorldMapSelect,
    ShopBuy,
    // Its step does nothing, but the name must stay: without it every later step would move down
    // by one.
    DimZoneByScreen,
    StartPopupZentilEquip,
    // From here, 28, to the end, the steps are listed in TutorialScript::StageSteps and need a
    // running stage.
    IngameWaitReadyToPlay,
    IngameWaitControl,
    IngameDimChip,
    IngameDimBarrier,
    IngameDragEvent,
    IngameTouchEvent,
    IngameControlLock,
    IngameControlUnLock,
    // Number 36, apart from the related IngameDimChip at 30. Moving it next to that one would
    // renumber the six steps in between.
    IngameFocusChip
};
// Repeats the enumerators by hand, so a new step has to be added here as well as above. The same
// goes for the other described enums.
DESCRIBE_ENUM(TutorialStepType, WaitSecond, Message, MessageClose, FocusTarget, FocusRect, FocusObject, WaitPopup,
              WaitScene, ActiveDim, ClearDimRect, DimTargetClick, TargetClick, JumpCondition, Reward, PlayEffect,
              TutorialSkip, TutorialPushPermission, WaitZoneLoading, OpenHelpPopup, FocusZone, StarAdventureReward,
              CharacterSelect, SkinEquip, WishLamp, WorldMapSelect, ShopBuy, DimZoneByScreen, StartPopupZentilEquip,
              IngameWaitReadyToPlay, IngameWaitControl, IngameDimChip, IngameDimBarrier, IngameDragEvent,
              IngameTouchEvent, IngameControlLock, IngameControlUnLock, IngameFocusChip)

// The things that a lesson can point at: the object that shows it has a UIFindableObject.
enum class TutorialTarget {
    // Stands for no target; ButtonOf gives it for a direction that has no gravity button.
    None,
    Lobby_StarAdventure,
    Lobby_WishLamp,
    Lobby_Guild,
    Lobby_Shop,
    Lobby_Achieve,
    Lobby_Rank,
    Lobby_Character,
    Lobby_WorldMap,
    Lobby_QuickStart,
    Lobby_ModeChange,
    Lobby_Star,
    Lobby_Heart,
    // Names the whole list. The star adventure step looks for payable missions among the cells
    // below it, and ends at once if the list cannot be found.
    StarAdventure_RewardList,
    // The trail's list, in which the cell with the wanted StarAdventureId is searched for.
    StarAdventure_AchieveList,
    StarAdventure_Close,
    Character_SkinParts,
    Character_Select,
    Character_LevelUp,
    // SkinEquip looks below this for a costume that the player owns.
    Character_SkinList,
    WishLamp_WorldMapHeader,
    WishLamp_WorldMap,
    WishLamp_Rewards,
    WishLamp_CharacterSelect,
    WishLamp_Wish,
    // Holds the friends to choose from for the wish lamp; the WishLamp step marks free ones among
    // its cells.
    WishLamp_Select_ZentilRect,
    WishLamp_Select_Close,
    GuildTower_Ticket,
    GuildOccupy_Heart,
    Shop_Tab,
    Shop_Goods_Diamond,
    Shop_Goods_Diamond_Label,
    Stage_Mission,
    Stage_TurnCount,
    Stage_Booster_0,
    Stage_Booster_1,
    Stage_Booster_2,
    Stage_Gravity_Root,
    // ButtonOf maps the four directions to this and the next three.
    Stage_Gravity_Up,
    Stage_Gravity_Down,
    Stage_Gravity_Left,
    Stage_Gravity_Right,
    Popup_Stage_Start,
    Popup_Stage_StartItemList,
    Popup_WorldMap_ModeChange,
    Popup_Reward_Character_BG,
    Popup_Reward_Character_TouchDesc,
    Popup_Purchase_Skin_Equip,
    Popup_League_Join,
    Popup_Purchase_PurchaseConfirm_Buy,
    Popup_Purchase_PurchaseComplete_Okay,
    Popup_WishLamp_Btn,
    Popup_Stage_StartItem1,
    Popup_Stage_StartItem2,
    Popup_Stage_StartItem3,
    Popup_Stage_StartItem4,
    Popup_Stage_SelectCharacter,
    // StartPopupZentilEquip looks for the friend's unit below this one, after the panel has
    // scrolled to it.
    Popup_Stage_SelectCharacterRect,
    Popup_Stage_SelectCharacter_Exit,
    Popup_Stage_RewardRect,
    Shop_Close,
    Max
};
DESCRIBE_ENUM(TutorialTarget, None, Lobby_StarAdventure, Lobby_WishLamp, Lobby_Guild, Lobby_Shop, Lobby_Achieve,
              Lobby_Rank, Lobby_Character, Lobby_WorldMap, Lobby_QuickStart, Lobby_ModeChange, Lobby_Star, Lobby_Heart,
              StarAdventure_RewardList, StarAdventure_AchieveList, StarAdventure_Close, Character_SkinParts,
              Character_Select, Character_LevelUp, Character_SkinList, WishLamp_WorldMapHeader, WishLamp_WorldMap,
              WishLamp_Rewards, WishLamp_CharacterSelect, WishLamp_Wish, WishLamp_Select_ZentilRect,
              WishLamp_Select_Close, GuildTower_Ticket, GuildOccupy_Heart, Shop_Tab, Shop_Goods_Diamond,
              Shop_Goods_Diamond_Label, Stage_Mission, Stage_TurnCount, Stage_Booster_0, Stage_Booster_1,
              Stage_Booster_2, Stage_Gravity_Root, Stage_Gravity_Up, Stage_Gravity_Down, Stage_Gravity_Left,
              Stage_Gravity_Right, Popup_Stage_Start, Popup_Stage_StartItemList, Popup_WorldMap_ModeChange,
              Popup_Reward_Character_BG, Popup_Reward_Character_TouchDesc, Popup_Purchase_Skin_Equip, Popup_League_Join,
              Popup_Purchase_PurchaseConfirm_Buy, Popup_Purchase_PurchaseComplete_Okay, Popup_WishLamp_Btn,
              Popup_Stage_StartItem1, Popup_Stage_StartItem2, Popup_Stage_StartItem3, Popup_Stage_StartItem4,
              Popup_Stage_SelectCharacter, Popup_Stage_SelectCharacterRect, Popup_Stage_SelectCharacter_Exit,
              Popup_Stage_RewardRect, Shop_Close, Max)

enum class TutorialGuideKind { None, Arrow_Vertical, Arrow_Horizontal, Tap, Swipe, Max };
DESCRIBE_ENUM(TutorialGuideKind, None, Arrow_Vertical, Arrow_Horizontal, Tap, Swipe, Max)

enum class TutorialArrowDirection { Bottom, Up, Left, Right, Max }; // The arrow is on this side of its target.
// Bottom, Up, Left and Right have the same values, 0 to 3, as in TutorialMessagePosition, but Max
// is 4 here and Center is 4 there.
DESCRIBE_ENUM(TutorialArrowDirection, Bottom, Up, Left, Right, Max)

enum class TutorialMessagePosition { Bottom, Up, Left, Right, Center, TopRight, TopLeft, BottomLeft, BottomRight, Max };
DESCRIBE_ENUM(TutorialMessagePosition, Bottom, Up, Left, Right, Center, TopRight, TopLeft, BottomLeft, BottomRight, Max)

enum class TutorialMessagePivot { Center, Left, Right, Top, TopLeft, TopRight, Bottom, BottomLeft, BottomRight, Max };
// Not in the order of TutorialMessagePosition: Center is 0 here and 4 there. A position must be
// mapped to a pivot by name, not cast.
DESCRIBE_ENUM(TutorialMessagePivot, Center, Left, Right, Top, TopLeft, TopRight, Bottom, BottomLeft, BottomRight, Max)

enum class TutorialBarrierSide { Up, Left, Right, Down, Max }; // A side of a cell.
// The order differs from TutorialDirection: 1 is Left here and Down there, so the values of the
// two cannot be exchanged.
DESCRIBE_ENUM(TutorialBarrierSide, Up, Left, Right, Down, Max)

enum class TutorialDirection { Up, Down, Left, Right, Max }; // Direction of a swipe, or of gravity.
// Max is the default in the records of the steps and means that no direction was given. ToGravity
// turns it into Invalid.
DESCRIBE_ENUM(TutorialDirection, Up, Down, Left, Right, Max)

enum class TutorialJumpCondition {
    None,
    StarAdventureRewarded,
    UsedStarCount,
    IsNightMode,
    AlreadySelectWishLamp,
    TutorialCompleted,
    Max
};
DESCRIBE_ENUM(TutorialJumpCondition, None, StarAdventureRewarded, UsedStarCount, IsNightMode, AlreadySelectWishLamp,
              TutorialCompleted, Max)

enum class TutorialHelpPopupType { None, GuildTower, GuildOccupy, League };
// Has no Max at its end, unlike the other small enums here, so code cannot use one as a bound.
DESCRIBE_ENUM(TutorialHelpPopupType, None, GuildTower, GuildOccupy, League)

struct TutorialMessageData {
    std::string MessageKey, CharacterName;
    bool IsWaitTouch = false;
    float WaitSeconds = 0; // Pause after the message.
    // The default is Bottom, whereas the Words of the pointing steps start from Center.
    TutorialMessagePosition Position = TutorialMessagePosition::Bottom;
    // An int, unlike the bool IsWaitTouch, and on unless the script says otherwise.
    int IsAutoClose = 1;
    // Shifts the box from the place that Position gives; 0, 0 leaves it there.
    int OffsetX = 0, OffsetY = 0;
    // The corner or side of the box that is placed. Max follows the position.
    TutorialMessagePivot Pivot = TutorialMessagePivot::Max;
    // Pivot comes last in the list, as it does in the struct; a field missing here would be
    // unknown to whatever reads the record by its description.
    DESCRIBE_RECORD(TutorialMessageData, void, MessageKey, CharacterName, IsWaitTouch, WaitSeconds, Position,
                    IsAutoClose, OffsetX, OffsetY, Pivot)
};
