/*
 * Checks the player's saved blocks, from items and buffs to stages and tutorials, against the
 * rules each kind keeps for its numbers. A change raises a block's client sequence, which leaves
 * its key among the unsynced rows until the service reports the same number back. Many cases hold
 * a reference to a block while static functions change it by id, so they also prove that both ways
 * reach one object. After a Restart the cases look their blocks up again by id, and cases about
 * time move the clock forward through now.
 */
#include "engine/base/Random.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/characters/SavedProfile.h"
#include "rules/goods/SavedChoice.h"
#include "rules/goods/SavedItem.h"
#include "rules/goods/SavedPhotoAlbum.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "rules/tutorial/SavedTutorial.h"
#include "tests/rules/Fixture.h"
#include "userdata/Reddots.h"

using namespace UserData;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

using BlocksTest = PlayerTest;

namespace {
constexpr auto System = MorvLogType::System;

// Returns the bare keys in the order of the rows. A check for a single key therefore also proves
// that no other block is waiting to be sent.
std::vector<int64_t> UnsyncedKeys() {
    std::vector<int64_t> keys;
    for (const SyncDataDB& row : GetUnsyncedRows()) keys.push_back(row.Key);
    return keys;
}
}

// ---- All blocks ----

TEST_F(BlocksTest, AreSentUntilTheServiceConfirmsThem) {
    // The arguments are the item's id, its count and its maximum. A new block starts one step
    // ahead of the service, 1 against 0, and so waits to be sent at once.
    auto& item = Create<SavedItem>(1, 5, 99);
    EXPECT_EQ(item.ClientSeq, 1);
    EXPECT_EQ(item.ServerSeq, 0);
    EXPECT_THAT(UnsyncedKeys(), ElementsAre(item.Key));
    SavedBaseData::GetSavedBaseData(); // A question, which stores nothing.
    EXPECT_THAT(GetStoredKeys(), ElementsAre(item.Key));
    // Confirming 1, the number the client holds, takes the row off the list. The change of the
    // count then raises the client to 2 and puts it back.
    SetServerSeq(item.Key, 1);
    EXPECT_THAT(UnsyncedKeys(), IsEmpty());
    item.SetItemCount(6, 99);
    EXPECT_THAT(UnsyncedKeys(), ElementsAre(item.Key));
    Restart();
    // The key is built anew from type and id, because item was bound to a block from before the
    // restart.
    EXPECT_THAT(UnsyncedKeys(), ElementsAre(MakeSyncKey(SyncDataType::Item, 1)));

    // A copy of the service that differs is corrected by sending the local state again.
    SetServerSeq(MakeSyncKey(SyncDataType::Item, 1), 2);
    // Both stand for copies held by the service, and only their counts differ. 6 equals the local
    // state and changes nothing, while 7 makes the block wait again without replacing the local 6.
    SavedItem same(1, 6, 99), other(1, 7, 99);
    CompareSavedBlock(same);
    EXPECT_THAT(UnsyncedKeys(), IsEmpty());
    CompareSavedBlock(other);
    EXPECT_EQ(UnsyncedKeys().size(), 1u);
    EXPECT_EQ(SavedItem::GetItemCount(1), 6);
}

