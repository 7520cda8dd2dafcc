/*
 * Checks that stored rows survive refused writes, a failing device and a damaged file. Each test
 * starts with the stages 1, 2 and 3 in a file of its own, and Stages() reads back what is left.
 * Device makes real reads and writes fail until Work() is called, while other tests close the
 * database and spoil the bytes of its file themselves. A copy made by KeepCopy() is the fallback
 * for damage, but must not replace a sound file that merely cannot be read for the moment.
 */
#include "userdata/LocalDatabase.h"
#include "tests/engine/records/Device.h"
#include "userdata/DeviceFaults.h"
#include "userdata/Records.h"
#include <fstream>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

namespace fs = std::filesystem;
using testing::ElementsAre;

namespace {
class LocalDatabaseTest : public testing::Test {
protected:
    LocalDatabaseTest() {
        // A run that was killed may have left a folder of the same name, whose rows would make the
        // inserts below fail.
        fs::remove_all(folder);
        database.Open(file);
        database.CreateTable<FriendDB>();
        for (int stage : {1, 2, 3}) database.InsertRow(FriendDB{stage, 100});
    }
    ~LocalDatabaseTest() override {
        // The file has to be closed before its folder is removed.
        database.Close();
        fs::remove_all(folder);
    }
    // After Close() the query opens the file again by itself. Several tests rely on this to see
    // what was really stored.
    std::vector<int> Stages() {
        std::vector<int> stages;
        for (const FriendDB& row : database.QueryTable<FriendDB>()) stages.push_back(row.StageId);
        return stages;
    }

    // The process id keeps tests that run at the same time out of each other's files. It has to be
    // declared before file, which is built from it.
    const fs::path folder = fs::temp_directory_path() / fmt::format("database-{}", getpid());
    const fs::path file = folder / "player.db";
    LocalDatabase database;
};
}

TEST_F(LocalDatabaseTest, AnswersWhetherAWriteFoundItsRow) {
    // Three ways to write: InsertRow needs the stage to be new, UpdateRow needs it to exist, and
    // SaveRow takes either.
    EXPECT_FALSE(database.InsertRow(FriendDB{2, 999}));
    EXPECT_EQ(database.QueryTable<FriendDB>()[1].CharacterId, 100) << "the old row stays";
    EXPECT_TRUE(database.UpdateRow(FriendDB{2, 200}));
    EXPECT_FALSE(database.UpdateRow(FriendDB{4, 200}));
    EXPECT_TRUE(database.SaveRow(FriendDB{4, 200}));
    EXPECT_TRUE(database.Delete(FriendDB{1}));
    // Nothing to delete counts as success, not as a row that was not found.
    EXPECT_TRUE(database.DeleteList(std::vector<FriendDB>{}));
    EXPECT_THAT(Stages(), ElementsAre(2, 3, 4));
    EXPECT_TRUE(database.DeleteAll<FriendDB>());
    EXPECT_EQ(database.CountRows<FriendDB>(), 0);
}

TEST_F(LocalDatabaseTest, ListsAndRenamesTables) {
    EXPECT_THAT(database.ListTables(), ElementsAre("FriendDB"));
    EXPECT_FALSE(database.RenameTable("FriendDB", "Guests")) << "no file is open after the list";
    // Opens the file again, which ListTables has left closed. Without this the rename would fail
    // once more.
    database.GetConnection();
    EXPECT_TRUE(database.RenameTable("FriendDB", "Guests"));
    EXPECT_FALSE(database.RenameTable("FriendDB", "Guests"));
    const auto tables = database.ListTables();
    EXPECT_TRUE(LocalDatabase::ContainsName(tables, "Guests"));
    EXPECT_FALSE(LocalDatabase::ContainsName(tables, "guests"));
}

TEST_F(LocalDatabaseTest, DeletesAWholeListOrNothing) {
    // The trigger refuses stage 2 only. Stage 1 comes before it in the list, so its deletion has
    // to be undone.
    database.GetConnection().Execute("CREATE TRIGGER keep BEFORE DELETE ON FriendDB WHEN old.StageId = 2 "
                                     "BEGIN SELECT RAISE(ABORT, 'no'); END");
    EXPECT_FALSE(database.DeleteList(database.QueryTable<FriendDB>()));
    EXPECT_THAT(Stages(), ElementsAre(1, 2, 3));
}

