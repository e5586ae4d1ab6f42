#pragma once
#include <filesystem>

#include "services/database.h"

namespace Viza {

/// What a program opens a data folder for. Only one can use it at a time.
enum class DataUse { Game, Server, Maintenance };

/// Opens the accounts of a folder; an empty path keeps them in memory. If another program is using them, the
/// std::runtime_error says which one, and what to do about it.
Database OpenAccounts(const std::filesystem::path& folder, Durability durability, DataUse use);
/// Leaves a note for that message in the opened folder: the database's lock doesn't tell who holds it.
void NoteUse(const std::filesystem::path& folder, DataUse use);

}  // namespace Viza
