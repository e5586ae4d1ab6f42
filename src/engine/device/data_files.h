#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/in_game.h"

/// Whole files in the world's data folder, by plain names. Without a folder they live in memory.
///
/// A name may come from outside: one that leads elsewhere, or to a file of the engine's own, is refused.
namespace Engine::DataFiles {

bool IsAllowed(std::string_view name);

/// A file of the folder, or the folder itself, that this program may not read: all that a player has can lie
/// there. Empty when there was none at the start.
const std::string& Locked();

/// None when the file is missing, unreadable or refused.
std::optional<std::string> Read(std::string_view name);
/// False when it failed, which is logged, or when the name is refused.
bool Write(std::string_view name, std::string_view content);
/// Keeps a file that cannot be read, or whose content makes no sense, under another name. It may be missing.
void SetAside(std::string_view name, const std::string& problem);
void Remove(std::string_view name);

}  // namespace Engine::DataFiles
