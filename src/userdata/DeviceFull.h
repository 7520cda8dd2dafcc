// Runs when the device has no room for what the player does: until some is free, all of it is undone.
#pragma once
#include "engine/base/Delegate.h"

namespace UserData {
inline CallbackList<> OnDeviceFull;
}
