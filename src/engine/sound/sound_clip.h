#pragma once
#include <string>
#include <string_view>

#include "engine/using_engine.h"

/// Sounds and tunes are identified by the names of their files, without the extension. The build lists them
/// with their lengths.
namespace Engine {

bool HasSound(std::string_view name);
/// In seconds; 0 for an unknown name.
float SoundLength(std::string_view name);

/// Loads a sound, unless it is already loaded. Returns false if the sound can't be loaded, and logs that
/// once.
bool LoadSound(std::string_view name);
bool IsSoundLoaded(std::string_view name);
void UnloadSound(std::string_view name);

/// A field with the name of a sound. If there is no such sound, a warning is logged, but the template is
/// still loaded.
struct SoundName {
  std::string name;
  static SoundName FromText(std::string_view text);
};

}  // namespace Engine
