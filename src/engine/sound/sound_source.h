#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/component_type.h"
#include "engine/sound/sound_clip.h"

namespace Engine {

/// Plays sounds: one of its own, which may loop, and any others once beside it.
///
/// A sound ends after its length in game time, whether anybody can hear it or not.
class SoundSource : public Component {
 public:
  SoundName clip;  // its own sound
  bool loops = false;

  /// Its own sound, from the start.
  void Play();
  /// Any sound, beside those that play already. False when there is no such sound.
  bool PlayOnce(std::string_view sound, float relativeVolume = 1);
  void Stop();
  bool IsPlaying() const;

  float Volume() const { return volume; }
  void SetVolume(float newVolume);
  /// Silence that leaves the volume as it is, and lets the sounds go on.
  void SetMuted(bool isMuted);

  void OnDisabled() override { Stop(); }

 private:
  struct Playing {
    int voice;  // of the speaker
    float relativeVolume;
    double end;  // in game time
    bool isOwn;
  };
  bool Begin(const std::string& sound, bool loop, float relativeVolume, bool isOwn);
  float Heard(const Playing& playing) const { return muted ? 0 : volume * playing.relativeVolume; }
  void ApplyVolume() const;

  float volume = 1;  // these two are named as in templates
  bool muted = false;
  std::vector<Playing> m_playing;

  COMPONENT(SoundSource, Component, clip, loops, volume, muted, Play, Stop)
};

}  // namespace Engine
