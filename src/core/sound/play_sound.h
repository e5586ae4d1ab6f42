#pragma once
#include <string>
#include <string_view>

#include "engine/component_type.h"

namespace Viza {

class SoundFx;

/// Plays a sound effect. Returns null if there is no sound manager, or if it doesn't play the sound.
SoundFx* PlaySound(std::string_view name, float volume = 1);

/// A sound and its volume. The text "WheelTick 0.5" plays WheelTick at half its volume.
struct SoundWithVolume {
  std::string name;
  float volume = 1;
  static SoundWithVolume FromText(std::string_view text);
};

/// Plays sounds by name for buttons and animations. Templates can also use the short name PlaySound for this
/// component.
class PlaySoundWithVolumeRate : public Component {
 public:
  float volumeRate = 1;
  void Play(std::string name) { PlaySound(name, volumeRate); }
  void PlayWithVolume(SoundWithVolume sound) { PlaySound(sound.name, sound.volume * volumeRate); }
  COMPONENT(PlaySoundWithVolumeRate, Component, volumeRate, Play, PlayWithVolume)
};

}  // namespace Viza
