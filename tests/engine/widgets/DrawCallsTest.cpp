/*
 * Checks that a whole popup, read from a template file and put under a panel, takes at most twelve
 * draw calls once thirty turns have passed.
 */
#include "engine/base/Files.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetRoot.h"
#include "tests/engine/render/Screen.h"

TEST_F(DrawnTest, APopupNeedsFewDrawCalls) {
    auto* panel = SceneObject::Create("panel", root)->Add<Panel>();
    root->Add<WidgetRoot>();
    const char* file = "tests/engine/widgets/options.json";
    Instantiate(Template::Read(Files::Read(file).Text(), file)->Root(), panel->GetObject());
    for (int i = 0; i < 30; ++i) Application::Turn();
    Draw("options");
    EXPECT_LE(Graphics::DrawCalls(), 12);
}
