// Long rows of visits to the friends, with gifts of all forms, ended at any moment. FRIEND_VISITS=3000 for the whole of
// it, FRIEND_KILLS=300 for as many deals during which the game is killed.
#include "core/SoundManager.h"
#include "engine/base/Random.h"
#include "engine/device/AudioSource.h"
#include "engine/device/Screen.h"
#include "engine/widgets/Controls.h"
#include "rules/characters/Characters.h"
#include "rules/characters/LevelUp.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/SavedChoice.h"
#include "rules/goods/SavedPhotoAlbum.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestProgress.h"
#include "rules/quests/SavedQuest.h"
#include "rules/shop/ObtainWays.h"
#include "scenes/characters/Wardrobe.h"
#include "scenes/quests/AchieveScene.h"
#include "scenes/rewards/PopupRewardSelectPiece.h"
#include "tables/Character.h"
#include "tables/Grade.h"
#include "tables/Quest.h"
#include "tables/Shop.h"
#include "tests/rules/Ledger.h"
#include "tests/scenes/characters/Friends.h"
#include "tests/userdata/Commits.h"
#include "ui/RewardResults.h"
#include "ui/UICharacterZentilUnit.h"
#include <cstdlib>

class FriendsSoakTest : public FriendsTest {
protected:
    // Text that is no number counts as 0, and the test then runs no rounds.
    static int Wanted(const char* name, int usually) {
        const char* wanted = std::getenv(name);
        return wanted ? std::atoi(wanted) : usually;
    }
    // From 0 to count - 1, which is why it can index a list directly. The count must be at least
    // 1.
    int Roll(int count) { return dice.Range(0, count); }
    int AnyFriend() {
        const auto& ids = Table::Character.BaseCharacterIds;
        return ids[size_t(Roll(int(ids.size())))];
    }
    int AnyCostume() {
        const auto& ids = *Table::Character.GetCharacterIdsByReferenceId(AnyFriend());
        return ids[size_t(Roll(int(ids.size())))];
    }
    // Names the scene, the open popups and their texts, for the messages of failed checks: after a
    // random row of actions nothing else tells where it got stuck.
    static std::string WhatIsOpen() {
        std::string open = fmt::format("{}", EnumText(GameManager::GetCurrentSceneType()));
        for (const BasePopup* popup : PopupScene::GetInstance()->GetObject()->GetAllBelow<BasePopup>())
            if (popup->IsOpen()) {
                open += fmt::format(", {}:", popup->GetObject()->Name);
                for (const Label* label : popup->GetObject()->GetAllBelow<Label>())
                    open += fmt::format(" {}", label->Text());
            }
        return open + (RewardResults::IsRunning() ? ", results" : "");
    }
    // A fixed seed lets the dice fall the same way in each run. Adding or removing a roll changes
    // all that follow it.
    RandomGenerator dice{15};
};

// ---- Visits ----

