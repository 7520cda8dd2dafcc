// The stories, and who is seen in them and on the title.
#include "engine/animation/Figure.h"
#include "engine/device/Screen.h"
#include "scenes/lobby/StoryPopups.h"
#include "tests/scenes/lobby/Lobby.h"

// Drives the epilogue popup by hand and reads the outcome from whether PopupScene still counts it
// as open, or from where its figures stand. The first test pins down when a story may be closed: a
// close is refused while pages are left, and granted once time or taps have brought the last one.
// The second measures the figures of the title and of the story against the edge of three window
// shapes.
TEST_F(LobbyTest, AStoryStaysUntilItsLastPageAndTurnsByTaps) {
    Begin();
    Reach(4);
    EnterFromTitle();
    auto* story = PopupScene::Open<PopupEpilogue>(PopupId::Epilogue);
    story->StartStory();
    Play(5);
    story->OnClose();
    EXPECT_TRUE(PopupScene::IsActive(PopupId::Epilogue));
    Play(25);
    story->OnClose();
    EXPECT_FALSE(PopupScene::IsActive(PopupId::Epilogue));

    story = PopupScene::Open<PopupEpilogue>(PopupId::Epilogue);
    story->StartStory();
    // Six taps, each after 0.2 of play, bring the last page far sooner than the waiting above did.
    for (int page = 1; page < 7; ++page) {
        Play(0.2);
        story->OnClicked_Bg();
    }
    Play(3); // The curtain falls and rises.
    EXPECT_TRUE(PopupScene::IsActive(PopupId::Epilogue));
    story->OnClose();
    EXPECT_FALSE(PopupScene::IsActive(PopupId::Epilogue));
}

TEST_F(LobbyTest, EverybodyOnTheTitleAndInTheStoriesIsSeenInAnyWindow) {
    Begin();
    SceneObject* title = TitleScene::GetInstance()->GetObject();
    auto* popup = PopupScene::Open<PopupEpilogue>(PopupId::Epilogue);
    popup->StartStory();
    SceneObject* story = popup->GetObject();
    // The pages are switched on together, so that the figures of each page are measured and not
    // just those of the page on show.
    for (SceneObject* page : story->FindBelow("arrayObj")->Children()) page->SetActive(true);
    for (const auto& [width, height] : {std::pair(1280, 720), {960, 720}, {720, 1280}}) {
        Screen::Resize(width, height);
        Play(0.1);
        // Half the height is one unit, so half the width is width / height: 1.78, 1.33 and 0.56
        // for the three windows. In the tall one a figure must stand within 0.9 * 0.5625 = 0.506
        // of the middle.
        const float edge = float(width) / float(height); // The screen is two units high.
        for (const SceneObject* picture : {title, story}) {
            const auto animals = picture->GetAllBelow<Figure>();
            // Without this the loop below would pass on an empty list.
            EXPECT_GE(animals.size(), 4u);
            for (const Figure* animal : animals) {
                const float x = animal->GetObject()->Position().x - picture->Position().x;
                EXPECT_LT(std::abs(x), 0.9f * edge) << animal->GetObject()->Path() << " at " << width << "x" << height;
            }
        }
    }
}
