/*
 * Looks up effects by name and plays each on an object from soundPool, within the limits of its
 * SoundElement. fxToElement records which element each playing effect belongs to, and OnFrame uses
 * it to lower the counts when effects end. The setters apply a setting and store it in the
 * preferences at once.
 */
#include "core/sound/sound_manager.h"

#include <algorithm>
#include <sstream>

#include "core/sound/background_music.h"
#include "engine/clock.h"
#include "engine/device/preferences.h"
#include "engine/log.h"
#include "engine/random_index.h"

namespace Viza {

REGISTER_COMPONENT(SoundElement);
REGISTER_COMPONENT(SoundManager);

namespace SoundManagerKey {
static constexpr std::string_view masterSFXEnabled = "sound_enabled", masterSFXVolume = "sound_sfx_volume",
                                  musicEnabled = "music_enabled", musicVolume = "music_volume";
}

SoundClips SoundClips::FromText(std::string_view text) {
  SoundClips clips;
  std::istringstream words{std::string(text)};
  for (std::string word; words >> word;) clips.names.push_back(SoundName::FromText(word).name);
  return clips;
}

void SoundManager::Initialize() {
  LazySingletonLoader::Initialize();
  soundPool = Object().Get<ObjectPool>();
  for (const Ref<SoundElement>& element : soundElements) {
    // PlayElement picks from this list, so it must hold at least one name.
    if (element->clips.names.empty()) element->clips.names.push_back(element->Object().name);
    nameToSound.emplace(element->Object().name, element);
  }
}

void SoundManager::OnStarted() {
  SetMusicEnabled(true);
  SetMasterSFXEnabled(true);
  // The setters write back what they get, so a volume that wasn't stored yet is saved as 1 here.
  SetMusicVolume(Preferences::GetFloat(SoundManagerKey::musicVolume, 1));
  SetMasterSFXVolume(Preferences::GetFloat(SoundManagerKey::masterSFXVolume, 1));
}

void SoundManager::SetMusicEnabled(bool enabled) {
  if (BackgroundMusic* music = BackgroundMusic::instance()) music->SetMusicEnabled(enabled);
  Preferences::SetInt(SoundManagerKey::musicEnabled, enabled);
}

void SoundManager::SetMasterSFXEnabled(bool enabled) {
  masterSFXEnabled = enabled;
  Preferences::SetInt(SoundManagerKey::masterSFXEnabled, enabled);
}

void SoundManager::SetMusicVolume(float volume) {
  musicVolume = volume;
  if (BackgroundMusic* music = BackgroundMusic::instance()) music->SetVolume(volume);
  Preferences::SetFloat(SoundManagerKey::musicVolume, volume);
}

void SoundManager::SetMasterSFXVolume(float volume) {
  // Applies to effects that start from now on; PlayElement reads it once, at the start.
  masterSFXVolume = volume;
  Preferences::SetFloat(SoundManagerKey::masterSFXVolume, volume);
}

SoundFx* SoundManager::PlaySound(std::string_view name, float volume) {
  const auto found = nameToSound.find(name);
  if (found != nameToSound.end()) return PlayElement(*found->second, volume);
  LogWarning(std::string(name) + " has no sound.");
  return nullptr;
}

SoundFx* SoundManager::PlayElement(SoundElement& element, float volume) {
  if (!masterSFXEnabled) return nullptr;
  const std::string& clip = element.clips.names[RandomIndex(element.clips.names.size())];
  if (element.maxSimultaneousCount >= 1 && element.currentCount >= element.maxSimultaneousCount)
    return nullptr;
  const double now = World::Current().GetClock().GameTime();
  // With an interval of 0.1 and a last start at 5.0, a call at 5.05 is refused and one at 5.2 is
  // played. The first start always passes, because lastTime begins at minus infinity.
  if (now < element.lastTime + element.minSimTimeInterval) return nullptr;

  SceneObject* object = soundPool ? soundPool->GetObject() : nullptr;
  SoundFx* fx = object ? object->Get<SoundFx>() : nullptr;
  if (!fx) return nullptr;
  // The three volumes multiply: 0.8 * 0.5 * 0.5 plays at 0.2.
  if (!fx->Play(clip, element.volume * masterSFXVolume * volume)) {
    // OnFrame checks only the effects in fxToElement, so this one has to be given back here. The
    // element's count and lastTime stay as they were.
    fx->CheckActiveAndReturn();
    return nullptr;
  }
  fxToElement.push_back({fx, &element});
  ++element.currentCount;
  element.lastTime = now;
  return fx;
}

void SoundManager::StopSound(SoundFx* sound) {
  if (sound) sound->Stop();
}

void SoundManager::OnFrame() {
  // The predicate runs once for each entry, so each effect lowers its element's count once. An
  // effect whose object is gone also frees its place.
  std::erase_if(fxToElement, [](const Playing& playing) {
    if (playing.fx && !playing.fx->CheckActiveAndReturn()) return false;
    playing.element->currentCount = std::max(0, playing.element->currentCount - 1);
    return true;
  });
}

}  // namespace Viza
