// Whether players can read what the game says.
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Scrolling.h"
#include "engine/widgets/WidgetRoot.h"
#include "scenes/characters/CharacterScene.h"
#include "scenes/characters/FriendPage.h"
#include "tables/Character.h"
#include "tools/robot/Commands.h"
#include "tools/robot/Examples.h"
#include "tools/robot/Sight.h"
#include "ui/PopupScene.h"
#include "util/Language.h"
#include "util/LocalPrefs.h"
#include <fmt/format.h>

namespace {
// Holds for shrunk texts only; a label that was made smaller on purpose passes.
constexpr float LeastSize = 15.5f; // In units of the layout.

// Returns one line for each bad text whose path starts with the given prefix, or nothing if all
// can be read. An empty prefix takes in the whole screen.
std::string FindIllegibleTexts(std::string_view below) {
    std::string found;
    for (const Seen& seen : Sight::All()) {
        if (seen.text.empty() || !seen.object->Path().starts_with(below)) continue;
        const Label& label = *seen.object->Get<Label>();
        const Rect box = label.LocalBox();
        const Vector2 printed = label.PrintedSize();
        // Pixels for one unit of the layout: 720 pixels over a height of 1440 units make 0.5.
        const float unit = float(Screen::Height()) / WidgetRoot::ActiveHeight();
        // The height on the screen divided by that of the box is the scale. Font size 20 in a box
        // of 60 units seen 30 pixels high gives 10 pixels, and at 0.5 pixels a unit that is 20
        // units. The max keeps a flat box from dividing by zero.
        const float size = label.Layout().FontSize() * seen.place.height / std::max(box.height, 1.f) / unit;
        const bool isShrunk = label.Layout().FontSize() < label.FontSize() && size < LeastSize;
        const bool isTooLarge = printed.x > box.width + 2 || printed.y > box.height + 8;
        // What lies beyond the left or right edge can be brought into view if it scrolls or drags,
        // so it isn't cut.
        const bool canBeMoved = seen.object->GetAbove<ScrollView>() || seen.object->GetAbove<DragObject>();
        const bool isCut = !canBeMoved && (seen.place.x < -1 || seen.place.Right() > float(Screen::Width()) + 1);
        if (isShrunk || isTooLarge || isCut)
            found += fmt::format("{} \"{}\": {}\n", seen.object->Path(), seen.text,
                                 isShrunk     ? fmt::format("only {:.1f} units high", size)
                                 : isTooLarge ? "larger than its box"
                                              : "cut by the edge of the screen");
    }
    return found;
}

using Look = std::function<void(std::string_view name, std::string_view below)>;
// Calls visit once for each language and hands it a look that collects the findings. That look
// refers to locals of this function, so it must not be kept after the visit.
void ReadInAllLanguages(const std::function<void(const Look&)>& visit) {
    std::string found;
    for (int type = 0; type < int(LanguageType::Max); ++type) {
        const std::string language(Language::GetLanguageCode(LanguageType(type)));
        LocalPrefs::SetLanguageCode(language);
        // Lets the labels take up the new language before anything is measured.
        Run(10);
        visit([&](std::string_view name, std::string_view below) {
            if (const std::string texts = FindIllegibleTexts(below); !texts.empty())
                found += fmt::format("{}, {}:\n{}", language, name, texts);
        });
    }
    // Thrown after the last language, so that one run reports everything.
    if (!found.empty()) throw Fault(found);
}

// With a command it runs that in every language and reads the whole screen. Without one it goes
// through the popups among the examples.
const Command read("read", [](std::string_view command) {
    ReadInAllLanguages([&](const Look& look) {
        if (!command.empty()) {
            Do(command);
            Run(30);
            return look(command, "");
        }
        for (const Example& popup : GetExamples()) {
            if (!popup.isPopup) continue;
            popup.open();
            Run(30);
            look(popup.name, "Popup/"); // The gallery lies below.
            // Closed before the next example opens, so that its texts aren't reported under
            // another name.
            PopupScene::CloseAllPopups();
            PopupScene::ClearTooltip();
            Run(2);
        }
    });
});

// The friends' screen must be open already. Each friend is shown before the wardrobe is opened,
// since the page belongs to the friend shown.
const Command readFriends("readfriends", [](std::string_view) {
    auto* screen = CharacterScene::GetInstance();
    if (!screen) throw Fault("the friends' screen isn't open");
    ReadInAllLanguages([&](const Look& look) {
        for (const int id : Table::Character.BaseCharacterIds) {
            screen->ShowCharacterDetail(id);
            screen->GetObject()->GetBelow<FriendPage>()->OpenWardrobe();
            Run(20);
            look(fmt::format("friend {}", id), "");
        }
    });
});
}
