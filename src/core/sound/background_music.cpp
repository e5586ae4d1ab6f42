/*
 * Plays tracks on a single sound source and changes them through coroutines. PlayMusic puts the
 * wanted track in m_nextTrack; PlayNext then fades out the old one, waits for a sound that is
 * still ending, and starts it. isStopping admits one fade at a time. Outside a fade, the source's
 * volume is m_volume * m_volumeFactor.
 */
#include "core/sound/background_music.h"

#include <algorithm>

#include "engine/clock.h"

namespace Viza {

REGISTER_COMPONENT(MusicElement);
REGISTER_COMPONENT(BackgroundMusic);

void BackgroundMusic::Initialize() {
  LazySingletonLoader::Initialize();
  for (const Ref<MusicElement>& music : musics) {
    if (music->clip.name.empty()) music->clip.name = music->Object().name;
    // If two tracks share a name, the first one is kept.
    musicNameToElement.emplace(music->Object().name, music);
  }
}

void BackgroundMusic::SetMusicEnabled(bool enabled) { audioSource->SetMuted(!enabled); }

void BackgroundMusic::SetVolume(float newVolume) {
  // A setting of 0.5 gives 0.5 * 0.7 = 0.35, and a lowered track then plays at 0.35 * 0.35, about
  // 0.12.
  m_volume = newVolume * overallBGMVolume;
  audioSource->SetVolume(m_volume * m_volumeFactor);
}

void BackgroundMusic::PlayMusic(std::string_view name) {
  const auto found = musicNameToElement.find(name);
  if (found == musicNameToElement.end()) return;
  if (name == currentMusic) return SetVolumeFactor(1);
  m_nextTrack = found->second;
  StartRoutine(PlayNext());
}

void BackgroundMusic::SetVolumeFactor(float factor) {
  constexpr float kSeconds = 0.6f;
  // Cancelled before the comparison, so that a tween towards another factor can't go on after the
  // early return.
  m_volumeTween.Cancel();
  if (factor == m_volumeFactor) return;
  m_volumeTween = TweenValue(Object(), m_volumeFactor, factor,
                             [this](float now) {
                               m_volumeFactor = now;
                               if (!isStopping) audioSource->SetVolume(m_volume * m_volumeFactor);
                             },
                             {.seconds = kSeconds});
}

void BackgroundMusic::OnFrame() {
  if (isStopping || currentMusic.empty() || audioSource->IsPlaying()) return;
  const auto next = musicNameToElement.find(musicNameToElement.at(currentMusic)->next);
  if (next != musicNameToElement.end()) PlayTrack(*next->second, kLoweredVolumeFactor);
}

void BackgroundMusic::KeepPlayingUntilEnd(SoundSource& sound) {
  sound.Object().KeepAcrossScenes();
  m_endingSound = &sound;
}

void BackgroundMusic::StopMusic(float fadeTime) {
  // Also cancels a start for which PlayNext is still waiting.
  m_nextTrack = nullptr;
  StartRoutine(StopRoutine(fadeTime));
}

Routine BackgroundMusic::PlayNext() {
  co_await StopRoutine(defaultFadeOutTime);
  // StopRoutine returns at once if another routine is already fading, so that fade has to be
  // awaited here.
  if (isStopping) co_await Until{[this] { return !isStopping; }};
  if (m_endingSound) {
    co_await Until{[this] { return !m_endingSound || !m_endingSound->IsPlaying(); }};
    if (m_endingSound) Destroy(&m_endingSound->Object());
  }
  // After several quick calls of PlayMusic, the first routine to get here starts the latest track,
  // and the others find null.
  if (m_nextTrack) PlayTrack(*std::exchange(m_nextTrack, nullptr), 1);
}

void BackgroundMusic::PlayTrack(const MusicElement& music, float factor) {
  Unload();
  m_volumeTween.Cancel();
  m_volumeFactor = factor;
  audioSource->SetVolume(m_volume * m_volumeFactor);
  // Without a current track, OnFrame doesn't look for a successor to the one that failed to load.
  if (!LoadSound(music.clip.name)) return currentMusic.clear();
  audioSource->clip = music.clip;
  audioSource->loops = music.loop;
  audioSource->Play();
  currentMusic = music.Object().name;
}

Routine BackgroundMusic::StopRoutine(float fadeTime) {
  if (isStopping) co_return;
  currentMusic.clear();
  if (!audioSource->IsPlaying()) co_return;
  isStopping = true;
  const float start = m_volume * m_volumeFactor;
  for (float left = 1; left > 0;) {
    co_await NextFrame();
    // Limits the step. Otherwise a slow frame, for example when a scene opens, would end the music abruptly.
    left -= std::min(World::Current().GetClock().DeltaTime(), 0.05f) / fadeTime;
    // The square makes the fade steep at first and gentle at the end. With a fadeTime of 0.25, a
    // step of 0.05 s takes 0.2 off, so 0.8 remains and the volume is 64% of start.
    audioSource->SetVolume(left > 0 ? start * left * left : 0);
  }
  Unload();
  m_volumeTween.Cancel();
  m_volumeFactor = 1;
  audioSource->SetVolume(m_volume);  // the fade has set the source's volume to 0
  isStopping = false;
}

void BackgroundMusic::Unload() {
  audioSource->Stop();
  UnloadSound(audioSource->clip.name);
  audioSource->clip = {};
}

}  // namespace Viza