class FriendVisits : public FriendsSoakTest {
protected:
    RewardLines MakeGifts() {
        RewardLines gifts;
        // Makes 1 to 9 gifts, since the loop still runs at 0. Half of the rolls, 2 and 3, give
        // character parts; gold comes in hundreds from 100 to 900.
        for (int i = Roll(9); i >= 0; --i) switch (Roll(4)) {
            case 0: gifts.push_back({DataGroupType::Item, FixedItemId::Gold, 100 * (1 + Roll(9))}); break;
            case 1: gifts.push_back({DataGroupType::Character, AnyCostume(), 1}); break;
            default: gifts.push_back({DataGroupType::Characterpart, AnyFriend(), 1 + Roll(12)});
            }
        return gifts;
    }
    void GiveSomething() {
        RewardLines lines;
        for (const RewardInfo& gift : MakeGifts()) {
            // The results show what was really granted, which need not match the gift line for
            // line.
            const auto granted =
                RewardManager::GiveReward(gift.type, gift.id, gift.count, MorvLogType::Cheat, LogKey::None);
            lines.insert(lines.end(), granted.begin(), granted.end());
        }
        constexpr int boxes[] = {0, 306, 307, 340, 301}; // The last is a package.
        // The 1 is added because Roll leaves out its upper bound, and the last form should be
        // drawn too.
        RewardResults::Open(RewardResultFormType(Roll(int(RewardResultFormType::Event_DiceEvent) + 1)), "", "",
                            DataGroupType::Item, boxes[Roll(5)], lines, Roll(2) == 0, {});
    }
    // With a finger, whatever takes it there.
    void TapSomething() {
        // Tries up to 40 random points and taps the first one where a button is hit. Asking
        // WidgetInput keeps it honest: a button covered by something else isn't reached. If no
        // point fits, nothing happens.
        for (int tries = 0; tries < 40; ++tries) {
            const Vector2 point{dice.Range(0.f, float(Screen::Width())), dice.Range(0.f, float(Screen::Height()))};
            const SceneObject* hit = WidgetInput::HitAt(point);
            if (!hit || !hit->Get<Button>()) continue;
            // Press and release share an id and a point, with a moment between them, so that the
            // game sees one finger and handles both events.
            Input::Post({.kind = InputEvent::TouchDown, .id = 1, .position = point});
            Play(0.05);
            Input::Post({.kind = InputEvent::TouchUp, .id = 1, .position = point});
            return Play(0.05);
        }
    }
    void Visit() {
        constexpr SceneType screens[] = {SceneType::Character, SceneType::Character, SceneType::Achieve};
        // The friends' screen is listed twice and so drawn two times in three. The random numbers
        // pick view, friend and a further option; the quest screen receives them as well.
        SceneEscapeEventManager::Open(screens[Roll(3)], SceneParam{Roll(4), AnyFriend(), Roll(2)});
        Play(0.1);
        // Between 3 and 14 actions, with pauses down to nothing, so that many of them fall into
        // animations and loading.
        for (int actions = 3 + Roll(12); actions > 0; --actions) {
            Play(dice.Range(0.f, 0.4f));
            switch (Roll(16)) {
            case 0:
                if (!IsInLobby()) Press(Key::Escape); // There it asks whether to leave the game.
                break;
            case 1: PopupScene::CloseAllPopups(); break;
            case 2: GiveSomething(); break;
            case 3: UserData::SavedPhotoAlbum::AddPiece(701 + Roll(9), 2, MorvLogType::PhotoAlbumPiece); break;
            case 4: Play(2.5); break; // Reads.
            default:
                // Eleven of the sixteen rolls are taps. They wait until the lobby is the main
                // scene and something lies over it, as a tap in the bare lobby could lead
                // elsewhere.
                if (SceneLoadingManager::GetMainSceneType() == SceneType::Lobby && !IsInLobby()) TapSomething();
            }
        }
    }
    static bool IsInLobby() {
        return GameManager::GetCurrentSceneType() == SceneType::Lobby && PopupScene::GetOpenPopupCount() == 0;
    }
    // One visit in eight is cut off by a scene change; the others go back by the escape key.
    // Either way it ends only when the lobby is ready, free of popups and done with results.
    void Leave() {
        if (Roll(8) == 0) SceneLoadingManager::ChangeSceneKeepingPicture(SceneType::Lobby); // In the middle of all.
        ReadUntil([] {
            // ReadUntil closes popups itself, so this key is pressed only when none is open and a
            // scene still has to be left.
            if (PopupScene::GetOpenPopupCount() == 0 && !IsInLobby()) Press(Key::Escape);
            return IsReady() && IsInLobby() && !RewardResults::IsRunning() && LobbyScene::IsFree();
        });
        Play(0.5);
    }
};

