/*
 * Holds the DESCRIBED counterpart of the DESCRIBE inside Manager.
 */
#include "util/MonoSingleton.h"

DESCRIBED(Manager)
