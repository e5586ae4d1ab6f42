#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/using_engine.h"

namespace Engine {

/// Encodes a text for use in an address or in form data.
std::string PercentEncode(std::string_view text);
/// Replaces each %XX by the byte with that hexadecimal value. Anything else stays as it is.
std::string PercentDecode(std::string_view text);

std::string ToHex(std::string_view bytes);  // lower case
std::string ToBase64(std::string_view bytes);
/// Returns nullopt if the text isn't valid Base64 with its padding.
std::optional<std::string> FromBase64(std::string_view text);

}  // namespace Engine
