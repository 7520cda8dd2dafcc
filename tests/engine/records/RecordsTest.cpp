/*
 * Stores Garden records in an encrypted database file and checks rows, transactions and errors,
 * also when the device fails, the process dies or pages are damaged. The fixture makes a folder of
 * its own for each process, opens one connection and creates the table. Tests call Reopen to
 * compare with what is in the file and not with what a connection remembers. An open connection
 * keeps others out, so it has to be closed before the file is opened, copied or changed by anyone
 * else. Failing writes come from Device, whose state is shared by all connections.
 */
#include "engine/records/Records.h"
#include "engine/records/Rescue.h"
#include "tests/engine/records/Device.h"
#include <fstream>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;
using testing::ElementsAre;

namespace {
// The gap lets a test see that the value 7 is stored correctly, where a mere position would be 1.
enum class Season { Spring, Autumn = 7 };
DESCRIBE_ENUM(Season, Spring, Autumn)

struct Garden {
    // Key, index and Group are words of SQL, so the columns work only if their names are quoted.
    // Some defaults differ from zero, which shows whether a member was filled from a row or left
    // alone.
    int64_t Key = 0;
    int index = 5;
    uint32_t Group = 0;
    bool type = true;
    Season season = Season::Spring;
    std::string Info;
    std::optional<std::string> Note = "new";

    bool operator==(const Garden&) const = default;
    DESCRIBE_RECORD(Garden, void, Key, index, Group, type, season, Info, Note)
};

class RecordsTest : public testing::Test {
protected:
    RecordsTest() {
        fs::remove_all(folder);
        fs::create_directories(folder);
        Reopen();
        Records::CreateTable<Garden>(*connection);
    }
    ~RecordsTest() override {
        connection.reset();
        fs::remove_all(folder);
    }
    void Reopen(std::string_view password = "petals") {
        // The old connection must be gone before the new one is made, which would otherwise find
        // the file locked. If opening throws, the pointer stays empty.
        connection.reset();
        connection = std::make_unique<SqlConnection>(file, password);
        connection->KeepLog();
    }
    std::vector<int64_t> Keys() {
        std::vector<int64_t> keys;
        for (const Garden& garden : Records::ReadAll<Garden>(*connection)) keys.push_back(garden.Key);
        return keys;
    }
    // Runs the action and returns the SqlError it throws, to be asked for its kind. An action that
    // throws nothing fails the test but lets it go on; other exceptions pass through.
    template <class F> SqlError Error(F&& action) {
        try {
            action();
        } catch (const SqlError& error) {
            return error;
        }
        ADD_FAILURE() << "expected an error";
        return {0, ""};
    }

    // The process id keeps test runs at the same time out of each other's folder.
    const fs::path folder = fs::temp_directory_path() / fmt::format("records-{}", getpid());
    const fs::path file = folder / "player.db";
    std::unique_ptr<SqlConnection> connection;
};
}

TEST_F(RecordsTest, ReadsFilesThatAnOlderLibraryWrote) {
    // Closes the new database first, so that nothing of it is written over the copied file.
    connection.reset();
    fs::copy_file("tests/engine/records/Older.db", file, fs::copy_options::overwrite_existing);
    Reopen();
    auto garden = connection->Prepare("SELECT Info FROM Garden");
    ASSERT_TRUE(garden.Next());
    EXPECT_EQ(garden.Text(0), "lily");
}

TEST_F(RecordsTest, KeepsEveryValueAcrossReopening) {
    // The smallest key is inserted last and must be read first. A missing Note and an empty one
    // are different values and have to stay so.
    const Garden extremes{INT64_MIN, INT32_MIN, UINT32_MAX, false, Season::Autumn, "it's \"wet\" 🌧", std::nullopt};
    const Garden empty{INT64_MAX, INT32_MAX, 0, true, Season::Spring, "", ""};
    EXPECT_EQ(Records::Insert(*connection, empty), 1);
    EXPECT_EQ(Records::Insert(*connection, extremes), 1);
    Reopen();
    EXPECT_THAT(Records::ReadAll<Garden>(*connection), ElementsAre(extremes, empty)) << "in the order of the key";
}

TEST_F(RecordsTest, CountsTheRowsThatAWriteFinds) {
    Garden garden{.Key = 3, .Info = "moss"};
    Records::Insert(*connection, garden);

    // The refused row must leave the old one as it was.
    EXPECT_TRUE(Error([&] { Records::Insert(*connection, Garden{.Key = 3}); }).IsDuplicate());
    EXPECT_THAT(Records::ReadAll<Garden>(*connection), ElementsAre(garden));

    EXPECT_EQ(Records::Update(*connection, garden), 1) << "found, though nothing changed";
    EXPECT_EQ(Records::Update(*connection, Garden{.Key = 4}), 0);

    garden.Info = "fern";
    // Replace counts one row whether it takes the place of another or is new.
    EXPECT_EQ(Records::Replace(*connection, garden), 1);
    EXPECT_EQ(Records::Replace(*connection, Garden{.Key = 4}), 1);
    EXPECT_THAT(Records::ReadAll<Garden>(*connection), ElementsAre(garden, Garden{.Key = 4}));

    EXPECT_EQ(Records::Delete(*connection, garden), 1);
    EXPECT_EQ(Records::Delete(*connection, garden), 0);
    EXPECT_EQ(Records::Count<Garden>(*connection), 1);
    EXPECT_EQ(Records::DeleteAll<Garden>(*connection), 1);
    EXPECT_EQ(Records::Count<Garden>(*connection), 0);
}

