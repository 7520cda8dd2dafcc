/*
 * Tests how content is loaded by address, at once or in the background, and how it is shared,
 * patched and let go. Two small kinds of asset stand in for real ones: notes come from files and
 * may name a further note, while stamps are made from their address alone. The fixture points
 * Content at a scratch folder and gathers log lines and callback reports, so the tests can compare
 * their order. Callbacks run only inside Frame::Run.
 */
#include "engine/content/Content.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/AssetKind.h"
#include "engine/scene/Frame.h"
#include <fstream>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <thread>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {
// A text that may name another note: "text > Folder/Name".
struct Note : Asset {
    std::string text;
    AssetRef<Note> next;
    DESCRIBE_HERE(Note, Asset)
};
struct Stamp : Asset {
    DESCRIBE_HERE(Stamp, Asset)
};

// Defining this constant is enough for Content to find the reader by the extension. An exception
// from the reader becomes a log line and an empty answer.
const AssetKind notes(Note::StaticType(), ".note", [](const AssetFile& file) {
    const std::string_view text = file.bytes.Text();
    if (text.empty()) throw std::runtime_error("expected a text, found nothing");
    auto note = std::make_shared<Note>();
    const auto [own, next] = Text::Cut(text, " > ");
    note->text = own;
    // The named note is loaded while this one is still being read, which is how a note can end up
    // asking for itself.
    if (!next.empty()) note->next = Content::Load<Note>(next);
    return note;
});
// This kind has no extension and reads no file; null means that the address is not one of its own.
const AssetKind stamps(Stamp::StaticType(), [](const std::string& address) {
    return address.ends_with("/Stamp") ? std::make_shared<Stamp>() : nullptr;
});

class ContentTest : public testing::Test {
protected:
    ContentTest() {
        // The sink captures this, so the destructor has to put the old one back before the fixture
        // goes.
        sink_ = Log::Redirect([this](Log::Level, std::string_view line) { log.emplace_back(line); });
        std::filesystem::create_directories(folder_ / "Desk");
        Content::SetFolder(folder_);
    }
    ~ContentTest() override {
        Content::SetFolder(before_);
        std::filesystem::remove_all(folder_);
        Log::Redirect(sink_);
    }
    void Write(const std::string& name, std::string_view text) { std::ofstream(folder_ / name) << text; }

    // Makes a callback that records its name with the text of the note, or with "nothing" if the
    // load failed.
    LoadHandle::Callback Tell(const std::string& name) {
        return [this, name](const LoadHandle& handle) {
            const auto note = handle.Result<Note>();
            told.push_back(name + (note ? " " + note->text : " nothing"));
        };
    }

    std::vector<std::string> log, told;

private:
    std::filesystem::path before_ = Content::Folder();
    std::filesystem::path folder_ = std::filesystem::path(testing::TempDir()) / "content-test";
    Log::Sink sink_;
};
}

TEST_F(ContentTest, AnswersOneAssetForAnAddressWhateverItsExtension) {
    Write("Desk/First.note", "hello");
    const auto first = Content::Load<Note>("Desk/First.txt");
    ASSERT_TRUE(first);
    EXPECT_EQ(first->text, "hello");
    EXPECT_EQ(first->Name, "First");
    EXPECT_EQ(first->Address, "Desk/First");
    // The second load answers the same object, not another copy of the file.
    EXPECT_EQ(Content::Load<Note>("Desk/First"), first);
    // Asked for by its base type, the address still leads to the same asset.
    EXPECT_EQ(Content::Load<Asset>("Desk/First").Any(), first.Any());
    EXPECT_TRUE(Content::Load<Stamp>("Desk/Stamp"));
    EXPECT_THAT(log, ElementsAre());
}

TEST_F(ContentTest, AnswersNoneAndSaysWhyForWhatIsMissingDamagedOrOfAnotherType) {
    Write("Desk/First.note", "hello");
    Write("Desk/Empty.note", "");
    Write("Desk/Loop.note", "again > Desk/Loop");
    EXPECT_FALSE(Content::Load<Note>("Desk/Gone"));
    EXPECT_FALSE(Content::Load<Stamp>("Desk/First"));
    EXPECT_FALSE(Content::Load<Note>("Desk/Empty"));
    EXPECT_FALSE(Content::Load<Note>(""));
    // Only the link back to itself is refused; the outer note loads with an empty next.
    EXPECT_FALSE(Content::Load<Note>("Desk/Loop")->next);
    EXPECT_THAT(log,
                ElementsAre(HasSubstr("Desk/Gone: expected content of type Note, found nothing"),
                            HasSubstr("Desk/First: expected content of type Stamp, found Note"),
                            HasSubstr("Desk/Empty.note: expected a text, found nothing"), HasSubstr("found nothing"),
                            HasSubstr("Desk/Loop.note: expected an asset that does not contain itself")));
}

TEST_F(ContentTest, LoadsAllOfATypeInAFolderByName) {
    // Written out of order, so the sorted answer cannot come from the order of creation. The file
    // with the other extension is passed over.
    for (const char* name : {"b", "a", "c"}) Write(fmt::format("Desk/{}.note", name), name);
    Write("Desk/d.other", "d");
    std::vector<std::string> names;
    for (const auto& note : Content::LoadAll<Note>("Desk")) names.push_back(note->Name);
    EXPECT_THAT(names, ElementsAre("a", "b", "c"));
    EXPECT_TRUE(Content::LoadAll<Note>("Nowhere").empty());
}

