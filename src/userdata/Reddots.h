// Red dots: the new things that the player has not looked at yet, by their kind and id.
#pragma once
#include "protocol/Enums.h"
#include "userdata/Records.h"
#include <map>

namespace UserData {
const std::map<int64_t, ReddotDB>& GetReddots();
const ReddotDB* GetReddot(ReddotType type, int id);
bool HasReddot(ReddotType type, int id);
bool HasReddotOfType(ReddotType type);
void AddReddot(ReddotType type, int id);
void RemoveReddot(ReddotType type, int id);
}
