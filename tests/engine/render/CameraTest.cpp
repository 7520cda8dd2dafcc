/*
 * Checks how a camera turns world points into viewport and screen points and back, where its view
 * ends, and which cameras the global list and the main camera consist of as they are switched off
 * one by one.
 */
#include "tests/engine/render/Screen.h"

namespace {
class CameraTest : public DrawnTest {};
}

TEST_F(CameraTest, ConvertsPointsBothWays) {
    camera->GetObject()->SetPosition({10, -20, -3});
    EXPECT_EQ(camera->WorldToViewport({10, -20, 0}), Vector3(0.5f, 0.5f, 3));
    EXPECT_EQ(camera->WorldToViewport({10, -19, 0}), Vector3(0.5f, 1, 3));
    // Half the view is 1280 / 720 units wide and 1 high, so this is the lower right corner; the
    // depth is 7 - (-3) = 10.
    EXPECT_EQ(camera->WorldToScreen({10 + 1280.0f / 720, -21, 7}), Vector3(1280, 0, 10));
    EXPECT_EQ(camera->ScreenToWorld({1280, 0, 10}), Vector3(10 + 1280.0f / 720, -21, 7));

    EXPECT_TRUE(camera->IsInView({10, -19.01f, 0}));
    EXPECT_FALSE(camera->IsInView({10, -19, 0})) << "the border counts as outside";

    // A quarter turn makes the camera's up point along -x, so one unit to the left is now the
    // upper border.
    camera->GetObject()->SetRotation(Quaternion::FromEuler({0, 0, 90}));
    EXPECT_EQ(camera->WorldToViewport({9, -20, 0}), Vector3(0.5f, 1, 3));
}

TEST_F(CameraTest, ListsOnlyWhatIsActiveAndEnabled) {
    auto* second = SceneObject::Create("second", root)->Add<Camera>();
    // The lower depth puts the camera made later first in the list.
    second->depth = -1;
    camera->isMain = second->isMain = true;
    EXPECT_EQ(std::vector(Camera::All().begin(), Camera::All().end()), (std::vector<Camera*>{second, camera}));
    EXPECT_EQ(Camera::Main(), camera);
    camera->SetEnabled(false);
    EXPECT_EQ(Camera::Main(), second);
    second->GetObject()->SetActive(false);
    EXPECT_EQ(Camera::Main(), nullptr);
    EXPECT_TRUE(Camera::All().empty());
}
