// The files of the packs: bytes as an LZ4 frame with its size and checksum, or as they are where packing gains nothing
// (sounds, videos). Failures are thrown as std::runtime_error that names the file and what was expected.
#pragma once
#include "engine/base/Files.h"

Bytes ReadPackFile(const std::filesystem::path& file);
void WritePackFile(const std::filesystem::path& file, std::string_view bytes); // replaces it as a whole
