#pragma once
#include <string_view>

#include "records/lobby_records.h"

namespace Viza {

class Account;

/// An account counts the openings of a gacha toward each rarity, wherever its guarantee stands. Games read
/// the same counts in the order of the guarantees.
inline constexpr std::string_view kCountedOpenings = ".counted_openings";

PlayerData_Gacha ReadGacha(const Account& account);
void WriteGacha(Account& account, PlayerData_Gacha player);

}  // namespace Viza
