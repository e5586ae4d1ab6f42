#pragma once
#include <filesystem>
#include <stdexcept>

#include "services/database.h"

namespace Viza {

/// What a program opens a data folder for. Only one program can use a folder at a time.
enum class DataUse { Game, Server, Maintenance };

/// Thrown if the game is started while it is already running.
struct GameIsRunning : std::runtime_error {
  GameIsRunning() : std::runtime_error("Tower Quorin is already running.") {}
};

/// Opens the accounts of a folder; an empty path keeps them in memory. If another program is using them,
/// throws GameIsRunning or another std::runtime_error, with a message for the user. Transactions don't wait
/// for the disk, except in a `DurabilityScope`.
Database OpenAccountDatabase(const std::filesystem::path& folder, DataUse use);
/// Records in the folder whether the game or a server is using it, for the error message of
/// `OpenAccountDatabase`. The database's lock doesn't show which program it is.
void SaveLastUse(const std::filesystem::path& folder, DataUse use);

}  // namespace Viza
