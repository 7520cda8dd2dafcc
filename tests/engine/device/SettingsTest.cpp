/*
 * Writes settings, loads them again from the same file and compares, also after the file was cut
 * or could not be written. Settings and the log are shared by the whole program, so the fixture
 * points both at itself for one test and lets go of them afterwards. Each log message is kept as
 * one line, which lets the tests count complaints or demand that there are none.
 */
#include "engine/device/Settings.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include <gtest/gtest.h>

namespace {
class SettingsTest : public testing::Test {
protected:
    void SetUp() override {
        std::filesystem::remove_all(folder);
        // Redirected before loading, so that complaints about the file are caught too.
        Log::Redirect([this](Log::Level, std::string_view text) { log += std::string(text) + "\n"; });
        Settings::Load(file);
    }
    void TearDown() override {
        // The log writes into this fixture and must be let go before it is destroyed.
        Log::Redirect({});
        Settings::Load({});
        std::filesystem::remove_all(folder);
    }
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "settings-test";
    // Made from folder, which therefore has to be declared first.
    const std::filesystem::path file = folder / "settings.json";
    std::string log;
};
}

TEST_F(SettingsTest, ReadsWhatWasWrittenAndSurvivesARestart) {
    Settings::SetInt("level", -3);
    Settings::SetText("name", "Zoë \"Z\"\n");
    EXPECT_EQ(Settings::GetInt("level", 5), -3);
    // A value of the other kind counts as missing: the default comes back, and nothing is
    // converted.
    EXPECT_EQ(Settings::GetInt("name", 5), 5);
    EXPECT_EQ(Settings::GetText("level", "none"), "none");
    Settings::Save();
    Settings::Load(file);
    EXPECT_EQ(Settings::GetInt("level"), -3);
    EXPECT_EQ(Settings::GetText("name"), "Zoë \"Z\"\n");

    Settings::DeleteAll();
    EXPECT_FALSE(Settings::Has("level"));
    Settings::SetInt("kept", 1);
    Settings::Save();
    Settings::Load(file);
    EXPECT_FALSE(Settings::Has("level"));
    EXPECT_TRUE(Settings::Has("kept"));
    EXPECT_EQ(log, "");
}

TEST_F(SettingsTest, AFileCutInHalfLosesNothing) {
    Settings::SetInt("level", 4);
    Settings::SetText("name", "Zoë");
    Settings::Save(true);
    const Bytes whole = Files::Read(file);
    // Keeps the first half only, which is no longer valid JSON.
    Files::Replace(file, whole.Text().substr(0, whole.size / 2));
    Settings::Load(file);
    EXPECT_EQ(Settings::GetInt("level"), 4);
    EXPECT_EQ(Settings::GetText("name"), "Zoë");
    EXPECT_NE(log.find(file.string() + ": expected settings"), std::string::npos) << log;
    // Nothing was set since loading, yet this must write the whole file again, byte for byte.
    Settings::Save();
    EXPECT_EQ(Files::Read(file).Text(), whole.Text());
}

TEST_F(SettingsTest, AFullDiskIsToldOnceAndTriedAgain) {
    std::filesystem::create_directories(file); // Nothing can replace a folder.
    Settings::SetInt("level", 4);
    Settings::Save();
    Settings::Save();
    // Two saves failed but only the first is told. The value stays in memory, and the save after
    // the folder is gone writes it without another SetInt.
    EXPECT_EQ(std::ranges::count(log, '\n'), 1) << log;
    EXPECT_EQ(Settings::GetInt("level"), 4);
    std::filesystem::remove(file);
    Settings::Save();
    Settings::Load(file);
    EXPECT_EQ(Settings::GetInt("level"), 4);
}
