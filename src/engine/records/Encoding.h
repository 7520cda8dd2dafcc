// Bytes as text.
#pragma once
#include <optional>
#include <string>
#include <string_view>

std::string EncodeBase64(std::string_view bytes);
// Empty if it isn't base64. Blanks and line feeds are skipped.
std::optional<std::string> DecodeBase64(std::string_view text);

std::string DecompressGzip(std::string_view packed); // Throws std::runtime_error when the stream is damaged or cut off.
