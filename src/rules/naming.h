#pragma once
#include <string>
#include <string_view>

/// What players may call themselves.
namespace Viza::Naming {

inline constexpr int LengthMin = 4;
inline constexpr int LengthMax = 20;

/// The length that the limits mean: wide characters, as all beyond ASCII, count twice.
int GetLength(std::string_view input);
bool IsProperLength(std::string_view input);

/// Whether this can become a nickname while it is typed: words that can be read, with one space between them,
/// not too long.
bool ValidateNickName(std::string_view input);

/// Whether a clan can have this name: words that can be read, at most as many characters as its field takes.
bool ValidateClanName(std::string_view input);

/// The name of a god of the Greeks or of the Romans.
std::string AutoGenerate();

}  // namespace Viza::Naming
