#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/objects/lazy_singleton_loader.h"
#include "engine/motion/tween.h"
#include "engine/sound/sound_source.h"

namespace Viza {

/// A track. Its name is the name of its object.
class MusicElement : public Component {
 public:
  SoundName clip;  // default: the clip with the track's own name
  bool loop = true;
  std::string next;  // the track that follows at a low volume when this one has ended
  COMPONENT(MusicElement, Component, clip, loop, next)
};

/// Plays one track at a time, and fades it out before the next one.
class BackgroundMusic : public LazySingletonLoader<BackgroundMusic> {
 public:
  static constexpr float defaultFadeOutTime = 0.25f, overallBGMVolume = 0.7f;

  /// Empty if no track is playing, or if the last one is fading out.
  const std::string& CurrentMusic() const { return currentMusic; }
  bool HasMusic(std::string_view name) const { return musicNameToElement.contains(name); }
  /// If the track already plays, it only returns to full volume. An unknown name is ignored.
  void PlayMusic(std::string_view name);
  void StopMusic(float fadeTime);
  /// Lowers the volume. PlayMusic restores it.
  void LowerVolume() { SetVolumeFactor(kLoweredVolumeFactor); }
  /// Keeps the sound playing after its scene has ended. The next track begins when the sound is over.
  void KeepPlayingUntilEnd(SoundSource& sound);

  void SetMusicEnabled(bool enabled);
  void SetVolume(float newVolume);

  void Initialize() override;
  void OnFrame() override;

 private:
  static constexpr float kLoweredVolumeFactor = 0.35f;
  void SetVolumeFactor(float factor);
  Routine PlayNext();
  void PlayTrack(const MusicElement& music, float factor);
  Routine StopRoutine(float fadeTime);
  void Unload();

  std::vector<Ref<MusicElement>> musics;
  Ref<SoundSource> audioSource;
  std::map<std::string, Ref<MusicElement>, std::less<>> musicNameToElement;
  bool isStopping = false;
  std::string currentMusic;
  Ref<MusicElement> m_nextTrack;  // the track that starts when the previous one has faded out
  Ref<SoundSource> m_endingSound;
  Tween m_volumeTween;
  float m_volume = overallBGMVolume;  // the volume before m_volumeFactor is applied
  float m_volumeFactor = 1;           // factor for m_volume, between kLoweredVolumeFactor and 1

  COMPONENT(BackgroundMusic, SingletonLoaderBase, musics, audioSource)
};

}  // namespace Viza
