#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/objects/lazy_singleton_loader.h"
#include "engine/motion/tween.h"
#include "engine/sound/sound_source.h"

namespace Viza {

/// One track. Its object's name is the track's name.
class MusicElement : public Component {
 public:
  SoundName clip;  // none given: the one with the track's own name
  bool loop = true;
  std::string next;  // the track that plays softly on when this one has ended
  COMPONENT(MusicElement, Component, clip, loop, next)
};

/// Plays one track at a time, and fades it out before the next.
class BackgroundMusic : public LazySingletonLoader<BackgroundMusic> {
 public:
  static constexpr float defaultFadeOutTime = 0.25f, overallBGMVolume = 0.7f;

  /// Empty when none plays, and while one fades.
  const std::string& CurrentMusic() const { return currentMusic; }
  bool HasMusic(std::string_view name) const { return musicNameToElement.contains(name); }
  /// Nothing changes when the track plays already, or when there is no such track.
  void PlayMusic(std::string_view name);
  void StopMusic(float fadeTime);
  /// What plays goes on softly until the next track, so that no silence lies between two scenes.
  void Soften() { SetShare(kSoft); }
  /// Lets a sound end after its scene is gone. A track that is asked for meanwhile begins after it.
  void LetRingOut(SoundSource& sound);

  void SetMusicEnabled(bool enabled);
  void SetVolume(float newVolume);

  void Initialize() override;
  void OnFrame() override;

 private:
  static constexpr float kSoft = 0.35f;
  void SetShare(float share);
  Routine PlayNext();
  void Begin(const MusicElement& music, float share);
  Routine StopRoutine(float fadeTime);
  void Unload();

  std::vector<Ref<MusicElement>> musics;
  Ref<SoundSource> audioSource;
  std::map<std::string, Ref<MusicElement>, std::less<>> musicNameToElement;
  bool isStopping = false;
  std::string currentMusic;
  Ref<MusicElement> m_next;  // was asked for last, and waits for the silence before it
  Ref<SoundSource> m_ringing;
  Tween m_swell;
  float m_volume = overallBGMVolume;  // without a fade
  float m_share = 1;                  // of it, for what plays softly

  COMPONENT(BackgroundMusic, SingletonLoaderBase, musics, audioSource)
};

}  // namespace Viza
