/*
 * Lets callers play an effect by name without holding a sound manager, and reads a sound with its
 * volume from text. PlaySound uses a manager only if one has already been created.
 */
#include "core/sound/play_sound.h"

#include "core/sound/sound_manager.h"

namespace Viza {

REGISTER_COMPONENT(PlaySoundWithVolumeRate);
[[maybe_unused]] static const bool s_hasShortName =
    ComponentType::Register(DescribeComponent<PlaySoundWithVolumeRate>("PlaySound"));

SoundFx* PlaySound(std::string_view name, float volume) {
  SoundManager* manager = SoundManager::IsValueCreated() ? SoundManager::instance() : nullptr;
  return manager ? manager->PlaySound(name, volume) : nullptr;
}

SoundWithVolume SoundWithVolume::FromText(std::string_view text) {
  SoundWithVolume sound;
  const auto space = text.find(' ');
  // Without a space, this takes the whole text, and the volume stays 1.
  sound.name = text.substr(0, space);
  if (space != text.npos) FieldType<float>::Read(sound.volume, text.substr(space + 1));
  return sound;
}

}  // namespace Viza
