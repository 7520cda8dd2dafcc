#pragma once
#include <cstddef>

size_t CountAllocations(); // Since the start.
