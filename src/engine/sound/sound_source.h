#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/component_type.h"
#include "engine/sound/sound_clip.h"

namespace Engine {

/// Plays `clip`, and any other sounds at the same time. A sound that doesn't loop counts as playing for its
/// length in game time, even if it can't be heard.
class SoundSource : public Component {
 public:
  SoundName clip;
  bool loops = false;

  /// Plays `clip` from the start.
  void Play();
  /// Plays any sound, in addition to those that are playing. Returns false if the sound can't be loaded or
  /// the component isn't active.
  bool PlayOnce(std::string_view sound, float relativeVolume = 1);
  void Stop();
  bool IsPlaying() const;

  float Volume() const { return volume; }
  void SetVolume(float newVolume);
  /// Sets whether the sounds are silent. They continue meanwhile, and Volume() stays the same.
  void SetMuted(bool isMuted);

  void OnDisabled() override { Stop(); }

 private:
  struct PlayingSound {
    int voice;  // ID in the speaker; 0: none
    float relativeVolume;
    double end;  // in game time
    bool isMainClip;
  };
  bool StartSound(const std::string& sound, bool loop, float relativeVolume, bool isMainClip);
  float EffectiveVolume(const PlayingSound& playing) const {
    return muted ? 0 : volume * playing.relativeVolume;
  }
  void ApplyVolume() const;

  float volume = 1;  // templates can set this and `muted` by name, so neither has the prefix m_
  bool muted = false;
  std::vector<PlayingSound> m_playing;

  COMPONENT(SoundSource, Component, clip, loops, volume, muted, Play, Stop)
};

}  // namespace Engine
