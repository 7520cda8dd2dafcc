/*
 * Shows granted rewards as a chain of popups, one result at a time. Open adds a result to waiting
 * and starts ShowAll, which moves the front entry into current, sorts its lines into items,
 * characters and skins, and waits for each popup to close before it opens the next. Finish then
 * runs the caller's callback and clears current. This state is shared by the whole namespace, and
 * isRunning keeps a second loop from touching it. AskForChoices and the wish lamp go round the
 * queue but share ShowChoices with it.
 */
#include "ui/RewardResults.h"
#include "core/GameManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Async.h"
#include "engine/scene/Guard.h"
#include "rules/goods/PendingRewards.h"
#include "rules/goods/SavedChoice.h"
#include "rules/passes/WishLamps.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include "util/PopupId.h"
#include <deque>

namespace RewardResults {
namespace {
struct Result {
    RewardResultFormType form = RewardResultFormType::Max;
    PopupSet::Texts texts;
    DataGroupType type = DataGroupType::None;
    int id = 0;
    RewardLines rewards;
    bool canEquip = true;
    Action closed;
};

std::deque<Result> waiting;
Result current;
// Set from the moment an entry is taken until its callback has returned. An Open in between only
// adds to waiting.
bool isRunning = false;

// The contents of the current result that are still to be shown.
RewardLines items;
// Both are taken from the back, so the last one listed is shown first: 3, 7 shows 7 and then 3.
std::vector<int> characters, skins;

bool CanShowPopups() {
    return SceneLoadingManager::isPopupSceneLoaded && !PopupScene::HasNoInstance();
}

// Also ends when the popup scene is gone, so that the chain still reaches Finish.
Async UntilClosed(PopupId popup) {
    const auto isClosed = [popup] { return !CanShowPopups() || !PopupScene::IsActive(popup); };
    co_await WaitUntilAsync(isClosed);
}

// ---- Sorting the lines ----

void SortCharacter(const RewardInfo& line) {
    const auto* row = Table::Character.TryGetCharacterById(line.id);
    if (!row) return Log::Debug("the reward names character {}, which has no row", line.id);
    // Base rows are new friends, the others costumes. A costume logged as GetSkinEvent gets no
    // popup of its own.
    if (row->IsBase())
        characters.push_back(line.id);
    else if (line.logType != MorvLogType::GetSkinEvent)
        skins.push_back(line.id);
}

void AddItem(const RewardInfo& line) {
    if (line.type == DataGroupType::Item && !Table::Item.TryGetItemById(line.id))
        return Log::Debug("the reward names item {}, which has no row", line.id);
    RewardInfo shown = line;
    shown.choice = 0;
    items.push_back(shown);
}

void SortRewardsForResult(const RewardLines& rewards, RewardResultFormType form) {
    items.clear(), characters.clear(), skins.clear();
    for (const RewardInfo& line : rewards) {
        // The contents of a purchase were seen before it was bought.
        const bool isListed = form == RewardResultFormType::Default ||
                              (form == RewardResultFormType::InAppPurchase &&
                               (line.type == DataGroupType::Characterpart || line.isReplacedPiece));
        // Characters are sorted out for every form, whatever isListed says. Event forms list no
        // items here, because showEvent gets the whole of current.rewards.
        if (line.type == DataGroupType::Character)
            SortCharacter(line);
        else if (line.type != DataGroupType::Pass && isListed)
            AddItem(line);
    }
}

// ---- Showing them ----

Async ShowItems() {
    const int itemId = current.type == DataGroupType::Item ? current.id : 0;
    // Emptied before the popup opens, so that HasNext counts only what comes after it.
    const RewardLines lines = std::exchange(items, {});
    if (!lines.empty() && Popups.showItems && Popups.showItems(current.texts, lines, itemId))
        co_await UntilClosed(PopupId::RewardResult);
}

Async ShowCharacters() {
    while (!characters.empty()) {
        const int character = characters.back();
        characters.pop_back();
        // Only the last character or skin of the result can get true. Two characters without a
        // skin get false, then true; with a skin as well, both get false and the last skin gets
        // true.
        const bool canEquip = current.canEquip && characters.empty() && skins.empty();
        if (Popups.showCharacter && Popups.showCharacter(character, canEquip))
            co_await UntilClosed(PopupId::RewardCharacter);
    }
}

Async ShowSkins() {
    while (!skins.empty()) {
        const int skin = skins.back();
        skins.pop_back();
        if (Popups.showSkin && Popups.showSkin(skin, current.canEquip && skins.empty()))
            co_await UntilClosed(PopupId::PurchaseSkinInfo);
    }
}

// Until the player has picked a friend for each of the waiting charms.
Async ShowChoices(PopupSet::Texts texts) {
    while (CanShowPopups() && !UserData::GetPendingChoices().empty()) {
        auto& choice = *UserData::GetPendingChoices().back();
        // Copied, because the choice may no longer exist once its popup has closed.
        const int id = choice.id;
        if (!Popups.showChoice || !Popups.showChoice(texts, choice)) break;
        co_await UntilClosed(PopupId::RewardSelectPiece);
        co_await UntilClosed(PopupId::RewardResult); // The choice may have opened another.
        // With ids 4 and 9 pending, 9 is asked first. If it is gone afterwards, 4 follows. If it
        // is still the last, the loop ends, or it would ask for 9 again and again.
        const auto left = UserData::GetPendingChoices();
        if (!left.empty() && left.back()->id == id) break; // It was refused, and waits for the next occasion.
    }
}

// The callback runs while current and isRunning are still set. GetId and GetDataGroup therefore
// answer for this result, and an Open inside the callback is queued instead of starting a second
// loop.
void Finish() {
    PendingRewards::ClearLists();
    Guarded(nullptr, "end of a reward's popups", Action(current.closed)); // The callback may still ask what was shown.
    current = {};
    isRunning = false;
}

Async ShowCurrent() {
    SortRewardsForResult(current.rewards, current.form);
    const bool isPurchase = current.form == RewardResultFormType::InAppPurchase;
    // Default shows its items first, while a purchase leaves them until after the characters and
    // skins. The choices come last in each form.
    if (current.form == RewardResultFormType::Default)
        co_await ShowItems();
    else if (!isPurchase && !current.rewards.empty() && Popups.showEvent &&
             Popups.showEvent(current.form, current.texts, current.rewards))
        co_await UntilClosed(PopupId::RewardResultEvent);
    co_await ShowCharacters();
    co_await ShowSkins();
    if (isPurchase) co_await ShowItems();
    co_await ShowChoices(current.texts);
}

Async ShowAll() {
    // isRunning is tested on each pass because Popups.ended may call Open. The ShowAll started
    // there then takes over the queue, and this loop has to stop.
    while (!isRunning && !waiting.empty()) {
        isRunning = true;
        current = std::move(waiting.front());
        waiting.pop_front();
        try {
            // Without the popup scene the result is passed over, but its callback still runs.
            if (CanShowPopups()) co_await ShowCurrent();
        } catch (const std::exception& error) {
            Log::Error("a reward could not be shown: {}", error.what());
        }
        Finish(); // A result that could not be shown ends too.
        if (waiting.empty() && !isRunning && Popups.ended) Popups.ended();
    }
}
}

void Open(RewardResultFormType form, std::string title, std::string description, DataGroupType type, int id,
          RewardLines rewards, bool isActiveEquip, Action closeCallBack) {
    waiting.push_back({form,
                       {std::move(title), std::move(description)},
                       type,
                       id,
                       std::move(rewards),
                       isActiveEquip,
                       std::move(closeCallBack)});
    ShowAll();
}

void OpenDefault(std::string title, DataGroupType type, int id, RewardLines rewards, Action closeCallBack) {
    OpenWithDescription(std::move(title), Texts::DefaultText, type, id, std::move(rewards), std::move(closeCallBack));
}

void OpenWithDescription(std::string title, std::string description, DataGroupType type, int id, RewardLines rewards,
                         Action closeCallBack) {
    Open(RewardResultFormType::Default, std::move(title), std::move(description), type, id, std::move(rewards), true,
         std::move(closeCallBack));
}

// Takes its arguments by value, since the coroutine can outlive the call that started it. The
// callback runs after a failed choice too: the wish lamp uses it to turn the stored scene cameras
// on again.
static Async ShowChoicesAlone(PopupSet::Texts texts, Action callback) {
    try {
        co_await ShowChoices(texts);
    } catch (const std::exception& error) {
        Log::Error("a choice could not be shown: {}", error.what());
    }
    callback();
}
void AskForChoices(std::string title, std::string subTitle, Action callback) {
    ShowChoicesAlone({std::move(title), std::move(subTitle)}, std::move(callback));
}

bool IsRunning() {
    return isRunning;
}
bool HasNext() {
    const bool isLast = items.empty() && characters.empty() && skins.empty() && waiting.empty();
    return isRunning && !(isLast && UserData::GetPendingChoices().empty());
}
DataGroupType GetDataGroup() {
    return current.type;
}
int GetId() {
    return current.id;
}

// ---- The wish lamp ----

void ShowWishLampRewards(const RewardLines& rewards, const RewardLines& bonusRewards) {
    PendingRewards::SetLists(rewards, bonusRewards);
    // Captures copies, because the popup may close after the caller's lists are gone. If no popup
    // opens, closed runs at once, so the rewards don't depend on it.
    const Action closed = [rewards, bonusRewards] { OnWishLampResultClosed(rewards, bonusRewards); };
    if (!Popups.showWishLamp || !Popups.showWishLamp(rewards, bonusRewards, closed)) closed();
}

void OnWishLampResultClosed(const RewardLines& rewards, const RewardLines& bonusRewards) {
    if (const auto* lamp = WishLamps::TryGetByTeamId(WishLamps::PlayersTeam))
        WishLamps::GrantRewards(lamp->zoneId, rewards, bonusRewards);
    PendingRewards::ClearLists();
    AskForChoices(TableManager::GetLocaleText(LocaleKey::WishLampRewards), Texts::DefaultText, [] {
        GameManager::SetStoredSceneCamerasEnabled(true);
        SceneController* scene = SceneLoadingManager::GetController(SceneType::WishLamp);
        if (scene && SceneLoadingManager::IsSceneShown(SceneType::WishLamp)) scene->CallMethod("PlayCharacterSpecial");
    });
}
}
