// Whether players can read what the popups say.
//
//     read      in the gallery: opens all its examples in each language. Texts that are shrunk to nothing, larger than
//               their boxes or cut by the edge of the screen end the script
#include "engine/device/Screen.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/WidgetRoot.h"
#include "tools/robot/Commands.h"
#include "tools/robot/Sight.h"
#include "ui/GalleryExamples.h"
#include "ui/PopupScene.h"
#include "util/Language.h"
#include "util/LocalPrefs.h"
#include <fmt/format.h>

namespace {
constexpr float LeastSize = 15.5f; // in units of the layout

std::string FindIllegibleTexts() {
    std::string found;
    for (const Seen& seen : Sight::All()) {
        if (seen.text.empty() || !seen.object->Path().starts_with("Popup/")) continue; // the gallery lies below
        const Label& label = *seen.object->Get<Label>();
        const Rect box = label.LocalBox();
        const Vector2 printed = label.PrintedSize();
        const float unit = float(Screen::Height()) / WidgetRoot::ActiveHeight();
        const float size = label.Layout().FontSize() * seen.place.height / std::max(box.height, 1.f) / unit;
        const bool isShrunk = label.Layout().FontSize() < label.FontSize() && size < LeastSize;
        const bool isTooLarge = printed.x > box.width + 2 || printed.y > box.height + 8;
        const bool isCut = seen.place.x < -1 || seen.place.Right() > float(Screen::Width()) + 1;
        if (isShrunk || isTooLarge || isCut)
            found += fmt::format("{} \"{}\": {}\n", seen.object->Path(), seen.text,
                                 isShrunk     ? fmt::format("only {:.1f} units high", size)
                                 : isTooLarge ? "larger than its box"
                                              : "cut by the edge of the screen");
    }
    return found;
}

const Command read("read", [](std::string_view) {
    std::string found;
    for (int type = 0; type < int(LanguageType::Max); ++type) {
        const std::string language(Language::GetLanguageCode(LanguageType(type)));
        LocalPrefs::SetLanguageCode(language);
        Run(10);
        for (const GalleryExample& example : GalleryExample::All()) {
            example.open();
            Run(45);
            if (const std::string texts = FindIllegibleTexts(); !texts.empty())
                found += fmt::format("{}, {}:\n{}", language, example.name, texts);
            PopupScene::CloseAllPopups();
            Run(5);
        }
    }
    if (!found.empty()) throw Fault(found);
});
}
