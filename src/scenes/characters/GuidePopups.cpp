#include "scenes/characters/GuidePopups.h"

DESCRIBED(GuidePopup)
DESCRIBED(PopupCollectionGuide)
DESCRIBED(PopupCharacterAlbumGuide)

void GuidePopup::Open(Camera* parentCamera, const Action& onClosed) {
    BasePopup::Open(parentCamera, onClosed);
    PlayOpenTween();
}
