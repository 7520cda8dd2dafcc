// The pieces that all screens are made of, looked at.
#include "engine/base/Files.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetRoot.h"
#include "tests/engine/render/Screen.h"

// Builds templates from files below a panel and compares what is drawn with a stored picture.
class KitTest : public DrawnTest {
protected:
    void SetUp() override {
        DrawnTest::SetUp();
        panel = SceneObject::Create("panel", root)->Add<Panel>();
        root->Add<WidgetRoot>();
        // Outside root the camera keeps its own scale, but it no longer goes away with root, so
        // TearDown has to destroy it itself.
        camera->GetObject()->SetParent(nullptr);
    }
    void TearDown() override {
        DestroyNow(camera->GetObject());
        DrawnTest::TearDown();
    }
    SceneObject* Make(const char* file) {
        return Instantiate(Template::Read(Files::Read(file).Text(), file)->Root(), panel->GetObject());
    }
    void Wait(int frames) {
        for (int i = 0; i < frames; ++i) Application::Turn();
    }
    Panel* panel = nullptr;
};

TEST_F(KitTest, OptionsLookAsPainted) {
    Make("tests/engine/widgets/options.json");
    Wait(30);
    ExpectLooksLike(Draw("kit-options"), "tests/engine/widgets/options.png");
    // A picture looks the same however many calls it took, so the number of draw calls is bounded
    // apart from it.
    EXPECT_LE(Graphics::DrawCalls(), 12);
}

TEST_F(KitTest, AllPiecesLookAsReviewed) {
    Make("tests/engine/widgets/pieces.json");
    Wait(30);
    ExpectLooksLike(Draw("kit-pieces"), "tests/engine/widgets/pieces.png");
}
