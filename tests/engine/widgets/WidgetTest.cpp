/*
 * Builds a popup from a JSON template, draws it and checks the colour of three points in the
 * picture. Make reads the template, keeps it in the fixture for the length of the test and hangs
 * an instance of it under the panel from SetUp. Draw then renders the scene, and the expectations
 * read single points of the image.
 */
#include "engine/scene/Template.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetRoot.h"
#include "tests/engine/render/Screen.h"

namespace {
class WidgetTest : public DrawnTest {
protected:
    void SetUp() override {
        DrawnTest::SetUp();
        panel = SceneObject::Create("panel", root)->Add<Panel>();
        root->Add<WidgetRoot>();
        // Out of the tree, the camera no longer goes with its parent, so TearDown destroys it by
        // itself.
        camera->GetObject()->SetParent(nullptr);
    }
    void TearDown() override {
        DestroyNow(camera->GetObject());
        DrawnTest::TearDown();
    }
    SceneObject* Make(const char* json) {
        made.push_back(Template::Read(json, "test"));
        return Instantiate(made.back()->Root(), panel->GetObject());
    }
    std::vector<std::shared_ptr<Template>> made;
    Panel* panel = nullptr;
};
}

TEST_F(WidgetTest, DrawsAPopupFromItsTemplate) {
    Make(R"({ "name": "popup", "SpriteWidget": { "sprite": "Ui/Popup" }, "size": [700, 440], "children": [
        { "name": "ribbon", "position": [0, 210], "SpriteWidget": { "sprite": "Ui/Ribbon_Coral" }, "size": [420, 80], "depth": 1, "children": [
            { "name": "title", "position": [0, 6], "Label": { "text": "Options", "font": "Font/Title", "fontSize": 44, "outline": "#7f001d", "shadow": "#7f001d80", "color": "#fffdf2" }, "size": [360, 60], "depth": 2 } ] },
        { "name": "text", "Label": { "text": "The garden waits for its guests. <c=#ec5b5f>Twelve</c> of them are still asleep.", "fontSize": 24, "color": "#43284f", "style": "Bold", "fit": "Wrap" }, "size": [420, 30], "depth": 1 } ] })");
    const Image picture = Draw("widgets-popup");
    EXPECT_GT(ColorAt(picture, 0, -100).r, 0.9f); // paper
    // Measured from its middle at (0, 210) the ribbon is 420 by 80: it reaches from y 170 to 250
    // and to x 210, so this point and the next lie on it.
    EXPECT_GT(ColorAt(picture, 100, 200).r, 0.8f);
    EXPECT_LT(ColorAt(picture, 190, 200).g, 0.6f); // ribbon
}