TEST_F(FriendVisits, LeaveNothingBehind) {
    Own({Maple});
    EnterFromTitle();
    size_t components = 0;
    Ledger ledger;
    // Stops at the first failure, because later visits would start from a broken state.
    for (int i = 0, visits = Wanted("FRIEND_VISITS", 40); i < visits && !HasFailure(); ++i) {
        SCOPED_TRACE(i);
        // The diamonds are set before the ledger begins, so that this gift isn't part of what it
        // follows.
        Set(FixedItemId::Diamond, 500);
        ledger.Begin();
        Visit();
        Leave();
        EXPECT_TRUE(IsInLobby()) << WhatIsOpen();
        // Screens over the lobby may take over camera and input; both must be back once the player
        // is.
        EXPECT_TRUE(Lobby().MainCamera->IsEnabled());
        EXPECT_TRUE(Lobby().arrayCameraEventSystem.front()->IsEnabled());
        bool hasMusic = false;
        for (const AudioSource* source : SoundManager::GetInstance().GetObject()->GetAllBelow<AudioSource>()) {
            const bool isEffect = source->GetObject()->Name.starts_with("Effect");
            // A looping effect that still plays here belongs to a screen that has gone, and
            // nothing would stop it.
            EXPECT_FALSE(isEffect && source->IsLooping() && source->IsPlaying()) << source->Clip()->Name;
            hasMusic |= !isEffect && source->IsPlaying();
        }
        EXPECT_TRUE(hasMusic);
        ledger.Read();
        EXPECT_EQ(ledger.FindFault(FixedItemId::Gold), "");
        const size_t now = FindComponents(Component::StaticType()).size();
        if (i == 100) components = now; // By then the pools are full.
        // Up to round 100 the bound is now + 1 and holds by itself. After that the count may
        // exceed the one of round 100 by less than 3000, so growth is judged only in runs of more
        // than 101 visits.
        EXPECT_LT(now, i > 100 ? components + 3000 : now + 1) << "something stays behind";
    }
}

// ---- Deals ----

// The player's file when the game dies at a commit.
namespace DeadGame {
int commitsLeft = -1; // -1: it lives.
int commits = 0;
std::filesystem::path folder;

// The journal, WAL and shared memory files belong to the database and may hold part of its state,
// so all four move together. Old ones are removed first, even if the source has none: a leftover
// from another moment mustn't be paired with the new database.
void Copy(const std::filesystem::path& from, const std::filesystem::path& to) {
    std::filesystem::create_directories(to);
    for (const auto* file : {"player.db", "player.db-journal", "player.db-wal", "player.db-shm"}) {
        std::filesystem::remove(to / file);
        if (std::filesystem::exists(from / file)) std::filesystem::copy_file(from / file, to / file);
    }
}
void OnCommit(sqlite3*) {
    ++commits;
    // With 2 left, two commits pass and the third copies the files; the counter then stands at -1,
    // so no later commit copies again. The running game isn't stopped: the copy is what a killed
    // one would have left.
    if (commitsLeft >= 0 && commitsLeft-- == 0) Copy(Application::DataFolder(), folder);
}
}

class FriendDeals : public FriendsSoakTest {
protected:
    // One purchase or claim, split so that it can be repeated. isPaid and isDone look at the two
    // halves separately: after a kill they must agree, both true or both false.
    struct Deal {
        std::string name;
        std::function<void()> open, make; // The way there, and the button.
        std::function<bool()> isPaid, isDone;
    };

    // The listener is global, so the destructor takes it away again for the tests that follow.
    FriendDeals() { Commits::Hear(DeadGame::OnCommit); }
    ~FriendDeals() override {
        Commits::Hear({});
        std::filesystem::remove_all(DeadGame::folder);
    }

