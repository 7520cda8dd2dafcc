// The gallery shows all that the engine can draw and do. How it looks is in the book of pictures.
#include "core/GameManager.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/render/ImageEffects.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/WidgetRoot.h"
#include "tests/engine/render/Screen.h"
#include "tests/UsedMemory.h"
#include "ui/GalleryExamples.h"
#include "ui/GalleryPopups.h"
#include "ui/PopupScene.h"
#include "ui/UIBaseToastMessage.h"
#include "ui/UIBaseTooltip.h"
#include "util/PoolManager.h"
#include "util/PopupId.h"

// Each test plays a freshly loaded gallery as a player would: it finds things by name or by the
// text to be read, posts input where the camera shows them and looks at the result. Tap and Drag
// let frames pass themselves, so their outcome can be checked as soon as they return.
class GalleryTest : public DrawnTest {
protected:
    void SetUp() override {
        // Set for each test, as FitsEveryScreen leaves another size behind.
        Screen::Resize(Width, Height);
        Scenes::Load("Scenes/Gallery");
        Wait(0.2f);
        gallery_ = Scene::Current()->Roots()[0];
        eye_ = gallery_->FindChild("garden/front/MainCamera")->Get<Camera>();
    }
    void TearDown() override {
        Input::Reset();
        Scenes::Unload("Scenes/Gallery");
        Wait(0.1f);
    }
    // Time is counted in turns of the application, 60 to a second: 0.1 gives 6, and a 60th gives
    // exactly one thanks to the rounding.
    static void Wait(float seconds) {
        for (int frame = 0; frame < Maths::Round(seconds * 60); ++frame) Application::Turn();
    }

    // Each part of the path is sought below the object that the part before it found. With
    // "tabs/list", end is first 4 and then 9, and a start of 10 ends the loop. Without a T the
    // object itself is returned, else its component.
    template <class T = SceneObject> T* Find(std::string_view path) const {
        SceneObject* object = gallery_;
        for (size_t start = 0; object && start <= path.size();) {
            const size_t end = std::min(path.find('/', start), path.size());
            object = object->FindBelow(path.substr(start, end - start));
            start = end + 1;
        }
        // ASSERT_TRUE would not compile in a method that returns a value, so the failure is noted
        // here and the caller gets null.
        EXPECT_TRUE(object) << "nothing to be seen is called " << path;
        if constexpr (std::is_same_v<T, SceneObject>)
            return object;
        else
            return object ? object->Get<T>() : nullptr;
    }
    // The button of a page, by its text.
    SceneObject* FindText(std::string_view text) const {
        for (Label* label : gallery_->GetAllBelow<Label>())
            if (label->Text() == text) return label->GetObject();
        ADD_FAILURE() << "nobody can read " << text;
        return nullptr;
    }
    // In pixels of the screen, as the input events take them. The place holds for this moment
    // only: ask again after scrolling or resizing.
    Vector2 PlaceOf(const SceneObject* object) const { return eye_->WorldToScreen(object->Position()).XY(); }

    void Tap(Vector2 place) { // With a finger.
        Input::Post({InputEvent::TouchDown, 7, place});
        Input::Post({InputEvent::TouchUp, 7, place});
        Wait(0.1f);
    }
    // The kinds of event are handed in so that finger and mouse share one path. The way is
    // relative to the start: {0, 150} moves by 15 in each of ten frames.
    void Drag(InputEvent::Kind down, InputEvent::Kind move, InputEvent::Kind up, Vector2 from, Vector2 way) {
        Input::Post({down, 0, from});
        for (int step = 1; step <= 10; ++step) {
            Wait(1.0f / 60);
            Input::Post({move, 0, from + way * (float(step) / 10)});
        }
        Wait(0.1f);
        Input::Post({up, 0, from + way});
        Wait(0.1f);
    }

    SceneObject* gallery_ = nullptr;
    Camera* eye_ = nullptr;
};

TEST_F(GalleryTest, PlaysFilms) {
    Tap(PlaceOf(FindText("Film")));
    const Image first = Draw("gallery-Film");
    Wait(2);
    const Image later = Draw("gallery-Film-later");
    EXPECT_NE(Shrunk(first, 16).pixels, Shrunk(later, 16).pixels) << "the film stands still";
}

TEST_F(GalleryTest, IsPlayedByFingerMouseAndKeyboard) {
    Tap(PlaceOf(FindText("Lists")));
    const Vector2 row = PlaceOf(FindText("Meet five animals"));
    Drag(InputEvent::TouchDown, InputEvent::TouchMove, InputEvent::TouchUp, row, {0, 150});
    EXPECT_GT(PlaceOf(FindText("Meet five animals")).y, row.y + 100) << "the list follows the finger";
    // Pulls back by more than the 150 of the first drag, so the list is drawn some 250 past where
    // it began and has to return by itself.
    Drag(InputEvent::TouchDown, InputEvent::TouchMove, InputEvent::TouchUp, row, {0, -400});
    Wait(2);
    EXPECT_NEAR(PlaceOf(FindText("Meet five animals")).y, row.y, 2) << "and springs back beyond its end";

    const Vector2 tab = PlaceOf(FindText("Pieces"));
    Input::Post({InputEvent::MouseMove, 0, tab});
    Input::Post({InputEvent::MouseDown, 0, tab});
    Input::Post({InputEvent::MouseUp, 0, tab});
    Wait(0.1f);
    auto* slider = Find<Slider>("sliders/slider");
    Drag(InputEvent::MouseDown, InputEvent::MouseMove, InputEvent::MouseUp, PlaceOf(Find("sliders/slider/thumb")),
         {400, 0});
    EXPECT_EQ(slider->Value(), 1);

    auto* name = Find<TextInput>("inputName");
    Tap(PlaceOf(name->GetObject()));
    // The text and the keys below carry no place, so they can reach the field only through its
    // focus.
    ASSERT_TRUE(name->HasFocus());
    // The é takes two bytes in UTF-8, and the one Backspace must remove both.
    Input::Post({.kind = InputEvent::Text, .text = "Maplé"});
    Wait(0.05f);
    Input::Post({InputEvent::KeyDown, int64_t(Key::Backspace)});
    Input::Post({InputEvent::KeyUp, int64_t(Key::Backspace)});
    Wait(0.05f);
    EXPECT_EQ(name->Value(), "Mapl");
}

