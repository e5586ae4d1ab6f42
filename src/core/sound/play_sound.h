#pragma once
#include <string>
#include <string_view>

#include "engine/component_type.h"

namespace Viza {

class SoundFx;

/// Plays a sound effect. Null while there is no sound manager, or when it refuses.
SoundFx* PlaySound(std::string_view name, float volume = 1);

/// What an animation says about a sound: "WheelTick 0.5".
struct SoundEvent {
  std::string name;
  float volume = 1;
  static SoundEvent FromText(std::string_view text);
};

/// Lets buttons and animations play sounds by name. In templates it is also called PlaySound.
class PlaySoundWithVolumeRate : public Component {
 public:
  float volumeRate = 1;
  void Play(std::string name) { PlaySound(name, volumeRate); }
  void PlayWithVolume(SoundEvent event) { PlaySound(event.name, event.volume * volumeRate); }
  COMPONENT(PlaySoundWithVolumeRate, Component, volumeRate, Play, PlayWithVolume)
};

}  // namespace Viza
