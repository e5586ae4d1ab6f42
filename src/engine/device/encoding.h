#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/in_game.h"

namespace Engine {

/// Makes any text a safe part of an address or of form data.
std::string PercentEncode(std::string_view text);
/// What is no encoded byte stays as it is.
std::string PercentDecode(std::string_view text);

std::string ToHex(std::string_view bytes);  // lower case
std::string ToBase64(std::string_view bytes);
/// Nothing when the text isn't Base64 with its padding.
std::optional<std::string> FromBase64(std::string_view text);

}  // namespace Engine
