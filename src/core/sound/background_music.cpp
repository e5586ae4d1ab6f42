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
    musicNameToElement.emplace(music->Object().name, music);
  }
}

void BackgroundMusic::SetMusicEnabled(bool enabled) { audioSource->SetMuted(!enabled); }

void BackgroundMusic::SetVolume(float newVolume) {
  m_volume = newVolume * overallBGMVolume;
  audioSource->SetVolume(m_volume * m_volumeFactor);
}

void BackgroundMusic::PlayMusic(std::string_view name) {
  const auto found = musicNameToElement.find(name);
  if (found == musicNameToElement.end()) return;
  if (name == currentMusic) return SetVolumeFactor(1);
  m_next = found->second;
  Start(PlayNext());
}

void BackgroundMusic::SetVolumeFactor(float share) {
  constexpr float kSeconds = 0.6f;
  m_volumeTween.Cancel();
  if (share == m_volumeFactor) return;
  m_volumeTween = TweenValue(Object(), m_volumeFactor, share,
                             [this](float now) {
                               m_volumeFactor = now;
                               if (!isStopping) audioSource->SetVolume(m_volume * m_volumeFactor);
                             },
                             {.seconds = kSeconds});
}

void BackgroundMusic::OnFrame() {
  if (isStopping || currentMusic.empty() || audioSource->IsPlaying()) return;
  const auto next = musicNameToElement.find(musicNameToElement.at(currentMusic)->next);
  if (next != musicNameToElement.end()) Begin(*next->second, kSoft);
}

void BackgroundMusic::KeepPlayingUntilEnd(SoundSource& sound) {
  sound.Object().KeepAcrossScenes();
  m_endingSound = &sound;
}

void BackgroundMusic::StopMusic(float fadeTime) {
  m_next = nullptr;
  Start(StopRoutine(fadeTime));
}

Routine BackgroundMusic::PlayNext() {
  co_await StopRoutine(defaultFadeOutTime);
  if (isStopping) co_await Until{[this] { return !isStopping; }};
  if (m_endingSound) {
    co_await Until{[this] { return !m_endingSound || !m_endingSound->IsPlaying(); }};
    if (m_endingSound) Destroy(&m_endingSound->Object());
  }
  if (m_next) Begin(*std::exchange(m_next, nullptr), 1);
}

void BackgroundMusic::Begin(const MusicElement& music, float share) {
  Unload();
  m_volumeTween.Cancel();
  m_volumeFactor = share;
  audioSource->SetVolume(m_volume * m_volumeFactor);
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
    left -= std::min(World::Current().GetClock().FrameTime(), 0.05f) / fadeTime;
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
  DropSound(audioSource->clip.name);
  audioSource->clip = {};
}

}  // namespace Viza
