/*
 * Runs the player's stored state through real files in a temporary folder and checks what is left
 * after a restart, a failed write, a damaged byte or a killed process. Restart opens the database
 * in that folder again, so that what a test then reads must come from the file and not from
 * memory. Getters show what the game sees, while Stored asks the tables directly, and some tests
 * rest on the two differing. The state behind UserData belongs to the whole process, so the
 * fixture empties the folder and opens it anew for each test.
 */
#include "userdata/UserData.h"
#include "engine/scene/Frame.h"
#include "rules/goods/SavedChoice.h"
#include "rules/log/EventLog.h"
#include "rules/plays/PlayNote.h"
#include "rules/service/MapRows.h"
#include "tests/engine/records/Device.h"
#include "userdata/Reddots.h"
#include <fstream>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;
using testing::ElementsAre;

namespace {
class UserDataTest : public testing::Test {
protected:
    UserDataTest() {
        fs::remove_all(folder);
        Restart();
    }
    ~UserDataTest() override {
        UserData::Database().Close();
        fs::remove_all(folder);
    }
    void Restart() { UserData::OpenDatabase(folder); }
    template <class R> std::vector<R> Stored() { return UserData::QueryTable<R>(); }

    // Another process repeats the action until it is killed somewhere; then the game starts again.
    void KillDuring(const std::function<void()>& action) {
        // Closed before the fork, so that the other process opens a connection of its own and
        // shares none with this one.
        UserData::Database().Close();
        int isOpen[2]; // Tells when the other process has begun.
        ASSERT_EQ(pipe(isOpen), 0);
        const pid_t child = fork();
        if (child == 0) {
            Restart();
            action();
            // The byte goes out only after one whole action, so that each kill finds at least one
            // finished. The child leaves by _exit or by the signal and never runs the fixture's
            // destructor, which would delete the folder.
            if (write(isOpen[1], "!", 1) != 1) _exit(1);
            for (;;) action();
        }
        // With the writing end still open here, the read below would wait forever if the child
        // died before it told anything.
        close(isOpen[1]);
        char told = 0;
        EXPECT_EQ(read(isOpen[0], &told, 1), 1);
        close(isOpen[0]);
        // Waits from 0 to 19,999 microseconds, so that the kill can strike in the middle of a
        // write as well as between two.
        usleep(random_() % 20'000);
        kill(child, SIGKILL);
        // The child must be gone before the folder is opened again, or two processes could work on
        // the same file.
        waitpid(child, nullptr, 0);
        Restart();
    }

    // The process id keeps test runs at the same time apart. A forked child uses the parent's
    // folder, because the path was made before the fork.
    const fs::path folder = fs::temp_directory_path() / fmt::format("userdata-{}", getpid());

private:
    std::minstd_rand random_{7};
};
}

TEST_F(UserDataTest, MakesEachRecordAtItsFirstRead) {
    const AccountDB& account = UserData::GetAccountDB();
    ASSERT_EQ(Stored<AccountDB>().size(), 1u);
    EXPECT_EQ(account.EventNum, 1);
    EXPECT_EQ(account.TowerTicket, 3);
    EXPECT_EQ(account.Oheart, 5);
    EXPECT_EQ(UserData::GetIngameStartLog(), "");
    EXPECT_FALSE(Stored<EtcDB>()[0].IngameStartLog) << "no play has begun yet";

    // The rows go while the record stays in memory; the same address and the still empty table
    // show that the second read neither loads nor creates.
    UserData::DeleteAllRecords<AccountDB>();
    EXPECT_EQ(&UserData::GetAccountDB(), &account);
    EXPECT_TRUE(Stored<AccountDB>().empty()) << "the second read asks nobody";
    UserData::SetNickname("Wren");
    EXPECT_EQ(Stored<AccountDB>().size(), 1u) << "a lost row comes back with the next change";
}

TEST_F(UserDataTest, KeepsTheFirstOfSeveralAccounts) {
    UserData::GetAccountDB();
    UserData::InsertRecord(AccountDB{.FixedIndex = 1, .Nickname = "other"});
    Restart();
    UserData::SetNickname("Wren");
    Restart();
    EXPECT_EQ(UserData::GetNickname(), "Wren");
    EXPECT_EQ(Stored<AccountDB>()[1].Nickname, "other");
}

TEST_F(UserDataTest, CountsChangesRoundAndRound) {
    for (int gold = 0; gold <= 10'000; ++gold) UserData::SetPaidGold(gold);
    EXPECT_EQ(Stored<MoneyDB>()[0].Id, 0);
    EXPECT_EQ(Stored<MoneyDB>()[0].Gold, 10'000);

    // The getter hands out the record itself, so the Id can be put at its last value without 100
    // million calls. The next counted change starts again at 0.
    UserData::GetAccountDB().Id = 100'000'000;
    UserData::SetStarCount(4);
    EXPECT_EQ(Stored<AccountDB>()[0].Id, 100'000'000) << "stars don't count";
    UserData::SetNickname("Wren");
    EXPECT_EQ(Stored<AccountDB>()[0].Id, 0);
}

TEST_F(UserDataTest, KeepsNoReadableTextInTheFile) {
    UserData::SetNickname("Nightshade");
    UserData::Database().Close();
    std::ifstream raw(folder / "player.db", std::ios::binary);
    const std::string bytes{std::istreambuf_iterator(raw), {}};
    // Without this a missing or empty file would pass the search below.
    EXPECT_GT(bytes.size(), 1000u);
    EXPECT_EQ(bytes.find("Nightshade"), bytes.npos);
}

TEST_F(UserDataTest, MarksOnce) {
    UserData::AddReddot(ReddotType::Stepreward, 0);
    UserData::AddReddot(ReddotType::Stepreward, 0);
    ASSERT_EQ(Stored<ReddotDB>().size(), 1u);
    EXPECT_EQ(Stored<ReddotDB>()[0].Key, 100'000'000'000);
    EXPECT_TRUE(UserData::HasReddotOfType(ReddotType::Stepreward));
    EXPECT_FALSE(UserData::HasReddotOfType(ReddotType::Character));

    Restart();
    EXPECT_TRUE(UserData::HasReddot(ReddotType::Stepreward, 0));
    UserData::RemoveReddot(ReddotType::Stepreward, 0);
    UserData::RemoveReddot(ReddotType::Stepreward, 0);
    EXPECT_TRUE(Stored<ReddotDB>().empty());
}

TEST_F(UserDataTest, NamesEachHeartHelperOnce) {
    EXPECT_THAT(UserData::GetHeartHelpers(), ElementsAre());
    EXPECT_TRUE(UserData::AddHeartHelper("wren"));
    // A beginning of the known name "wren": a search within one joined text would take it for
    // already there.
    EXPECT_TRUE(UserData::AddHeartHelper("wr"));
    EXPECT_FALSE(UserData::AddHeartHelper("wren"));
    Restart();
    EXPECT_THAT(UserData::GetHeartHelpers(), ElementsAre("wren", "wr"));
}

TEST_F(UserDataTest, RemembersTheStageThatWasInterrupted) {
    EXPECT_FALSE(UserData::HasIngameStartNote());
    UserData::SaveIngameStartNote(12, 1'700'000'000, IngameType::Normal);
    Restart();
    ASSERT_TRUE(UserData::GetIngameStartNote());
    EXPECT_EQ(UserData::GetIngameStartNote()->stage, 12);
    UserData::ClearStaleIngameStartNote();
    EXPECT_FALSE(UserData::HasIngameStartNote());
}

TEST_F(UserDataTest, LeavesNothingOfTheOldPlayer) {
    UserData::SetNickname("Wren");
    UserData::SetPaidGold(70);
    UserData::GetWishLampServerDB().zoneId = 10'001;
    UserData::SaveRecord(UserData::GetWishLampServerDB());
    UserData::SetZoneFieldInfo(3, "field");
    UserData::AddReddot(ReddotType::Shop, 5);
    UserData::AddSyncEventRow(9, 1, "{}", 0);

    ASSERT_TRUE(UserData::ResetAll());
    EXPECT_EQ(UserData::GetNickname(), "");
    EXPECT_EQ(UserData::GetPaidGold(), 0);
    EXPECT_EQ(UserData::GetWishLampServerDB().zoneId, 0);
    EXPECT_EQ(UserData::GetZoneFieldRow(3), nullptr);
    EXPECT_TRUE(UserData::GetReddots().empty());
    EXPECT_TRUE(UserData::GetSyncEventRows().empty());
    // The same mark as before the reset: if the old key were still remembered, the row would not
    // be written.
    UserData::AddReddot(ReddotType::Shop, 5);
    EXPECT_EQ(Stored<ReddotDB>().size(), 1u) << "a mark of the new player is stored again";
}

TEST_F(UserDataTest, ReadsAllAnewAfterAnUndoneTransaction) {
    UserData::SetPaidGold(100);
    EXPECT_FALSE(UserData::Transaction([] {
        UserData::SetPaidGold(0);
        // The inner transaction ends well, yet its mark must go with the outer one when that
        // throws. The exception stays inside Transaction, which answers false.
        UserData::Transaction([] { UserData::AddReddot(ReddotType::Shop, 1); });
        throw std::runtime_error("the product is unknown");
    }));
    EXPECT_EQ(UserData::GetPaidGold(), 100);
    EXPECT_FALSE(UserData::HasReddot(ReddotType::Shop, 1));
}

TEST_F(UserDataTest, ShowsNothingThatCouldNotBeStored) {
    UserData::SetNickname("Wren");
    EXPECT_TRUE(UserData::GetReddots().empty());
    Device::Fail(ENOSPC);
    UserData::SetNickname("Robin");
    UserData::AddReddot(ReddotType::Shop, 1);
    Frame::Run(false);
    EXPECT_EQ(UserData::GetNickname(), "Wren");
    EXPECT_FALSE(UserData::HasReddot(ReddotType::Shop, 1));
    Device::Work();
    // A later write that succeeds must not carry the refused nickname into the file.
    UserData::SetPaidGold(70);
    Restart();
    EXPECT_EQ(UserData::GetNickname(), "Wren");
}

TEST_F(UserDataTest, TellsOnlyWhatIsStored) {
    int told = 0;
    const auto change = [&told](bool isUndone) {
        UserData::Transaction([&] {
            UserData::Transaction([&] { UserData::WhenStored([&told] { ++told; }); });
            EXPECT_EQ(told, 0) << "the outer one may still fail";
            if (isUndone) throw std::runtime_error("the shop has closed");
        });
    };
    change(true);
    EXPECT_EQ(told, 0);
    change(false);
    // One and not two: the message of the undone change was dropped, not put off.
    EXPECT_EQ(told, 1);
}

TEST_F(UserDataTest, TakesNoUnreadableAccountForANewOne) {
    UserData::SetNickname("Wren");
    Restart();
    UserData::Database().Close();
    const fs::path file = folder / "player.db", aside = folder / "aside.db";
    fs::rename(file, aside);
    // A directory under the file's name makes opening fail, where a file that is merely absent
    // could be taken for a new player's.
    fs::create_directory(file);
    EXPECT_THROW(UserData::GetNickname(), SqlError);
    fs::remove(file);
    fs::rename(aside, file);
    EXPECT_EQ(UserData::GetNickname(), "Wren") << "the next try finds it";
}

// Goods are paid for in one record and stand in another, so that rows of two times would show.
TEST_F(UserDataTest, ADamagedByteAnywhereLeavesTheGoodsOfOneTime) {
    constexpr int wealth = 500, page = 1024;
    // Each purchase turns one gold into one mark, so gold and marks add up to 500 after each of
    // them. Gold after 300 purchases beside the marks of 200 would give 200 + 200 = 400. The count
    // of marks serves as the next id, which keeps ids from repeating.
    const auto buy = [](int count) {
        for (int id = 0; id < count; ++id)
            UserData::Transaction([] {
                UserData::SetPaidGold(UserData::GetPaidGold() - 1);
                UserData::AddReddot(ReddotType::Shop, int(UserData::GetReddots().size()));
            });
    };
    const auto expectOneTime = [wealth](const char* when) {
        const int goods = int(UserData::GetReddots().size()); // The first use finds the damage.
        EXPECT_EQ(UserData::GetPaidGold() + goods, wealth) << when;
        // The copy was kept after 200 purchases, with 300 gold left; less gold means that later
        // purchases survived too.
        EXPECT_LE(UserData::GetPaidGold(), wealth - 200) << when << " the last copy knows of these";
    };
    UserData::SetPaidGold(wealth);
    buy(200);
    UserData::Database().KeepCopy();
    buy(100);
    UserData::Database().Close();
    const fs::path whole = folder.string() + "-whole";
    fs::copy(folder, whole);
    for (uintmax_t place = 100; place < fs::file_size(whole / "player.db"); place += page) {
        SCOPED_TRACE(fmt::format("page {}", place / page));
        const auto damage = [&] {
            UserData::Database().Close();
            std::fstream raw(folder / "player.db", std::ios::in | std::ios::out | std::ios::binary);
            const char old = char(raw.seekg(std::streamoff(place)).get());
            raw.seekp(std::streamoff(place)).put(char(old ^ 1));
        };
        const auto begin = [&] {
            UserData::Database().Close();
            fs::remove_all(folder);
            fs::copy(whole, folder);
        };
        begin();
        damage();
        Restart();
        expectOneTime("at a start");

        begin();
        Restart();
        // Brings the gold of 300 purchases into memory before the damage; it must not be paired
        // with marks read from the older copy.
        UserData::GetPaidGold();
        damage();
        UserData::Database().KeepCopy(); // The copy that is there stays.
        buy(3);
        expectOneTime("in the running game");
        Restart();
        expectOneTime("at the next start");
    }
    fs::remove_all(whole);
}

TEST_F(UserDataTest, LosesAndGainsNothingWhenKilled) {
    constexpr int wealth = 1'000'000;
    UserData::SetPaidGold(wealth);
    int exchanged = 0;
    for (int round = 0; round < 25; ++round) {
        KillDuring([] {
            UserData::Transaction([] {
                UserData::SetPaidGold(UserData::GetPaidGold() - 1);
                UserData::SetPaidDiamond(UserData::GetPaidDiamond() + 1);
            });
        });
        EXPECT_EQ(UserData::GetPaidGold() + UserData::GetPaidDiamond(), wealth);
        EXPECT_GE(UserData::GetPaidDiamond(), exchanged);
        exchanged = UserData::GetPaidDiamond();
    }
    // Each of the 25 rounds finishes one exchange for certain; more shows that some kills came
    // later.
    EXPECT_GT(exchanged, 25);
}

TEST_F(UserDataTest, IsOnePlayerOrTheOtherWhenKilledDuringAReset) {
    for (int round = 0; round < 25; ++round) {
        KillDuring([] {
            // One transaction for the three, since the checks below allow no Wren without the gold
            // and the mark.
            UserData::Transaction([] {
                UserData::SetNickname("Wren");
                UserData::SetPaidGold(70);
                UserData::AddReddot(ReddotType::Shop, 5);
            });
            UserData::ResetAll();
        });
        const bool isWren = UserData::GetNickname() == "Wren";
        EXPECT_EQ(UserData::GetPaidGold(), isWren ? 70 : 0);
        EXPECT_EQ(UserData::HasReddot(ReddotType::Shop, 5), isWren);
    }
}