    Deal LevelUp() {
        int id = 0;
        // Rolls until a friend has a next level. Violet is left out because the invitation needs
        // her not to be owned.
        do id = AnyFriend();
        while (id == Violet || !Characters::GetLevelUpState(id).next);
        Own({id});
        // Read again after the friend is given, so that level and price are those of the friend as
        // now owned.
        const LevelUpState state = Characters::GetLevelUpState(id);
        // Parts and gold are set to the exact price. Paid then means both are 0, and a second
        // charge couldn't go through unnoticed.
        SetParts(id, state.next->PartCount);
        Set(FixedItemId::Gold, state.next->ReqGold);
        return {fmt::format("level {} of {}", state.level + 1, id),
                [id] {
                    Open(SceneType::Character, SceneParam{1, id});
                },
                [] { Find("buttonLevelUp")->Get<Button>()->OnClick(); },
                [id] { return RewardManager::GetGold() == 0 && Block(id).partCount == 0; },
                [id, state] { return Block(id).level == state.level + 1; }};
    }
    Deal Invitation() {
        // Takes Violet away if an earlier round invited her, so the deal can be offered again.
        UserData::SavedCharacter::StopCharacter(Violet);
        Set(FixedItemId::Gold, 3000);
        return {"an invitation",
                [] {
                    Open(SceneType::Character, SceneParam{1, Violet});
                },
                [] {
                    Find("buttonNeedUnlock")->Get<Button>()->OnClick();
                    Find("uICharacterSummonInfo")->CallMethod("OnClicked_Get");
                },
                [] { return RewardManager::GetGold() == 0; }, [] { return UserData::SavedCharacter::IsOwned(Violet); }};
    }
    Deal Costume() {
        for (const auto& [id, row] : Table::Character.GetRows()) {
            const auto* product = row.IsBase() ? nullptr : Characters::GetObtainState(row).product;
            // Skips base characters, costumes without a product and those already owned. Once none
            // is left, the function falls back to a level.
            if (!product || UserData::SavedCharacter::SkinExist(row.ReferenceId, id)) continue;
            Own({row.ReferenceId});
            const int money = RewardManager::GetItemIdOfGoods(product->ShopGoodsType);
            Set(money, product->Price);
            return {fmt::format("costume {}", id),
                    [&row] {
                        Open(SceneType::Character, SceneParam{1, row.ReferenceId, 1});
                    },
                    [&row] {
                        for (auto* cell : Friends().GetObject()->GetAllBelow<UICharacterSkinListUnit>())
                            if (cell->GetRow() == &row) cell->CallMethod("OnClicked_Buy");
                        // The question doesn't have to be there: without it, the tap on the cell
                        // was the whole purchase.
                        if (auto* question = PopupScene::GetOpenPopup<BasePopup>(PopupId::PurchaseConfirm))
                            question->CallMethod("OnClicked_Buy");
                    },
                    [money] { return RewardManager::GetCount(money) == 0; },
                    [&row] { return UserData::SavedCharacter::SkinExist(row.ReferenceId, row.Id); }};
        }
        return LevelUp();
    }
    Deal Achievement() {
        for (const int chain : *QuestManager::GetChainKeys(QuestTitleType(1 + Roll(5)))) {
            const auto* row = Table::Quest.TryGetActiveQuestById(QuestManager::GetCurrentQuestId(chain));
            // Claimed quests can't be claimed again, and special rewards are skipped because the
            // check below compares a plain count.
            if (UserData::SavedQuest::GetQuestState(row->Id) == RewardStateType::Received ||
                Rewards::IsSpecialKind(row->DataGroupType, row->RewardId))
                continue;
            // Reports the full goal at once. A quest that still isn't achieved after that is
            // passed over.
            QuestProgressUpdater::ApplyQuestUpdates({{row->QuestConditionType, row->ConnectId, row->QuestGoalCount}});
            if (UserData::SavedQuest::GetQuestState(row->Id) != RewardStateType::Achieved) continue;
            const int before = RewardManager::GetCount(row->RewardId);
            return {fmt::format("quest {}", row->Id), [row] { Open(SceneType::Achieve, SceneParam{row->Id}); },
                    [row] {
                        for (auto* slot : AchieveScene::GetInstance()->GetObject()->GetAllBelow<UISlotAchieve>())
                            if (slot->Row() == row) return slot->CallMethod("OnClicked_Reward"), void();
                    },
                    [row, chain] {
                        // Here the price is the claim itself. It is used up when the quest counts
                        // as received or when its chain has moved on to the next one.
                        return QuestManager::GetCurrentQuestId(chain) != row->Id ||
                               UserData::SavedQuest::GetQuestState(row->Id) == RewardStateType::Received;
                    },
                    [row, before] { return RewardManager::GetCount(row->RewardId) == before + row->RewardCount; }};
        }
        return LevelUp();
    }
    Deal Choice() {
        constexpr int anyCharm = 210, charms = 5;
        Own({Clover});
        // Starting from 0 parts, the choice is done exactly when Clover has 5.
        SetParts(Clover, 0);
        Give(DataGroupType::Item, anyCharm, charms);
        return {"a choice",
                [] {
                    // Asks for the choice that the gift left pending. As it is stored, the
                    // question can be put again after a kill.
                    RewardResults::AskForChoices("", "", {});
                    Play(0.3);
                },
                [] {
                    auto* popup = PopupScene::GetOpenPopup<BasePopup>(PopupId::RewardSelectPiece);
                    for (auto* unit : popup->GetObject()->GetAllBelow<UICharacterZentilUnit>())
                        if (unit->CharacterId() == Clover) {
                            unit->CallMethod("OnClicked_Unit");
                            return unit->CallMethod("OnClicked_GetSelect"), void();
                        }
                },
                [] { return UserData::GetPendingChoices().empty(); }, [] { return Block(Clover).partCount == charms; }};
    }
    Deal PrepareDeal(int kind) {
        switch (kind) {
        case 0: return LevelUp();
        case 1: return Invitation();
        case 2: return Costume();
        case 3: return Achievement();
        default: return Choice();
        }
    }
    static void SetParts(int id, int count) {
        // The field changes only memory. Without the write that follows, the value would be lost
        // when the saved data is loaded again.
        Block(id).partCount = count;
        Block(id).UpdateDataToDB();
    }
    static void Finish() { // Reads all that has opened.
        // Gives popups time to appear; otherwise ReadAll might find none and leave them to the
        // next round.
        Play(0.3);
        ReadAll();
        while (GameManager::GetCurrentSceneType() != SceneType::Lobby && !HasFailure()) Press(Key::Escape);
    }
    static void StartAgain() {
        // The order matters: the database is closed before its files are replaced, then opened,
        // and only then are the saved data and the counts of RewardManager read from it.
        UserData::Database().Close();
        DeadGame::Copy(DeadGame::folder, Application::DataFolder());
        UserData::OpenDatabase();
        UserData::LoadSavedData();
        RewardManager::Initialize();
    }
};

