#include "engine/sound/sound_clip.h"

#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "engine/device/assets.h"
#include "engine/log.h"
#include "engine/sound/speaker.h"
#include "engine/world.h"

namespace Engine {

using Names = std::set<std::string, std::less<>>;
static const PerWorld<Names> s_loadedSounds, s_failedSounds;

static const std::map<std::string, float, std::less<>>& SoundLengths() {
  static const auto lengths = [] {
    std::map<std::string, float, std::less<>> all;
    std::ifstream list(GetAssetFolders().built / "sounds.txt");
    for (std::string line, name; std::getline(list, line);) {
      std::istringstream words(line);
      if (float seconds; words >> name >> seconds) all.emplace(name, seconds);
    }
    return all;
  }();
  return lengths;
}

bool HasSound(std::string_view name) { return SoundLengths().contains(name); }

float SoundLength(std::string_view name) {
  const auto found = SoundLengths().find(name);
  return found == SoundLengths().end() ? 0 : found->second;
}

bool LoadSound(std::string_view name) {
  if (IsSoundLoaded(name)) return true;
  if (s_failedSounds->contains(name)) return false;
  Speaker* speaker = Speaker::Current();
  if (HasSound(name) && (!speaker || speaker->Load(std::string(name)))) {
    s_loadedSounds->emplace(name);
    return true;
  }
  s_failedSounds->emplace(name);
  LogWarning((HasSound(name) ? "Damaged sound: " : "Sound not found: ") + std::string(name));
  return false;
}

bool IsSoundLoaded(std::string_view name) { return s_loadedSounds->contains(name); }

void UnloadSound(std::string_view name) {
  const auto found = s_loadedSounds->find(name);
  if (found == s_loadedSounds->end()) return;
  if (Speaker* speaker = Speaker::Current()) speaker->Unload(*found);
  s_loadedSounds->erase(found);
}

SoundName SoundName::FromText(std::string_view text) {
  if (!HasSound(text)) LogWarning("Sound not found: " + std::string(text));
  return {std::string(text)};
}

}  // namespace Engine