TEST_F(GalleryTest, HelpsToTellColors) {
    Tap(PlaceOf(FindText("Pictures")));
    std::vector<std::vector<uint8_t>> pictures;
    for (const EnumEntry& mode : EnumTableOf(ColorBlindMode{}).Entries()) {
        Tap(PlaceOf(FindText(mode.name)));
        EXPECT_EQ(int(ColorBlindFilter::PresentMode()), mode.value);
        pictures.push_back(Shrunk(Draw(fmt::format("gallery-{}", mode.name)), 16).pixels);
        // Counts the picture just added as well, so 1 means that no earlier mode looks like this
        // one.
        EXPECT_EQ(std::ranges::count(pictures, pictures.back()), 1) << mode.name;
    }
    Tap(PlaceOf(FindText("Normal")));
    EXPECT_EQ(ColorBlindFilter::PresentMode(), ColorBlindMode::Normal);
}

TEST_F(GalleryTest, FitsEveryScreen) {
    Tap(PlaceOf(FindText("Pieces")));
    for (const Vector2 size : {Vector2{1280, 720}, {2200, 1000}, {1440, 1080}, {720, 1280}}) {
        Screen::Resize(int(size.x), int(size.y));
        Wait(0.1f);
        // Turns pixels into units of the interface, in which the margins of 150 and 24 stay the
        // same at every size.
        const float units = float(WidgetRoot::ActiveHeight()) / size.y;
        EXPECT_NEAR(PlaceOf(Find("tabs/list")).x * units, 150, 1);
        const auto corners = Find<Widget>("pagePieces/sheet")->WorldCorners();
        EXPECT_NEAR((size.x - eye_->WorldToScreen(corners[3]).x) * units, 24, 1);
        const Image picture = Draw(fmt::format("gallery-{}x{}", int(size.x), int(size.y)));
        const uint8_t* corner = picture.At(picture.width - 2, 1);
        EXPECT_GT(corner[2], 100) << "the sky reaches into the upper right corner";
    }
}

TEST_F(GalleryTest, PopupsLeaveNothingBehind) {
    Tap(PlaceOf(FindText("Popups")));
    while (!GameManager::IsDataLoaded()) Application::Turn();
    auto* const page = Find<GalleryPopups>("pagePopups");
    const auto isAnyShown = [host = PopupScene::GetInstance()->GetObject()] {
        return PopupScene::GetOpenPopupCount() > 0 || host->GetBelow<UIBaseToastMessage>() ||
               host->GetBelow<UIBaseTooltip>();
    };
    // An ASSERT in here leaves only this lambda; the rounds after it still run.
    const auto openAndCloseAll = [&](bool settles) {
        // The table of methods is the list of things to open: each one in it must show a popup, a
        // toast or a tooltip within one frame.
        for (const MethodInfo& open : page->GetType().methods) {
            open.Call(page);
            Application::Turn();
            ASSERT_TRUE(isAnyShown()) << open.name;
            PopupScene::CloseAllPopups();
            PopupScene::ReleaseToast();
            PopupScene::ClearTooltip();
            ASSERT_FALSE(isAnyShown()) << open.name;
        }
        for (const GalleryExample& example : GalleryExample::All()) {
            if (!example.IsPopup()) continue;
            if (!settles && example.name.starts_with("Pass: end")) continue; // Each leaves its record with the player.
            example.open();
            Application::Turn();
            ASSERT_TRUE(isAnyShown()) << example.name;
            PopupScene::CloseAllPopups();
            // Those of the wish lamp.
            while (PopupScene::GetOpenPopupCount() > 0) PopupScene::ClosePopup(PopupId::None);
        }
    };
    const auto count = [] {
        Wait(4); // Until nobody waits any more.
        return std::tuple(FindComponents(Component::StaticType()).size(), Camera::All().size(),
                          PopupScene::GetInstance()->GetObject()->GetAllBelow<Component>(true).size(),
                          PoolManager::GetInstance().GetObject()->GetAllBelow<Component>(true).size());
    };
    // These rounds let pools and whatever else is made once fill up, so that the count after them
    // is a fair start.
    for (int i = 0; i < 20; ++i) openAndCloseAll(true);
    const auto before = count();
    const size_t memory = UsedMemory();
    for (int i = 0; i < 180; ++i) openAndCloseAll(false);
    // count() waits again before it looks, so the memory below is read in the same calm as the
    // first time.
    EXPECT_EQ(count(), before);
    // 20'000 over 180 rounds is about 111 a round, for everything that is opened in it.
    EXPECT_LT(UsedMemory(), memory + 20'000);
}
