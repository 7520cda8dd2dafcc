// The things that can change while a screen or a popup is open.
#pragma once
#include <string>

class RandomGenerator;

std::string ChangeSomething(RandomGenerator& chance); // Returns what it was.
