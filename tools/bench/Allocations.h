#pragma once
#include <cstddef>

size_t CountAllocations(); // since the start
