// Faults of the device that the player must hear of.
#pragma once
#include "engine/base/Delegate.h"

namespace UserData {
inline CallbackList<> OnDeviceFull; // Until there is room, whatever the player does is undone.
inline CallbackList<> OnUnreadable; // The player's state can't be read any more, so nothing can go on.
}
