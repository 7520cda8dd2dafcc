// The popups of the star adventure in the gallery.
#include "ui/GalleryExamples.h"
#include "ui/Names.h"
#include "ui/PopupScene.h"
#include "ui/PopupTextureGuide.h"
#include "util/PopupId.h"

namespace {
// Offers the star adventure's two guides as gallery examples. The texture guide needs its kind,
// title and text after opening, so it has this function; the other is shown by its id alone.
void ShowGuide() {
    if (auto* popup = PopupScene::Open<PopupTextureGuide>(PopupId::TextureGuide))
        popup->Setup(PopupTextureGuide::GuideType::StarAdventureAddPlay, StarText::GuideTitle, StarText::Guide,
                     nullptr);
}

const GalleryExample examples[] = {{"Stars: guide", ShowGuide},
                                   {"Stars: how they lead on", [] { PopupScene::Show(PopupId::StarAdventureGuide); }}};
}
