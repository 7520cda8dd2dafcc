#include "scenes/characters/GuidePopups.h"
#include "engine/widgets/Label.h"
#include "tables/Texts.h"

DESCRIBED(GuidePopup)
DESCRIBED(PopupCollectionGuide)
DESCRIBED(PopupCharacterAlbumGuide)

void GuidePopup::LocalizeTexts() {
    for (const auto& label : _arrayLabelLocale) GameUtil::LocalizeLabel(label);
}

void GuidePopup::Open(Camera* ParentCamera, const Action& _CallBackClose) {
    BasePopup::Open(ParentCamera, _CallBackClose);
    PlayOpenTween();
}
