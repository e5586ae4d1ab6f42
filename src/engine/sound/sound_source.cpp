#include "engine/sound/sound_source.h"

#include <algorithm>
#include <limits>

#include "engine/clock.h"
#include "engine/sound/speaker.h"
#include "engine/world.h"

namespace Engine {

REGISTER_COMPONENT(SoundSource);

static double Now() { return World::Current().GetClock().GameTime(); }

static void StopVoice(int voice) {
  if (Speaker* speaker = Speaker::Current()) speaker->Stop(voice);
}

void SoundSource::Play() {
  std::erase_if(m_playing, [](const PlayingSound& playing) {
    if (playing.isMainClip) StopVoice(playing.voice);
    return playing.isMainClip;
  });
  if (!clip.name.empty()) StartSound(clip.name, loops, 1, true);
}

bool SoundSource::PlayOnce(std::string_view sound, float relativeVolume) {
  return !sound.empty() && StartSound(std::string(sound), false, relativeVolume, false);
}

bool SoundSource::StartSound(const std::string& sound, bool loop, float relativeVolume, bool isMainClip) {
  if (!IsActiveAndEnabled() || !LoadSound(sound)) return false;
  std::erase_if(m_playing, [now = Now()](const PlayingSound& playing) { return playing.end <= now; });
  const double end = loop ? std::numeric_limits<double>::infinity() : Now() + SoundLength(sound);
  PlayingSound& playing = m_playing.emplace_back(0, relativeVolume, end, isMainClip);
  if (Speaker* speaker = Speaker::Current())
    playing.voice = speaker->Play(sound, loop, EffectiveVolume(playing));
  return true;
}

/// Stops this source's sounds. Doesn't cut off those that should have ended by now: after a slow frame the
/// game clock is ahead of the audio device.
void SoundSource::Stop() {
  for (const PlayingSound& playing : m_playing)
    if (playing.end > Now()) StopVoice(playing.voice);
  m_playing.clear();
}

bool SoundSource::IsPlaying() const {
  return std::ranges::any_of(m_playing,
                             [now = Now()](const PlayingSound& playing) { return playing.end > now; });
}

void SoundSource::SetVolume(float newVolume) {
  volume = std::clamp(newVolume, 0.0f, 1.0f);
  ApplyVolume();
}

void SoundSource::SetMuted(bool isMuted) {
  muted = isMuted;
  ApplyVolume();
}

void SoundSource::ApplyVolume() const {
  Speaker* speaker = Speaker::Current();
  if (!speaker) return;
  for (const PlayingSound& playing : m_playing) speaker->SetVolume(playing.voice, EffectiveVolume(playing));
}

}  // namespace Engine
