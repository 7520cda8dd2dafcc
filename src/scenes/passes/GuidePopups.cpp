/*
 * Holds the DESCRIBED entries of two guide popups that have no behaviour of their own.
 */
#include "scenes/passes/GuidePopups.h"

DESCRIBED(PopupStarAdventureGuide)
DESCRIBED(PopupWishLampGuide)