TEST_F(LocalDatabaseTest, UndoesATransactionWithAllThatItHolds) {
    EXPECT_FALSE(database.Transaction([&] {
        database.InsertRow(FriendDB{4});
        // The inner transaction succeeds, but it is part of the outer one and is undone with it.
        database.Transaction([&] { database.DeleteAll<FriendDB>(); });
        database.InsertRow(FriendDB{5});
        // Outside a transaction a failed insert just answers false. In here it has to leave the
        // function, or the writes after it would go on.
        database.InsertRow(FriendDB{5}); // Fails, and so does all.
        ADD_FAILURE() << "nothing runs after the failed write";
    }));
    EXPECT_THAT(Stages(), ElementsAre(1, 2, 3));

    EXPECT_TRUE(database.Transaction([&] {
        database.DeleteAll<FriendDB>();
        database.Transaction([&] { database.InsertRow(FriendDB{7}); });
    }));
    // Closing makes the next query read from the file, which shows that the rows were stored and
    // not just remembered.
    database.Close();
    EXPECT_THAT(Stages(), ElementsAre(7));
}

TEST_F(LocalDatabaseTest, TellsOfAFullDevice) {
    int told = 0;
    // The handler refers to a local variable, so it is cleared again before the test ends.
    UserData::OnDeviceFull.Set([&] { ++told; });
    database.GetConnection().Execute("PRAGMA max_page_count = 1"); // No more than there are.
    EXPECT_FALSE(database.Transaction([&] {
        // The first rows may still fit into pages that exist. This many surely need a new one,
        // which the limit refuses.
        for (int stage = 4; stage < 1000; ++stage) database.InsertRow(FriendDB{stage});
    }));
    UserData::OnDeviceFull.Clear();
    EXPECT_EQ(told, 1);
    EXPECT_THAT(Stages(), ElementsAre(1, 2, 3));
}

// Whatever fails while it is written, closed, opened again and read.
TEST_F(LocalDatabaseTest, AFailingDeviceTakesNothingThatWasStored) {
    database.KeepCopy();
    int last = 3; // From now on the copy is older.
    for (const int reason : {ENOSPC, EIO})
        for (const int bad : {1, 4, INT_MAX})
            for (int good = 0; good < 12; ++good) {
                SCOPED_TRACE(fmt::format("{}: {} good writes, {} bad ones", strerror(reason), good, bad));
                // Lets some writes through and then fails the next ones, as the trace says.
                // Counting the good ones up from 0 to 11 moves the failure through the steps of a
                // commit, and INT_MAX keeps the device broken until Work().
                Device::Fail(reason, good, bad);
                // The answer counts as 1 or 0, so last follows what the database claims to have
                // stored. The row must be there exactly if it said so.
                last += database.Transaction([&] { database.InsertRow(FriendDB{last + 1, 100}); });
                EXPECT_EQ(Stages().back(), last);
                last += database.InsertRow(FriendDB{last + 1, 100});
                EXPECT_EQ(Stages().back(), last);
                Device::Work();
                EXPECT_TRUE(database.Reopen());
                // Stages are numbered without gaps, so their count equals the last one. Falling
                // back on the copy, which has three, would show here.
                EXPECT_EQ(int(Stages().size()), last);
            }
    // A device that fails is not a damaged file, so nothing may have been set aside.
    EXPECT_FALSE(fs::exists(file.string() + ".damaged1"));
}

// Bad places in the middle of the file, too.
TEST_F(LocalDatabaseTest, ADeviceThatFailsToReadBringsBackNoOlderState) {
    database.Transaction([&] {
        for (int stage = 4; stage < 2000; ++stage) database.InsertRow(FriendDB{stage, 100});
    });
    // The copy has 1999 rows and the file will have 2000, so a single missing row gives away that
    // the copy was taken.
    database.KeepCopy();
    database.InsertRow(FriendDB{2000, 100});
    // Moves all rows from the log into the main file, so that the failing reads hit the places
    // where they are.
    database.GetConnection().Execute("PRAGMA wal_checkpoint(TRUNCATE)");
    for (const int reason : {EIO, ENOMEM})
        for (const int times : {1, 3, 6, INT_MAX})
            for (off_t place = 0; place < off_t(fs::file_size(file)); place += 4096) {
                SCOPED_TRACE(fmt::format("{}: {} times from {} on", strerror(reason), times, place));
                Device::FailToRead(reason, place, times);
                // Opening may fail or succeed, but success must bring all rows, and failure must
                // not treat the file as damaged.
                if (database.Reopen())
                    EXPECT_EQ(Stages().size(), 2000u);
                else
                    EXPECT_FALSE(fs::exists(file.string() + ".damaged1"));
                Device::Work();
            }
    EXPECT_TRUE(database.Reopen());
    EXPECT_EQ(Stages().size(), 2000u);
}

