// Shows what was granted: the items, then each new friend, each new costume, and each choice that the player still has.
#pragma once
#include "engine/base/Delegate.h"
#include "userdata/RewardInfo.h"
#include <functional>
#include <string>

enum class RewardResultFormType {
    Default = 0,
    Event_Normal = 1,
    Event_Coffee = 2,
    Event_Attend = 3,
    Event_AttendBonus = 4,
    Event_AttendLastBonus = 5,
    Event_OneTimeReward = 6,
    Event_CouponReward = 7,
    Event_BlockMaking = 8,
    Event_ServerReward = 9,
    Event_NormalBox = 10,
    Event_DiceEvent = 11,
    InAppPurchase = 100,
    Max = 101
};

namespace UserData {
class SavedChoice;
}

namespace RewardResults {
// The popups of a result, set by their screens. Each returns whether it has opened its popup; what does not open is
// passed over.
struct PopupSet {
    using Texts = std::pair<std::string, std::string>; // Title and description.
    std::function<bool(const Texts& texts, const RewardLines& items, int itemId)> showItems;
    std::function<bool(RewardResultFormType form, const Texts& texts, const RewardLines& rewards)> showEvent;
    std::function<bool(int characterId, bool canEquip)> showCharacter;
    std::function<bool(int skinId, bool canEquip)> showSkin;
    std::function<bool(const Texts& texts, UserData::SavedChoice& choice)> showChoice;
    std::function<bool(const RewardLines& rewards, const RewardLines& bonus, const Action& closed)> showWishLamp;
    std::function<void()> ended; // Nothing follows any more.
};
inline PopupSet Popups;

// A second result waits for the first to end.
void Open(RewardResultFormType form, std::string title, std::string description, DataGroupType type, int id,
          RewardLines rewards, bool isActiveEquip, Action closeCallBack);
void OpenDefault(std::string title, DataGroupType type, int id, RewardLines rewards, Action closeCallBack);
void OpenWithDescription(std::string title, std::string description, DataGroupType type, int id, RewardLines rewards,
                         Action closeCallBack);
void AskForChoices(std::string title, std::string subTitle, Action callback); // Without a result.

bool IsRunning();
bool HasNext(); // Another popup follows the present one.
DataGroupType GetDataGroup();
int GetId();

// The result of the wish lamp, granted when its popup has closed, once for each lamp.
void ShowWishLampRewards(const RewardLines& rewards, const RewardLines& bonusRewards);
void OnWishLampResultClosed(const RewardLines& rewards, const RewardLines& bonusRewards);
}
