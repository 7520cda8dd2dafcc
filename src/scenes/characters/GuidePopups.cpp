#include "scenes/characters/GuidePopups.h"

DESCRIBED(GuidePopup)
DESCRIBED(PopupCollectionGuide)
DESCRIBED(PopupCharacterAlbumGuide)

void GuidePopup::Open(Camera* ParentCamera, const Action& _CallBackClose) {
    BasePopup::Open(ParentCamera, _CallBackClose);
    PlayOpenTween();
}
