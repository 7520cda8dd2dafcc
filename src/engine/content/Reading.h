// Reads files one after the other on a thread of its own.
#pragma once
#include "engine/base/Files.h"
#include <future>

// The error of a file that can't be read comes out of the future. What its reader needs is made ready there, too.
std::shared_future<Bytes> ReadInBackground(std::filesystem::path file, void (*prepare)() = nullptr);