TEST_F(FriendDeals, AreMadeOnceWheneverTheGameIsKilled) {
    // A folder beside the player's own, so the copy never overwrites the files in use.
    DeadGame::folder = folder.string() + "-dead";
    EnterFromTitle();
    int killed = 0;
    for (int i = 0, deals = Wanted("FRIEND_KILLS", 15); i < deals && !HasFailure(); ++i) {
        const Deal deal = PrepareDeal(i % 5);
        // Armed after the preparation, whose commits must not count. Those of opening the screen
        // do, so the kill can fall before, within or after the deal.
        DeadGame::commitsLeft = Roll(3);
        SCOPED_TRACE(fmt::format("{}: {}, killed after {} commits", i, deal.name, DeadGame::commitsLeft));
        deal.open();
        deal.make();
        // The running game was only copied, not stopped, so here the deal must be complete
        // whatever the counter says.
        EXPECT_TRUE(deal.isPaid() && deal.isDone()) << RewardManager::GetGold() << " gold; " << WhatIsOpen();
        Finish();
        // A value of 0 or more means that fewer commits came than were rolled and no copy was
        // made. The exchange also disarms the counter, so that the next preparation isn't caught.
        if (std::exchange(DeadGame::commitsLeft, -1) >= 0) continue; // It was over before.
        ++killed;
        StartAgain();
        // Neither paid without goods nor goods without payment. If the kill came before the deal,
        // it is made again below and must then succeed from the restored state.
        EXPECT_EQ(deal.isPaid(), deal.isDone());
        if (deal.isDone()) continue;
        deal.open();
        deal.make();
        EXPECT_TRUE(deal.isPaid() && deal.isDone());
        Finish();
    }
    // Guards against a run in which no kill took place and the checks after it never ran.
    EXPECT_GT(killed, 0);
}

TEST_F(FriendDeals, TakeOneCommitEach) {
    EnterFromTitle();
    // Both are prepared before any counting. The level is played first, since its check wants
    // exactly 0 gold and the reward of the quest could be gold.
    const Deal levelUp = LevelUp(), achievement = Achievement();
    for (const Deal& deal : {levelUp, achievement}) {
        SCOPED_TRACE(deal.name);
        deal.open();
        // Lets whatever the opening screen stores be written before the counter is set to 0.
        Play(1);
        DeadGame::commits = 0;
        deal.make();
        // Payment and goods in one commit leave no moment between them at which a kill could part
        // the two.
        EXPECT_EQ(DeadGame::commits, 1);
        EXPECT_TRUE(deal.isPaid() && deal.isDone());
        Finish();
    }
}
