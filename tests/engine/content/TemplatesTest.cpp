/*
 * Writes two small templates into a temporary folder, loads one of them as a scene and looks at
 * the objects that come of it.
 */
#include "engine/content/Content.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include <fstream>
#include <gtest/gtest.h>

TEST(Templates, AreContentThatUsesOtherContentAndMakesScenes) {
    const std::filesystem::path before = Content::Folder();
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "templates";
    std::filesystem::create_directories(folder / "kit");
    std::ofstream(folder / "kit" / "Lamp.template") << R"({ "name": "lamp", "position": [3] })";
    std::ofstream(folder / "Lobby.template") << R"({ "name": "lobby", "children": [ { "use": "kit/Lamp" } ] })";
    Content::SetFolder(folder);

    // Loading goes on while frames run, so the result is looked at only after three of them.
    const auto load = Scenes::Load("Lobby");
    for (int i = 0; i < 3; ++i) Frame::Run(false);
    ASSERT_TRUE(load->isDone);
    const Scene* scene = Scene::Current();
    ASSERT_EQ(scene->Roots().size(), 1u);
    EXPECT_TRUE(scene->Roots()[0]->IsActive());
    // A position may leave out its last numbers, which are then 0: [3] becomes (3, 0, 0).
    EXPECT_EQ(scene->Roots()[0]->FindChild("lamp")->LocalPosition(), Vector3(3, 0, 0));

    Scenes::Unload("Lobby");
    Frame::Run(false);
    Content::SetFolder(before);
    std::filesystem::remove_all(folder);
}
