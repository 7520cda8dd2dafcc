// Which of its pictures an event or a pass shows.
#pragma once
#include "engine/base/Reflect.h"

enum class EventFormType : int { Default, TypeA, TypeB };
DESCRIBE_ENUM(EventFormType, Default, TypeA, TypeB)
