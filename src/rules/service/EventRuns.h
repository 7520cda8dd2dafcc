// The runs of events: a new one begins the block of its content anew, and whatever else belongs to it.
#pragma once
#include "protocol/Messages.h"

struct ServerEventDB;

namespace ServerEvents {
void Apply(const PMServerEvent& message); // Stores an announced event, and begins its run.
void CreateBlock(const ServerEventDB& event);
}