TEST_F(LocalDatabaseTest, OpensNoFileThatCannotBeWritten) {
    database.Close();
    fs::permissions(file, fs::perms::owner_read);
    const uid_t user = geteuid(), nobody = 65534;
    if (user == 0) { // Root may write to all files.
        // The file is readable by its owner only, so the other user has to own it, and the folder
        // too. This needs root and comes before the change of user.
        for (const fs::path& path : {folder, file}) ASSERT_EQ(chown(path.c_str(), nobody, gid_t(-1)), 0);
        ASSERT_EQ(seteuid(nobody), 0);
    }
    EXPECT_ANY_THROW(database.Open(file)) << "all that the player does would be lost";
    // Back to the first user, who has to be able to clean up the folder afterwards.
    ASSERT_EQ(seteuid(user), 0);
}

TEST_F(LocalDatabaseTest, NeverTakesAnUnreadableTableForAnEmptyOne) {
    database.Close();
    const fs::path aside = folder / "aside.db";
    fs::rename(file, aside);
    fs::create_directory(file); // An error of the disk, as the root user meets it too.
    // Reading throws where an empty list would look like a player without any progress. Writing
    // answers false.
    EXPECT_THROW(Stages(), SqlError);
    EXPECT_FALSE(database.InsertRow(FriendDB{9}));

    fs::remove(file);
    fs::rename(aside, file);
    EXPECT_THAT(Stages(), ElementsAre(1, 2, 3)) << "it works again as soon as the file does";
}

TEST_F(LocalDatabaseTest, GoesOnWithWhatIsLeftOfADamagedFile) {
    database.Transaction([&] {
        for (int stage = 4; stage <= 2000; ++stage) database.InsertRow(FriendDB{stage, 100});
    });
    // Pages count from 0 here, 1024 bytes each. The database is closed first, so that it cannot
    // write over the damage or read past it from memory.
    const auto damage = [&](int page) {
        database.Close();
        std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(page * 1024 + 9).write("worm", 4);
    };
    damage(6);
    const auto stages = Stages();
    // No copy was kept, so the rows are saved from the file itself: those in the spoiled place are
    // lost, the others stay.
    EXPECT_GT(stages.size(), 1800u);
    EXPECT_LT(stages.size(), 2000u);
    EXPECT_TRUE(fs::exists(file.string() + ".damaged1"));

    // Bytes 9 to 12 lie in the text that marks a file as one of SQLite. Without it nothing is
    // saved or set aside, and the file stays as it is.
    damage(0);
    EXPECT_THROW(database.Open(file), SqlError) << "sound files of a later version would look the same";
    int told = 0;
    UserData::OnUnreadable.Set([&] { ++told; });
    EXPECT_THROW(Stages(), SqlError);
    UserData::OnUnreadable.Clear();
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(fs::exists(file.string() + ".damaged2"));
}

TEST_F(LocalDatabaseTest, FallsBackOnTheCopyOfTheLastGoodStart) {
    database.KeepCopy();
    // Only the file gets stage 4, so its absence below proves that the rows came from the copy.
    database.InsertRow(FriendDB{4, 100});
    const auto overwrite = [&](std::string_view bytes) {
        database.Close();
        std::ofstream(file, std::ios::binary | std::ios::trunc) << bytes;
        database.Open(file);
    };
    overwrite("");
    EXPECT_THAT(Stages(), ElementsAre(1, 2, 3)) << "an emptied file is no new player";
    overwrite(std::string(5000, 'x'));
    EXPECT_THAT(Stages(), ElementsAre(1, 2, 3));
}

TEST_F(LocalDatabaseTest, FallsBackOnTheCopyWhicheverPageIsDamaged) {
    database.CreateTable<PlayDB>(); // These have long descriptions, which need pages of their own.
    database.CreateTable<AccountDB>();
    database.CreateTable<EtcDB>();
    database.KeepCopy();
    // Byte 9 of each 1024 in turn. Each pass spoils the file that the pass before has recovered.
    for (size_t place = 9; place < fs::file_size(file); place += 1024) {
        SCOPED_TRACE(place);
        database.Close();
        std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(place).write("worm", 4);
        // With a copy at hand even a spoiled beginning must not throw, unlike in the test without
        // one.
        ASSERT_NO_THROW(database.Open(file));
        EXPECT_THAT(Stages(), ElementsAre(1, 2, 3));
    }
}