TEST_F(BlocksTest, CountTheirChangesWithoutEverReachingZero) {
    auto& item = Create<SavedItem>(1, 5, 99);
    // The number goes from 1,999,999,999 to 2,000,000,000, which is still allowed, and the step
    // after that starts again at 100. Landing on 0 would look like a block the service already
    // has.
    item.ClientSeq = 1'999'999'999;
    item.UpdateDataToDB();
    EXPECT_EQ(item.ClientSeq, 2'000'000'000);
    item.UpdateDataToDB();
    EXPECT_EQ(item.ClientSeq, 100);

    item.ClientSeq = -1; // The service had deleted it.
    // A change to a block marked -1 brings it back into the store and onto the list, so what the
    // player gained since is not lost.
    item.SetItemCount(6, 99);
    EXPECT_THAT(GetStoredKeys(), ElementsAre(item.Key));
    EXPECT_THAT(UnsyncedKeys(), ElementsAre(item.Key));
    // With the largest id the key's id part is as full as it gets, and the type must still be
    // readable from it.
    EXPECT_EQ(GetSyncKind(MakeSyncKey(SyncDataType::PhotoAlbum, INT32_MAX)), SyncDataType::PhotoAlbum);
}

TEST_F(BlocksTest, StayGoneOnceRemoved) {
    auto& item = Create<SavedItem>(1, 5, 99);
    // The handle turns null when the block is removed, whereas the plain reference can still be
    // written through. That late write must not store the block again, which shows only after the
    // restart.
    const Ref<SavedBlock> handle = &item;
    item.Remove();
    EXPECT_EQ(handle, nullptr);
    item.SetItemCount(7, 99); // By somebody who still looks at it.
    Restart();
    EXPECT_FALSE(SavedItem::GetSavedItem(1));
}

TEST_F(BlocksTest, ReturnToTheirStoredStateWithAnUndoneTransaction) {
    Create<SavedItem>(1, 5, 99);
    // The exception does not leave Transaction, which reports it as false. Both kinds of change
    // have to be undone: the count goes from 7 back to 5, and the block created inside disappears.
    EXPECT_FALSE(Transaction([] {
        SavedItem::SetItemCount(1, 7, 99, System);
        Create<SavedItem>(2, 1, 99);
        throw std::runtime_error("the player's phone is off");
    }));
    EXPECT_EQ(SavedItem::GetItemCount(1), 5);
    EXPECT_FALSE(SavedItem::GetSavedItem(2));
}

// ---- Items and buffs ----

TEST_F(BlocksTest, ItemsStayWithinNothingAndTheirMaximum) {
    EXPECT_EQ(SavedItem::AddItemCount(21, 5, 3, System), 5) << "of a new item the whole amount counts";
    EXPECT_EQ(SavedItem::GetItemCount(21), 3);
    // For an item that has a block, the result is the change that really took place: 3 less 10
    // stops at 0, which makes -3.
    EXPECT_EQ(SavedItem::AddItemCount(21, -10, 3, System), -3);
    EXPECT_EQ(SavedItem::AddItemCount(21, INT32_MAX, INT32_MAX, System), INT32_MAX);
    // The count is already INT32_MAX, so adding before limiting would overflow an int. The result
    // must be 0 and not a negative number.
    EXPECT_EQ(SavedItem::AddItemCount(21, INT32_MAX, INT32_MAX, System), 0);
    EXPECT_EQ(SavedItem::SetItemCount(22, -5, 3, System), 0) << "no debts";
    // As with the 5 above, an item without a block reports the amount asked for, here -1. Taking
    // from nothing must not leave an empty block behind.
    EXPECT_EQ(SavedItem::AddItemCount(23, -1, 3, System), -1);
    EXPECT_FALSE(SavedItem::GetSavedItem(23));
}

TEST_F(BlocksTest, SeasonItemsEndWithTheirSeason) {
    // The default log type is one that may hand out season items. The cases override it to show
    // that the same amount is refused for another reason.
    const auto add = [](int count, int season, MorvLogType logType = MorvLogType::GuildTowerRankReward) {
        return SavedItem::AddItemCountWithEtc(31, count, 99, logType, season);
    };
    EXPECT_EQ(add(7, 0), 0) << "of no season";
    EXPECT_EQ(add(7, 3, System), 0);
    // A gain needs both a season other than 0 and a fitting log type, as the two refusals before
    // show.
    EXPECT_EQ(add(7, 3), 7);
    // Season 4 replaces season 3, and the 7 left from it are dropped first: 0 + 2 + 3 makes the 5
    // below, not 12.
    EXPECT_EQ(add(2, 4), 2);
    EXPECT_EQ(add(3, 4), 3);
    EXPECT_EQ(SavedItem::GetItemCount(31), 5);
    EXPECT_EQ(add(-1, 0, System), -1) << "spending is always possible";
    // One of the five was spent, so four remain. The reset empties the item and returns 40 for
    // them.
    EXPECT_EQ(SavedItem::ResetItem(31, 5), 40) << "what four are worth";
    EXPECT_EQ(SavedItem::GetItemCount(31), 0);
    EXPECT_EQ(SavedItem::AddItemCountWithEtc(21, 1, 99, MorvLogType::Admin, 1), 0) << "has no seasons";
}

TEST_F(BlocksTest, BuffsAreExtendedFromTheirEnd) {
    // Shortening a buff that does not exist must not create one.
    SavedBuff::AddBuff(2, -5);
    EXPECT_FALSE(SavedBuff::GetSavedBuff(2));
    SavedBuff::AddBuff(2, 10);
    // The reference stays bound to the one block, so later calls of AddBuff show in buff.end.
    const SavedBuff& buff = *SavedBuff::GetSavedBuff(2);
    const int end = buff.end;
    SavedBuff::AddBuff(2, 30);
    // AddBuff counts in minutes while end is in seconds: 30 minutes add 1,800 to the old end,
    // whatever time is left.
    EXPECT_EQ(buff.end, end + 1'800);

    // 10 and 30 minutes make 40, so 39 minutes later 60 seconds remain.
    now += 39min;
    EXPECT_EQ(SavedBuff::GetBuffRemainSec(2), 60);
    // Taking 60 minutes with one left would put the end 59 minutes back, so it stops at the
    // present.
    SavedBuff::AddBuff(2, -60);
    EXPECT_EQ(buff.end, TimeStamp::GetServerNow()) << "ends now, not in the past";

    now += 10s;
    EXPECT_EQ(SavedBuff::GetBuffRemainSec(2), 0);
    EXPECT_EQ(SavedBuff::GetBuffRemainSecWithMargin(2), 10);
    // The buff ended ten seconds ago. Extended from its old end it would have 50 seconds left, so
    // a full 60 proves that an expired buff starts from now.
    SavedBuff::AddBuff(2, 1);
    EXPECT_EQ(SavedBuff::GetBuffRemainSec(2), 60);
}

// ---- Characters ----

TEST_F(BlocksTest, ACharacterIsOwnedOnceItWearsItsOwnLook) {
    SavedCharacter::AddPartCount(100'100, 3, System, {}, false);
    EXPECT_FALSE(SavedCharacter::IsOwned(100'100)) << "parts alone don't make it";

    // The block exists already because of the parts, which is why a block alone says nothing about
    // ownership. IsOwned turns true only with Activate.
    auto& character = *SavedCharacter::GetSavedCharacterWithDefaultData(100'102);
    EXPECT_EQ(character.id, 100'100) << "a skin leads to its character";
    character.Activate(System);
    EXPECT_TRUE(SavedCharacter::IsOwned(100'100));
    EXPECT_TRUE(SavedCharacter::AddSkin(100'100, 100'102, System, {}));
    EXPECT_FALSE(SavedCharacter::AddSkin(100'100, 100'102, System, {})) << "only once";
    EXPECT_THAT(SavedCharacter::GetCharacterSkins(100'100), ElementsAre(100'102));

    // The skin 100101 was never added, so it cannot be worn and the call changes nothing.
    EXPECT_FALSE(character.SetSkin(100'101));
    EXPECT_TRUE(character.SetSkin(100'102));
    // This skin is being worn. Removing it has to put the character back into its own look, or it
    // would keep showing one the player lacks.
    EXPECT_TRUE(character.RemoveSkin(100'102));
    EXPECT_EQ(character.skin, 100'100);
    // Stopping ends the ownership but leaves the block and its 3 parts, which the last check of
    // this test then takes: -5 is cut to -3.
    character.StopCharacter();
    EXPECT_FALSE(SavedCharacter::IsOwned(100'100));
    EXPECT_EQ(character.partCount, 3);

    EXPECT_FALSE(SavedCharacter::GetSavedCharacterWithDefaultData(999));
    EXPECT_EQ(SavedCharacter::AddPartCount(999, 5, System, {}, false), 0);
    EXPECT_EQ(character.AddPartCount(-5, System, {}, false), -3);
}

TEST_F(BlocksTest, CharactersAddUpToAScore) {
    auto& first = *SavedCharacter::GetSavedCharacterWithDefaultData(100'100);
    first.Activate(MorvLogType::Init);
    first.AddSkin(100'101, System, {});
    first.AddSkin(100'102, System, {});
    // The level and each added skin count one: level 1 and two skins make 3. The second character
    // has no skins and adds its level 5.
    EXPECT_EQ(GetZentilScore(), 3);
    auto& second = *SavedCharacter::GetSavedCharacterWithDefaultData(100'200);
    second.Activate(System);
    second.LevelUP(5, 0, System, 0, {});
    EXPECT_EQ(GetZentilScore(), 3 + 5);
}

TEST_F(BlocksTest, RandomPartsGoToCharactersThatCanUseThem) {
    EXPECT_EQ(SavedCharacter::GetRandomExistCharacterId(), 0);
    SavedCharacter::GetSavedCharacterWithDefaultData(100'100)->Activate(System);
    SavedCharacter::GetSavedCharacterWithDefaultData(100'200)->Activate(System);
    SavedCharacter::GetSavedCharacter(100'200)->LevelUP(10, 0, System, 0, {});
    // The other character stands at the top level and has no use for parts. One draw could hit the
    // right one by luck, so twenty are made.
    for (int i = 0; i < 20; ++i) EXPECT_EQ(SavedCharacter::GetRandomExistCharacterId(), 100'100);
    // Now both are at their top, and the draw falls back to any character instead of giving 0. The
    // block without a table row must not upset it.
    SavedCharacter::GetSavedCharacter(100'100)->LevelUP(5, 0, System, 0, {});
    Create<SavedCharacter>(999'900); // No table knows it any more.
    for (int i = 0; i < 20; ++i)
        EXPECT_TRUE(SavedCharacter::GetSavedCharacter(SavedCharacter::GetRandomExistCharacterId())) << "none can: any";

    const auto* row = Table::Item.TryGetItemById(25); // All weight on the second grade.
    EXPECT_EQ(SavedCharacter::GetGradeRandomCharacterId(*row), 100'200);
    // Negating an unsigned number wraps round, so this start value and the constant add up to
    // exactly zero.
    constexpr uint64_t firstDrawIsZero = -0x9E3779B97F4A7C15;
    Random::SetNumbers(firstDrawIsZero);
    // The lowest possible draw is the edge case: the first grade weighs nothing, so even a 0 must
    // pass it and land on the second.
    EXPECT_EQ(SavedCharacter::GetGradeRandomCharacterId(*row), 100'200);
    Load(Table::Grade, "Id,MaxLevel\n1,5\n2,10\n3,20\n");
    EXPECT_EQ(SavedCharacter::GetGradeRandomCharacterId(*row), 0) << "weights for two of three grades";
}

TEST_F(BlocksTest, NewCharactersAndSkinsHaveARedDot) {
    auto& character = *SavedCharacter::GetSavedCharacterWithDefaultData(100'100);
    // The log type Init marks what a player starts with and sets no dot. The skin added by System
    // does set one.
    character.Activate(MorvLogType::Init);
    EXPECT_FALSE(SavedCharacter::CheckCharacterReddot()) << "the first ones are no news";
    character.AddSkin(100'101, System, {});
    // The dot is stored under the skin's id, yet it is found by the character's id too. It does
    // not count as a new character.
    EXPECT_TRUE(SavedCharacter::CheckCharacterSkinReddot(100'100));
    EXPECT_TRUE(SavedCharacter::CheckCharacterSkinReddot(100'101));
    EXPECT_FALSE(SavedCharacter::CheckCharacterNewReddot(100'100));
    EXPECT_FALSE(SavedCharacter::CheckCharacterSkinReddot(100'102));
    RemoveReddot(ReddotType::Character, 100'101);
    EXPECT_FALSE(SavedCharacter::CheckCharacterReddot());
    // The pass keeps a single character id here, and setting 0 below takes the dot away again.
    SetPassTrialCharacterReddot(100'200);
    EXPECT_TRUE(SavedCharacter::CheckCharacterPassReddot(100'200));
    EXPECT_TRUE(SavedCharacter::CheckCharacterReddot());

    SetPassTrialCharacterReddot(0);
    AddReddot(ReddotType::Character, 100'101);
    EXPECT_TRUE(SavedCharacter::CheckCharacterReddot());
    // Loading replaces the table, which leaves the character out of use and its skin without a
    // row. The dot is still stored, but it must no longer light up.
    Load(Table::Character, "Id,ReferenceId,Ability,Grade,AcquireType,Active\n100100,100100,1,1,getType_DEFAULT,0\n");
    EXPECT_FALSE(SavedCharacter::CheckCharacterReddot()) << "of a friend out of use, whom no list shows";
}

// ---- How things were obtained, and shop bonuses ----

TEST_F(BlocksTest, RememberOnceHowThingsWereObtained) {
    // Names the source of a reward: bought in the shop, from the shop row 77. The check data takes
    // its type and value from here.
    const LogCounterSet context{LogKey(1), MorvLogType::ShopBuyGet, RewardTableType::Shop, 77};
    auto& character = *SavedCharacter::GetSavedCharacterWithDefaultData(100'100);
    character.Activate(System);
    character.AddSkin(100'101, MorvLogType::ShopBuyGet, context);
    // The skin is already noted, so this later value 5 is ignored and 77 stays.
    SavedBaseData::AddToCheckData(DataGroupType::Character, 100'101, 5);
    SavedProfile::AddImage(2, System, {});

    const auto& checks = SavedBaseData::GetSavedBaseData().checks;
    ASSERT_EQ(checks.size(), 2u) << "nothing is noted of what all players have";
    EXPECT_EQ(checks[0].id, 100'101);
    EXPECT_EQ(checks[0].getType, int(GetType::Shop));
    EXPECT_EQ(checks[0].value, 77);
    EXPECT_EQ(checks[1].dataType, int(DataGroupType::Profile));
    EXPECT_EQ(checks[1].value, 0);
    // Arranging fills in only entries whose value is still 0. The image gets 2, and the skin keeps
    // its 77.
    SavedBaseData::ArrangeCheckData();
    EXPECT_EQ(checks[0].value, 77);
    EXPECT_EQ(checks[1].value, 2);
}

TEST_F(BlocksTest, PayABonusOnce) {
    // Two purchases in one second share a key but remain two records. Each UpdateEnd settles one
    // of them, so the bonus stays unpaid until the second call.
    const std::string key = SavedBaseData::SaveShopBonusRecord(501, 30, false, 9, 1'000);
    EXPECT_EQ(SavedBaseData::SaveShopBonusRecord(501, 30, false, 9, 1'000), key) << "bought in the same second";
    SavedBaseData::UpdateEnd(key);
    EXPECT_TRUE(SavedBaseData::GetShopBonusRecordForUnpaid(501));
    SavedBaseData::UpdateEnd(key);
    EXPECT_FALSE(SavedBaseData::GetShopBonusRecordForUnpaid(501));
    SavedBaseData::SaveShopBonusRecord(502, 10, false, 9, 1'000);
    // Two of the three records are settled by now and go. The unpaid one for 502 must survive.
    SavedBaseData::RemoveAllShopBonusRecordEnd();
    EXPECT_EQ(SavedBaseData::GetShopBonusRecords().size(), 1u);
}

TEST_F(BlocksTest, CollectionRewardsAreMarkedUntilReset) {
    EXPECT_TRUE(SavedBaseData::CheckCollectionRewarded(0)) << "there is none to get";
    SavedBaseData::SetCollectionRewarded(5);
    // Marking twice must leave a single mark, or the one reset below would not clear it.
    SavedBaseData::SetCollectionRewarded(5);
    SavedBaseData::ResetCollectionRewarded(5);
    EXPECT_FALSE(SavedBaseData::CheckCollectionRewarded(5));
}

// ---- Choices, albums, profile ----

TEST_F(BlocksTest, ChoicesWaitUntilOneIsMade) {
    // Only the id is kept, because a reference to the block would not outlast the restart.
    const int id = Create<SavedChoice>(24, 10, System).id;
    Create<SavedChoice>(1, 10, System); // No item with parts to choose.
    Restart();
    ASSERT_EQ(GetPendingChoices().size(), 1u);
    EXPECT_EQ(GetPendingChoices()[0]->id, id);

    // Counting on from here would give id again, which still waits for its answer. The new choice
    // must skip to a number beyond id + 1, or it would replace an open one.
    SetEventNum(id - 1); // Numbers come round again.
    EXPECT_GT(Create<SavedChoice>(24, 1, System).id, id + 1);
    // Only 4 of the 10 parts are handed out, and the choice is closed all the same.
    SavedChoice::GetSavedChoice(id)->SetRewarded(100'100, 4);
    EXPECT_FALSE(SavedChoice::GetSavedChoice(id)) << "also with parts left";

    auto& choice = Create<SavedChoice>(24, 10, System);
    choice.ClientSeq = -1; // The service has deleted it.
    // Saving must not revive a deleted choice, as a change revives a deleted item. It would be
    // offered and paid a second time.
    choice.UpdateToDB();
    EXPECT_FALSE(std::ranges::count(GetPendingChoices(), &choice));
}

TEST_F(BlocksTest, AnAlbumIsCompleteAtItsGoal) {
    // The album is full at ten pieces: 9 fit, and of the next 3 only 1 is taken. The result is the
    // number accepted.
    EXPECT_EQ(SavedPhotoAlbum::AddPiece(701, 9, System), 9);
    EXPECT_FALSE(SavedPhotoAlbum::IsCompleted(701));
    EXPECT_EQ(SavedPhotoAlbum::AddPiece(701, 3, System), 1);
    EXPECT_TRUE(SavedPhotoAlbum::IsCompleted(701));
    const auto* album = SavedPhotoAlbum::GetSavedPhotoAlbum(701);
    EXPECT_EQ(album->completedTime, TimeStamp::GetServerNow());

    now += 1h;
    EXPECT_EQ(SavedPhotoAlbum::AddPiece(701, 1, System), 0);
    EXPECT_EQ(album->completedTime, TimeStamp::GetServerNow() - 3'600) << "nothing happens to a full one";
    // Taking a piece away makes the album incomplete again, so the time of completion is cleared
    // as well.
    SavedPhotoAlbum::AddPiece(701, -1, System);
    EXPECT_EQ(album->completedTime, 0);
    EXPECT_EQ(SavedPhotoAlbum::AddPiece(702, 5, System), 0) << "no such album";
}

TEST_F(BlocksTest, ProfilePartsAreKeptByTheirKind) {
    // An image and a frame may share the id 5. Adding the image again is refused, but the frame
    // with the same number is a separate entry.
    EXPECT_TRUE(SavedProfile::AddImage(5, System, {}));
    EXPECT_FALSE(SavedProfile::AddImage(5, System, {}));
    EXPECT_TRUE(SavedProfile::AddFrame(5, MorvLogType::Init, {}));
    EXPECT_TRUE(SavedProfile::AddBack(20'001, System, {}));
    EXPECT_TRUE(HasReddot(ReddotType::Profile, 5));
    Restart();
    EXPECT_TRUE(SavedProfile::HasProfile(5));
    EXPECT_TRUE(SavedProfile::HasBack(20'001));
    EXPECT_EQ(SavedProfile::GetSavedProfile()->times.size(), 3u);

    // The image goes with the first call and the frame only with the second, since the id alone
    // does not tell them apart.
    SavedProfile::RemoveProfile(5);
    EXPECT_FALSE(SavedProfile::HasProfile(5));
    EXPECT_TRUE(SavedProfile::HasFrame(5)) << "one kind at a time";
    SavedProfile::RemoveProfile(5);
    EXPECT_FALSE(SavedProfile::HasFrame(5));
}

// ---- Stages, zones, tutorials ----

TEST_F(BlocksTest, AStageKeepsItsBestStarsAndItsBestScore) {
    // The result is the number of stars gained over the best so far: first 2, then 3 - 2 = 1, then
    // none.
    EXPECT_EQ(SavedStage::UpdateStageRecord(5, 5'000, 2, "a"), 2);
    EXPECT_EQ(SavedStage::UpdateStageRecord(5, 4'000, 3, "b"), 1);
    const auto& stage = *SavedStage::GetSavedStage(5);
    EXPECT_EQ(stage.score, 5'000);
    // The oid belongs to the best score and not to the most stars. The second run brought more
    // stars but fewer points, so "a" stays until 6,000 points replace it.
    EXPECT_EQ(stage.oid, "a");
    EXPECT_EQ(SavedStage::UpdateStageRecord(5, 6'000, 1, "c"), 0);
    EXPECT_EQ(stage.starCount, 3);
    EXPECT_EQ(stage.score, 6'000);
    EXPECT_EQ(stage.oid, "c");
    // Five stars are cut to three, the most a stage can have.
    EXPECT_EQ(SavedStage::UpdateStageRecord(6, 1, 5, "d"), 3);
}

TEST_F(BlocksTest, TheNightOfAStageLivesInItsBlock) {
    // A night stage is its day stage plus 1,000,000, so this is the night of stage 12. The calls
    // below accept either number and reach the same block.
    constexpr int nightStage = 1'000'012;
    EXPECT_EQ(SavedStage::AddNightRepeatCount(nightStage, "n"), 0);
    EXPECT_FALSE(SavedStage::GetSavedStage(12)) << "the night alone makes no block";

    // A try by day creates the block, and only then does the night have a place to count in.
    SavedStage::AddTryCount(12);
    EXPECT_EQ(SavedStage::AddNightRepeatCount(nightStage, "n"), 1);
    EXPECT_EQ(SavedStage::AddNightTryCount(nightStage), 1);
    SavedStage::SetNightClear(nightStage);
    SavedStage::SetNightReward(12);
    EXPECT_TRUE(SavedStage::IsNightCleared(12));
    EXPECT_TRUE(SavedStage::CheckNightReward(nightStage));
    EXPECT_EQ(GetNightClearCount(), 1);
    // The reset clears the marks for clearing and reward together, but the count of repeats stays
    // at 1.
    SavedStage::ResetNightClear(nightStage);
    EXPECT_FALSE(SavedStage::IsNightCleared(nightStage));
    EXPECT_FALSE(SavedStage::CheckNightReward(nightStage));
    EXPECT_EQ(SavedStage::GetNightRepeatCount(nightStage), 1);
}

TEST_F(BlocksTest, TurnsAreOfferedAfterManyFailures) {
    // Five tries are not yet enough and the sixth is. Passing the stage ends the state.
    for (int i = 0; i < 5; ++i) SavedStage::AddTryCount(7);
    EXPECT_FALSE(SavedStage::IsBonusTurnFailureState(7));
    SavedStage::AddTryCount(7);
    EXPECT_TRUE(SavedStage::IsBonusTurnFailureState(7));
    SavedStage::UpdateStageRecord(7, 1, 1, "");
    EXPECT_FALSE(SavedStage::IsBonusTurnFailureState(7));
    SetContinueFailureLeague(5);
    EXPECT_TRUE(SavedStage::IsLeagueBonusTurnFailureState()) << "the league is milder";
}

TEST_F(BlocksTest, TheNightIsEarnedWithAllStarsOfItsZones) {
    // 39 stages with all their stars leave one stage missing, so the night stays shut until stage
    // 40 has its three too.
    for (int stage = 1; stage < 40; ++stage) SavedStage::UpdateStageRecord(stage, 1, 3, "");
    EXPECT_FALSE(SavedStage::CheckOpenNightMode());
    SavedStage::UpdateStageRecord(40, 1, 3, "");
    EXPECT_TRUE(SavedStage::CheckOpenNightMode());
    // The stars are all there, so only the list of zones can close the night: an empty one, one
    // with an unreadable entry and one naming a zone without stages to fulfil it.
    for (const char* zones : {"", "10001;x", "10001;10009"}) {
        LoadConstants(fmt::format("NightModeZones,{}\n", zones));
        EXPECT_FALSE(SavedStage::CheckOpenNightMode()) << zones;
    }
}

TEST_F(BlocksTest, TheLastStageOfAZoneOpensTheNext) {
    EXPECT_FALSE(SavedZone::CheckCreateNewZone(19));
    EXPECT_TRUE(SavedZone::CheckCreateNewZone(20));
    // Asking again still answers true but adds no second block, so the list holds the new zone
    // 10002 alone.
    EXPECT_TRUE(SavedZone::CheckCreateNewZone(20));
    EXPECT_EQ(SavedZone::GetAllZoneInfo().size(), 1u);
    EXPECT_EQ(SavedZone::GetSavedZoneByStage(21)->id, 10'002);
}

TEST_F(BlocksTest, AZoneRewardsItsLastStageOnce) {
    SavedZone::AddZoneStarCount(1, 3);
    SavedZone::AddZoneStarCount(99, 3); // In no zone.
    auto& zone = *SavedZone::GetSavedZone(10'001);
    EXPECT_EQ(zone.starCount, 3);
    SavedStage::UpdateStageRecord(1, 1, 2, "");
    // The zone's own counter says 3, but the stage has 2 stars on record, and the sum over the
    // stages is what this returns.
    EXPECT_EQ(SavedZone::GetZoneStarCount(10'001), 2) << "the stages decide";

    EXPECT_FALSE(zone.HasUnclaimedReward());
    // Recording the zone's last stage is what makes the reward due. A single star is enough.
    SavedStage::UpdateStageRecord(20, 1, 1, "");
    EXPECT_TRUE(zone.HasUnclaimedReward());
    zone.SetClearRewarded(RewardStateType::Received);
    EXPECT_FALSE(zone.HasUnclaimedReward());

    // True means that this time has not been paid yet. Once it is stored, the same time is
    // refused.
    EXPECT_TRUE(zone.CheckProbeRewardDuplication(1'000));
    zone.SetProbeRewardTime(1'000);
    EXPECT_FALSE(zone.CheckProbeRewardDuplication(1'000));
}

TEST_F(BlocksTest, ATutorialPlayedAgainRewardsNobodyTwice) {
    SavedTutorial::SetSkipClear(10);
    SavedTutorial::SetItem(10);
    SavedTutorial::SetClear(10);
    const auto& tutorial = *SavedTutorial::GetSavedTutorial(10);
    // Clearing the tutorial properly afterwards does not wipe the earlier mark for skipping.
    EXPECT_EQ(tutorial.skip, 1);
    SavedTutorial::Reset(10);
    EXPECT_EQ(tutorial.end, 0);
    // Reset takes back the end, so the tutorial can be played again, but keeps the mark for the
    // item. Without it each replay would pay once more.
    EXPECT_TRUE(SavedTutorial::CheckItem(10));
    EXPECT_FALSE(SavedTutorial::CheckItem(11));
}
