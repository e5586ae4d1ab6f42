#include "engine/sound/speaker.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <span>

#include "engine/device/assets.h"
#include "engine/sound/sound_clip.h"
#include "engine/world.h"

namespace Engine {

static const PerWorld<std::unique_ptr<Speaker>> s_speaker;
// In seconds. Longer sounds are decoded while they play. Decoding them in advance would take a lot of memory
// and a noticeable time.
static constexpr float kLongSound = 10;

static int MixerVolume(float volume) {
  return static_cast<int>(std::lround(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

void Speaker::Fade::Begin(int from, int to) {
  level = from;
  goal = to;
}

void Speaker::Fade::Apply(int, void* samples, int bytes, void* fade) {
  auto& [level, goal] = *static_cast<Fade*>(fade);
  int now = level;
  const int end = goal;
  for (std::int16_t& sample :
       std::span(static_cast<std::int16_t*>(samples), static_cast<std::size_t>(bytes) / 2)) {
    sample = static_cast<std::int16_t>(sample * now / kFull);
    now += (now < end) - (now > end);
  }
  level = now;
}

Speaker* Speaker::Current() { return s_speaker.Get().get(); }

bool Speaker::Open(int samples) {
  if (!Current()) *s_speaker = std::make_unique<Speaker>();
  return Current()->m_isOpen || Current()->OpenDevice(samples);
}

void Speaker::Close() { s_speaker.Get().reset(); }

Speaker::~Speaker() { CloseDevice(); }

bool Speaker::OpenDevice(int samples) {
  if (SDL_InitSubSystem(SDL_INIT_AUDIO)) return false;
  // Without a device, trying to open one would make the system print errors.
  const bool hasDevice = SDL_GetNumAudioDevices(false) != 0;
  if (!hasDevice || Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, samples)) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  Mix_AllocateChannels(static_cast<int>(m_channels.size()));
  m_fade.Begin(0, Fade::kFull);
  Mix_RegisterEffect(MIX_CHANNEL_POST, Fade::Apply, nullptr, &m_fade);
  m_samples = samples;
  m_isOpen = true;
  if (m_tune.voice) PlayTune();
  return true;
}

void Speaker::FadeOut() {
  m_fade.goal = 0;
  // The wait is limited, because a lost device may never finish the fade.
  for (int wait = 0; m_fade.level > 0 && wait < 50; ++wait) SDL_Delay(1);
}

void Speaker::CloseDevice() {
  if (!m_isOpen) return;
  FadeOut();
  if (m_tune.voice && Mix_PlayingMusic()) {
    m_tune.position = Mix_GetMusicPosition(m_tunes[m_tune.sound]);
  } else {
    m_tune = {};
  }
  Mix_HaltChannel(-1);
  Mix_HaltMusic();
  for (const auto& [sound, chunk] : m_chunks) Mix_FreeChunk(chunk);
  for (const auto& [sound, tune] : m_tunes) Mix_FreeMusic(tune);
  m_chunks.clear();
  m_tunes.clear();
  m_channels = {};
  m_isOpen = false;
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool Speaker::Reopen(int samples) {
  if (samples <= 0 || !m_isOpen) return false;
  const int before = m_samples;
  CloseDevice();
  if (OpenDevice(samples)) return true;
  OpenDevice(before);
  return false;
}

void Speaker::LoseDevice() {
  CloseDevice();
  if (!m_tune.loops) m_tune = {};  // a tune that plays only once would resume much too late
}

void Speaker::LookForDevice() {
  if (!m_isOpen) OpenDevice(m_samples);
}

bool Speaker::Load(const std::string& sound) {
  if (!m_isOpen || m_chunks.contains(sound) || m_tunes.contains(sound)) return true;
  const std::filesystem::path file = Assets().built / "sounds" / (sound + ".ogg");
  if (SoundLength(sound) > kLongSound) {
    if (Mix_Music* tune = Mix_LoadMUS(file.c_str())) return m_tunes.emplace(sound, tune).second;
  } else {
    if (Mix_Chunk* chunk = Mix_LoadWAV(file.c_str())) return m_chunks.emplace(sound, chunk).second;
  }
  return false;
}

void Speaker::Drop(const std::string& sound) {
  if (m_tune.sound == sound) m_tune = {};
  if (const auto found = m_chunks.find(sound); found != m_chunks.end()) {
    Mix_FreeChunk(found->second);  // also stops the sound
    m_chunks.erase(found);
  }
  if (const auto found = m_tunes.find(sound); found != m_tunes.end()) {
    Mix_FreeMusic(found->second);
    m_tunes.erase(found);
  }
}

Speaker::Voice Speaker::Play(const std::string& sound, bool loops, float volume) {
  if (!Load(sound)) return 0;
  if (SoundLength(sound) > kLongSound && (m_isOpen || loops)) {
    m_tune = {++m_lastVoice, sound, loops, volume};
    if (m_isOpen && !PlayTune()) m_tune = {};
    return m_tune.voice;
  }
  if (!m_isOpen) return 0;
  const int channel = Mix_GroupAvailable(-1);
  if (channel < 0) return 0;  // all channels are in use
  const auto index = static_cast<std::size_t>(channel);
  Mix_Volume(channel, MixerVolume(volume));
  m_fades[index].Begin(Fade::kFull, Fade::kFull);
  Mix_RegisterEffect(channel, Fade::Apply, nullptr, &m_fades[index]);  // removed when the sound ends
  if (Mix_PlayChannel(channel, m_chunks[sound], loops ? -1 : 0) < 0) return 0;
  return m_channels[index] = ++m_lastVoice;
}

/// Plays the current tune from its saved position. If that isn't the start, the tune fades in, because a
/// sudden start in the middle of a sound causes a click.
bool Speaker::PlayTune() {
  const int fade = m_tune.position > 0 ? 200 : 0;  // in milliseconds
  Mix_VolumeMusic(MixerVolume(m_tune.volume));
  return Load(m_tune.sound) &&
         Mix_FadeInMusicPos(m_tunes[m_tune.sound], m_tune.loops ? -1 : 0, fade, m_tune.position) == 0;
}

int Speaker::ChannelOf(Voice voice) const {
  const auto found = std::ranges::find(m_channels, voice);
  return found == m_channels.end() ? -1 : static_cast<int>(found - m_channels.begin());
}

void Speaker::SetVolume(Voice voice, float volume) {
  if (!voice) return;
  if (voice == m_tune.voice) {
    m_tune.volume = volume;
    Mix_VolumeMusic(MixerVolume(volume));
  } else if (const int channel = ChannelOf(voice); channel >= 0) {
    Mix_Volume(channel, MixerVolume(volume));
  }
}

void Speaker::Stop(Voice voice) {
  if (!voice) return;
  if (voice == m_tune.voice) {
    Mix_HaltMusic();
    m_tune = {};
  } else if (const int channel = ChannelOf(voice); channel >= 0) {
    m_fades[static_cast<std::size_t>(channel)].goal = 0;
    Mix_ExpireChannel(channel, 100);  // stops the channel after 100 ms, when the sound has faded out
  }
}

void Speaker::SetPaused(bool paused) {
  if (!m_isOpen) return;
  if (paused) {
    FadeOut();
    Mix_Pause(-1);
    Mix_PauseMusic();
  } else {
    Mix_Resume(-1);
    Mix_ResumeMusic();
    m_fade.goal = Fade::kFull;
  }
}

}  // namespace Engine