TEST_F(RecordsTest, MapsTheColumnsOfAQueryByName) {
    Records::Insert(*connection, Garden{.Key = 8, .index = 1, .Info = "moss"});
    // Names match whatever their case, and a column without a member is passed over. Key is 8 * 2
    // = 16, while index was stored as 1 but isn't selected, so it keeps its default of 5.
    const auto found = Records::Query<Garden>(*connection, "SELECT 1 AS other, info, \"Key\" * 2 AS key FROM Garden");
    EXPECT_THAT(found, ElementsAre(Garden{.Key = 16, .Info = "moss"})) << "other members keep their defaults";
}

TEST_F(RecordsTest, AddsMissingColumnsAndKeepsTheRows) {
    connection->Execute("DROP TABLE Garden; CREATE TABLE Garden (\"Key\" INTEGER PRIMARY KEY, INFO TEXT, old TEXT);"
                        "INSERT INTO Garden VALUES (1, 'moss', 'kept')");
    // The second time finds nothing missing and must change nothing.
    for (int time = 0; time < 2; ++time) Records::CreateTable<Garden>(*connection);
    EXPECT_THAT(Records::ReadAll<Garden>(*connection),
                ElementsAre(Garden{1, 0, 0, false, Season::Spring, "moss", std::nullopt}));
    auto statement = connection->Prepare("SELECT old FROM Garden");
    ASSERT_TRUE(statement.Next());
    EXPECT_EQ(statement.Text(0), "kept");
}

TEST_F(RecordsTest, UndoesAFailedTransactionAsAWhole) {
    const auto add = [&](int64_t key) { Records::Insert(*connection, Garden{.Key = key}); };
    add(1);
    EXPECT_TRUE(Error([&] {
                    connection->Transaction([&] {
                        add(2);
                        connection->Transaction([&] { add(3); });
                        // Key 1 exists, so this fails after the inner transaction has ended well.
                        // Its row 3 must go as well, since it is part of the outer one.
                        add(1);
                    });
                }).IsDuplicate());
    EXPECT_THAT(Keys(), ElementsAre(1));

    connection->Transaction([&] {
        add(2);
        // The error is caught inside the outer transaction, so only 3 is undone, and 2 and 4 are
        // stored.
        Error([&] {
            connection->Transaction([&] {
                add(3);
                add(1);
            });
        });
        add(4);
    });
    EXPECT_FALSE(connection->InTransaction());
    Reopen();
    EXPECT_THAT(Keys(), ElementsAre(1, 2, 4)) << "only the inner one was undone";
}

TEST_F(RecordsTest, WritesNothingAloneOnceTheWholeTransactionIsUndone) {
    EXPECT_THROW(connection->Transaction([&] {
        Records::Insert(*connection, Garden{.Key = 1});
        // SQLite is back to storing each statement by itself after this. The insert of 2 would
        // then stay alone without the 1 before it, so it must be refused.
        connection->Execute("ROLLBACK"); // Behaves like a full disk.
        try {
            // The error is swallowed here, yet the transaction as a whole still has to throw, or
            // the caller would believe that it was stored.
            Records::Insert(*connection, Garden{.Key = 2});
        } catch (const SqlError&) {}
    }),
                 SqlError);
    EXPECT_THAT(Keys(), ElementsAre());
}

TEST_F(RecordsTest, TellsALockFromADamagedFile) {
    Records::Insert(*connection, Garden{.Info = "nightshade"});
    // The fixture's own connection is still open and holds the file.
    const SqlError locked = Error([&] { SqlConnection(file, "petals"); });
    EXPECT_TRUE(locked.IsLocked() && !locked.IsDamaged()) << locked.what();
    // With the wrong key the pages make no sense, which can't be told from damage. The old
    // connection is closed by this as well, so the raw file can be read below.
    const SqlError wrongKey = Error([&] { Reopen("thorns"); });
    EXPECT_TRUE(wrongKey.IsDamaged() && !wrongKey.IsLocked()) << wrongKey.what();

    const SqlError noFolder = Error([&] { SqlConnection(folder / "missing" / "player.db", "petals"); });
    EXPECT_FALSE(noFolder.IsDamaged() || noFolder.IsLocked()) << noFolder.what();

    std::ifstream raw(file, std::ios::binary);
    const std::string bytes{std::istreambuf_iterator(raw), {}};
    EXPECT_GT(bytes.size(), 1000u);
    EXPECT_EQ(bytes.find("nightshade"), bytes.npos);
    // A plain database starts with this word, so finding neither it nor the stored text shows that
    // the header is encrypted too.
    EXPECT_EQ(bytes.find("SQLite"), bytes.npos);
}

