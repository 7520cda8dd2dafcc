/*
 * Draws a small zone map, written by the test itself, once by day and once by night, and tells
 * from single pixels which pieces show and how they are coloured.
 */
#include "engine/base/Files.h"
#include "engine/content/Content.h"
#include "engine/scene/Template.h"
#include "scenes/lobby/ZoneScenery.h"
#include "tests/engine/render/Screen.h"

class SceneryTest : public DrawnTest {};

TEST_F(SceneryTest, HasThingsOfTheDayAndOfTheNight) {
    const auto file = OwnFolder("maps") / "colours.json";
    Files::Replace(file, R"({ "size": [1280, 720], "tint": "#0000ff", "pieces": [
        { "sprite": "Plain/White", "at": [340, 360], "scale": 20, "when": "day" },
        { "sprite": "Plain/White", "at": [640, 360], "scale": 20 },
        { "sprite": "Plain/White", "at": [940, 360], "scale": 20, "when": "night", "light": true } ] })");
    // The map is named by its path from the Zone folder, without the extension.
    const auto map = std::filesystem::relative(file, Content::Folder() / "Zone").replace_extension().string();
    const std::string scenery = fmt::format(R"({{ "name": "map", "ZoneScenery": {{ "map": "{}" }} }})", map);
    SceneObject* shown = Instantiate(Template::Read(scenery, "test")->Root(), root);
    shown->SetLocalScale(Vector3::One * Pixel);
    for (const bool isNight : {false, true}) {
        shown->Get<ZoneScenery>()->isNight = isNight;
        const Image picture = Draw("scenery");
        // The pieces lie at 340, 640 and 940 of 1280, which is -300, 0 and 300 from the middle.
        EXPECT_EQ(ColorAt(picture, -300, 0), isNight ? Color::Black : Color::White);
        // White under the blue tint turns blue; the light keeps its white.
        EXPECT_EQ(ColorAt(picture, 0, 0), isNight ? Blue : Color::White);
        EXPECT_EQ(ColorAt(picture, 300, 0), isNight ? Color::White : Color::Black) << "a light";
    }
}