TEST_F(ContentTest, CompletesLoadsOnceInTheOrderOfTheRequestsInALaterFrame) {
    // Five million characters make the first load the slowest. If callbacks ran as loads finish,
    // "short" could come before "long".
    Write("Desk/Long.note", fmt::format("{:x>5000000} > Desk/Short", ""));
    Write("Desk/Short.note", "short");
    Content::LoadAsync<Note>("Desk/Long", [&](const LoadHandle& handle) {
        told.push_back(fmt::format("long {}", handle.Result<Note>()->text.size()));
        Content::LoadAsync<Note>("Desk/Short", Tell("from a callback"));
        // An exception in one callback is logged and must not keep the following ones from
        // running.
        throw std::runtime_error("tripped");
    });
    Content::LoadAsync<Note>("Desk/Gone", Tell("gone"));
    const LoadHandle waited = Content::LoadAsync<Note>("Desk/Short", Tell("short"));
    Content::LoadAsync<Note>("Desk/Short", Tell("again"));
    waited.Wait();
    EXPECT_EQ(waited.GetStatus(), LoadHandle::Status::Succeeded);
    // Wait finishes the load but runs no callback; that is left to the frame.
    EXPECT_THAT(told, ElementsAre());

    Frame::Run(false);
    // One frame completes all four requests, the failed one included. The request made inside the
    // callback is left for a later frame.
    EXPECT_THAT(told, ElementsAre("long 5000000", "gone nothing", "short short", "again short"));
    EXPECT_THAT(log, ElementsAre(HasSubstr("tripped"), HasSubstr("Desk/Gone")));
    Frame::Run(false);
    Frame::Run(false);
    // The second extra frame would reveal a callback that runs twice.
    EXPECT_EQ(told.size(), 5u);
    EXPECT_EQ(told.back(), "from a callback short");
}

TEST_F(ContentTest, InAWindowNoFrameWaitsForALoad) {
    Write("Desk/First.note", "first");
    Write("Desk/Second.note", "second");
    // Now a frame completes only what is ready, so the loop runs frames until both have reported,
    // up to a limit that keeps a hanging load from blocking the test. The switch is shared and has
    // to be set back.
    Content::CompletesAtOnce = false;
    Content::LoadAsync<Note>("Desk/First", Tell("1"));
    Content::LoadAsync<Note>("Desk/Second", Tell("2"));
    for (int i = 0; i < 10'000 && told.size() < 2; i++) {
        Frame::Run(false);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    Content::CompletesAtOnce = true;
    EXPECT_THAT(told, ElementsAre("1 first", "2 second"));
}

TEST_F(ContentTest, APatchStandsInForWhatItHolds) {
    Write("One.note", "old");
    Write("Two.note", "old");
    Write("Desk/One.note", "new");
    const AssetRef<Note> used = Content::Load<Note>("One"); // By the title, for example.
    Content::SetPatchFolder(Content::Folder() / "Desk");
    // The old note is still held by used, yet the patched one must be answered, so setting the
    // folder cannot leave the earlier answer in place.
    const AssetRef<Note> patched = Content::Load<Note>("One");
    EXPECT_EQ(patched->text, "new");
    // The patch has no "Two", so the main folder answers.
    EXPECT_EQ(Content::Load<Note>("Two")->text, "old");
    Content::SetPatchFolder({});
    EXPECT_EQ(Content::Load<Note>("One")->text, "old") << "the patch was left";
}

TEST_F(ContentTest, LetsGoOnlyOfWhatNobodyUses) {
    Write("Desk/Outer.note", "outer > Desk/Inner");
    Write("Desk/Inner.note", "inner");
    LoadHandle handle = Content::LoadAsync<Note>("Desk/Outer");
    const LoadHandle copy = handle;
    handle.Wait();
    AssetRef<Note> outer = handle.Result<Note>();
    const Ref<Note> watched = outer->next.Get();

    handle.Release();
    // Copies share one request, so releasing one handle invalidates the other as well.
    EXPECT_FALSE(copy.IsValid());
    EXPECT_FALSE(copy.Result<Note>());
    // Content forgets the address, but the note lives on through outer and in turn keeps the inner
    // one in use. UnloadUnused therefore has to spare it.
    Content::Release(*outer);
    Content::UnloadUnused();
    EXPECT_EQ(outer->next->text, "inner");

    outer = Content::Load<Note>("Desk/Outer"); // Read again, since it was released.
    // Outer was read anew, while its link leads to the same inner note, which was never let go.
    EXPECT_EQ(outer->next.Get(), watched);
    outer = nullptr;
    Content::UnloadUnused();
    // With outer gone nothing holds the inner note, so it is destroyed and the watching Ref tests
    // as none.
    EXPECT_FALSE(watched);
    // No frame has run since LoadAsync, so this one comes after the handle was released and must
    // cope with that.
    Frame::Run(false);
}
