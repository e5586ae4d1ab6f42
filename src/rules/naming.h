#pragma once
#include <string>
#include <string_view>

/// The rules for names of players and clans.
namespace Viza::Naming {

inline constexpr int LengthMin = 4;
inline constexpr int LengthMax = 20;

/// Returns the length that is compared with LengthMin and LengthMax. Each UTF-16 unit of a character beyond
/// ASCII counts as two.
int GetLength(std::string_view input);
bool IsProperLength(std::string_view input);

/// Whether the text is allowed while the player types a nickname: visible characters, single spaces between
/// words, not longer than LengthMax. It may still be too short.
bool ValidateNickName(std::string_view input);

/// Whether a clan can have this name: visible characters, single spaces between words, at most
/// `ClanNameCharacterLimit` characters.
bool ValidateClanName(std::string_view input);

/// Returns the name of a random Greek or Roman god.
std::string AutoGenerate();

}  // namespace Viza::Naming
