#pragma once
#include <string>
#include <string_view>

#include "engine/in_game.h"

/// Sounds and tunes are known by the names of their files; the build lists them with their lengths.
namespace Engine {

bool HasSound(std::string_view name);
/// In seconds; 0 for an unknown name.
float SoundLength(std::string_view name);

/// Brings the data into memory, where it stays until it is dropped. Playing does it by itself, but a long
/// tune is better loaded before. False, with one log line, when there is no such sound or it is damaged.
bool LoadSound(std::string_view name);
bool IsSoundLoaded(std::string_view name);
void DropSound(std::string_view name);

/// A field that names a sound. One that is missing is told in the log, and the rest of its template stays.
struct SoundName {
  std::string name;
  static SoundName FromText(std::string_view text);
};

}  // namespace Engine
