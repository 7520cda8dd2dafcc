/*
 * Holds the DESCRIBED lines that go with the DESCRIBE of each guide popup.
 */
#include "scenes/characters/GuidePopups.h"

DESCRIBED(PopupCollectionGuide)
DESCRIBED(PopupCharacterAlbumGuide)
