/*
 * Supplies the DESCRIBED definition of ClipPanel and no other code.
 */
#include "tutorial/ClipPanel.h"

DESCRIBED(ClipPanel)
