#pragma once
#include "records/player_data_records.h"
#include "services/accounts/account.h"

namespace Viza {

/// The part of the player's record that goals are measured by.
PlayerDataRecords ReadMeasuredRecords(const Account& account);

}  // namespace Viza