TEST_F(RecordsTest, CanBeReadOnADeviceThatTakesNoWrites) {
    Records::Insert(*connection, Garden{.Key = 1});
    for (const int reason : {ENOSPC, EDQUOT, EIO}) {
        // From here on writes fail, until Work is called. Reading still has to succeed.
        Device::Fail(reason);
        for (int time = 0; time < 2; ++time) {
            EXPECT_THAT(Keys(), ElementsAre(1));
            const SqlError refused = Error([&] { Records::Insert(*connection, Garden{.Key = 2}); });
            EXPECT_FALSE(refused.IsDamaged()) << refused.what();
            EXPECT_EQ(refused.IsDeviceFull(), reason != EIO) << refused.what();
            // Opened again while writes still fail, so the second round shows that opening needs
            // none either.
            Reopen();
        }
        Device::Work();
    }
    // Nothing of the refused writes may be left over to get in the way of this one.
    Records::Insert(*connection, Garden{.Key = 2});
    Reopen();
    EXPECT_THAT(Keys(), ElementsAre(1, 2));
}

TEST_F(RecordsTest, KeepsWhatWasCommittedWhenTheProcessIsKilled) {
    // A connection must not be carried across a fork, and the child needs the file to itself.
    connection.reset();
    if (const pid_t child = fork()) {
        int status = 0;
        waitpid(child, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status));
    } else {
        SqlConnection doomed(file, "petals");
        // Outside a transaction each insert is committed by itself, so all 50 must survive.
        for (int64_t key = 0; key < 50; ++key) Records::Insert(doomed, Garden{.Key = key});
        doomed.Transaction([&] {
            Records::DeleteAll<Garden>(doomed);
            // Ends the child at once, with no destructor and no rollback. The deletion is left
            // unfinished, and the next opening has to drop it.
            kill(getpid(), SIGKILL);
        });
    }
    Reopen();
    EXPECT_EQ(Records::Count<Garden>(*connection), 50);
}

TEST_F(RecordsTest, RescuesTheRowsAroundDamagedPages) {
    constexpr int rows = 3000, pageSize = 1024;
    connection->Transaction([&] {
        for (int64_t i = 0; i < rows; ++i)
            Records::Insert(*connection, Garden{.Key = i * 10'000'000'007, .Info = std::string(40, 'm')});
    });
    // Closing brings the changes from the log into the file, so that the damage below hits the
    // real pages.
    connection.reset();
    const auto damage = [&](std::initializer_list<int> pages) {
        std::fstream raw(file, std::ios::in | std::ios::out | std::ios::binary);
        // Pages are counted from 0 here, so page 5 is hit at byte 5 * 1024 + 100 = 5220.
        for (const int page : pages) raw.seekp(page * pageSize + 100).write("worm", 4);
    };
    damage({5, 60, 61, 120});
    Reopen();
    // Opening still succeeds, and the damage shows only when the rows are read.
    EXPECT_TRUE(Error([&] { Keys(); }).IsDamaged());
    connection.reset();

    const fs::path old = folder / "old";
    // A second name for the same file. If the rescue moves the damaged file aside, both names
    // still lead to one file, which a copy would not do.
    fs::create_hard_link(file, old);
    const RescuedDatabase rescued = RescueDatabase(file, "petals");
    Reopen();
    const auto saved = Records::ReadAll<Garden>(*connection);
    EXPECT_EQ(int(saved.size()), rescued.rows);
    // Four damaged pages with at most 20 rows each may cost 80 rows, so more than 2920 must be
    // left.
    EXPECT_GT(rescued.rows, rows - 4 * 20) << "a page holds some 15 rows";
    EXPECT_LT(rescued.rows, rows);
    // The last row lies behind all the damage, so reading must not stop at the first bad page.
    EXPECT_EQ(saved.back(), (Garden{.Key = (rows - 1) * 10'000'000'007, .Info = std::string(40, 'm')}));
    EXPECT_TRUE(fs::equivalent(rescued.damaged, old)) << "a full device has no room for another copy";

    connection.reset();
    damage({0});
    const auto size = fs::file_size(file);
    EXPECT_THROW(RescueDatabase(file, "petals"), SqlError) << "without its first page nothing can be read";
    // A rescue that fails must leave the file as it was.
    EXPECT_EQ(fs::file_size(file), size);

    fs::remove(file);
    const fs::path log = file.string() + "-wal";
    std::ofstream(log) << "changes of the lost file";
    // The database is gone, so the rows come from the copy set aside by the first rescue.
    const RescuedDatabase fromCopy = RescueDatabase(file, "petals", rescued.damaged);
    EXPECT_FALSE(fs::exists(log)) << "the new file would take them over";
    EXPECT_EQ(fromCopy.rows, rescued.rows) << "a damaged copy is all that is left";
    // There was no file in the way this time, so none was set aside.
    EXPECT_FALSE(fs::exists(fromCopy.damaged));
}
