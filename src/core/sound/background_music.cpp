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
  audioSource->SetVolume(m_volume);
}

void BackgroundMusic::PlayMusic(std::string_view name) {
  const auto found = musicNameToElement.find(name);
  if (name != currentMusic && found != musicNameToElement.end()) Start(PlayRoutine(found->second));
}

void BackgroundMusic::StopMusic(float fadeTime) { Start(StopRoutine(fadeTime)); }

Routine BackgroundMusic::PlayRoutine(Ref<MusicElement> music) {
  co_await StopRoutine(defaultFadeOutTime);
  if (isStopping) co_await Until{[this] { return !isStopping; }};
  Unload();  // of another start that waited for the same fade
  if (!LoadSound(music->clip.name)) co_return;
  audioSource->clip = music->clip;
  audioSource->loops = music->loop;
  audioSource->Play();
  currentMusic = music->Object().name;
}

Routine BackgroundMusic::StopRoutine(float fadeTime) {
  if (isStopping) co_return;
  currentMusic.clear();
  if (!audioSource->IsPlaying()) co_return;
  isStopping = true;
  const float start = m_volume;
  for (float now = start; now > 0;) {
    co_await NextFrame();
    now -= start * World::Current().GetClock().FrameTime() / fadeTime;
    audioSource->SetVolume(std::max(0.0f, now));
  }
  Unload();
  audioSource->SetVolume(m_volume);  // the player may have changed it meanwhile
  isStopping = false;
}

void BackgroundMusic::Unload() {
  audioSource->Stop();
  DropSound(audioSource->clip.name);
  audioSource->clip = {};
}

}  // namespace Viza
