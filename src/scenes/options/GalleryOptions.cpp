// The gallery's examples of the options.
#include "ui/GalleryExamples.h"
#include "ui/PopupScene.h"
#include "util/PopupId.h"

namespace {
// Gives the gallery five samples, each a title and a function that opens one popup by its id; no
// sample data goes along, so a popup shows the player's present state.
const GalleryExample examples[] = {{"Lobby: options", [] { PopupScene::Show(PopupId::Option); }},
                                   {"Lobby: accessibility", [] { PopupScene::Show(PopupId::OptionAccessibility); }},
                                   {"Lobby: languages", [] { PopupScene::Show(PopupId::OptionLanguage); }},
                                   {"Lobby: credits", [] { PopupScene::Show(PopupId::OptionCredit); }},
                                   {"Lobby: goods", [] { PopupScene::Show(PopupId::GoodsInfo); }}};
}
