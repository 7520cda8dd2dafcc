/*
 * Supplies the source-file side of ClipPanel's DESCRIBE declaration.
 */
#include "board/ClipPanel.h"

DESCRIBED(ClipPanel)
