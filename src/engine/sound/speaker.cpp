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
static constexpr float kStreamingThresholdSeconds = 10;

static int MixerVolume(float volume) {
  return static_cast<int>(std::lround(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

void Speaker::Fade::Begin(int from, int to) {
  level = from;
  target = to;
}

void Speaker::Fade::Apply(int, void* samples, int bytes, void* fade) {
  auto& [level, goal] = *static_cast<Fade*>(fade);
  int now = level;
  const int end = goal;
  for (std::int16_t& sample :
       std::span(static_cast<std::int16_t*>(samples), static_cast<std::size_t>(bytes) / 2)) {
    sample = static_cast<std::int16_t>(sample * now / kFullVolume);
    now += (now < end) - (now > end);
  }
  level = now;
}

Speaker* Speaker::Current() { return s_speaker.Get().get(); }

bool Speaker::Open(int bufferSamples) {
  if (!Current()) *s_speaker = std::make_unique<Speaker>();
  return Current()->m_isOpen || Current()->OpenDevice(bufferSamples);
}

void Speaker::Close() { s_speaker.Get().reset(); }

Speaker::~Speaker() { CloseDevice(); }

bool Speaker::OpenDevice(int bufferSamples) {
  if (SDL_InitSubSystem(SDL_INIT_AUDIO)) return false;
  // Without a device, trying to open one would make the system print errors.
  const bool hasDevice = SDL_GetNumAudioDevices(false) != 0;
  if (!hasDevice || Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, bufferSamples)) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  Mix_AllocateChannels(static_cast<int>(m_channelVoices.size()));
  m_outputFade.Begin(0, Fade::kFullVolume);
  Mix_RegisterEffect(MIX_CHANNEL_POST, Fade::Apply, nullptr, &m_outputFade);
  m_bufferSamples = bufferSamples;
  m_isOpen = true;
  if (m_currentTune.voice) PlayTune();
  return true;
}

void Speaker::FadeOut() {
  m_outputFade.target = 0;
  // The wait is limited, because a lost device may never finish the fade.
  for (int wait = 0; m_outputFade.level > 0 && wait < 50; ++wait) SDL_Delay(1);
}

void Speaker::CloseDevice() {
  if (!m_isOpen) return;
  FadeOut();
  if (m_currentTune.voice && Mix_PlayingMusic()) {
    m_currentTune.position = Mix_GetMusicPosition(m_loadedTunes[m_currentTune.sound]);
  } else {
    m_currentTune = {};
  }
  Mix_HaltChannel(-1);
  Mix_HaltMusic();
  for (const auto& [sound, chunk] : m_loadedSounds) Mix_FreeChunk(chunk);
  for (const auto& [sound, tune] : m_loadedTunes) Mix_FreeMusic(tune);
  m_loadedSounds.clear();
  m_loadedTunes.clear();
  m_channelVoices = {};
  m_isOpen = false;
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool Speaker::Reopen(int bufferSamples) {
  if (bufferSamples <= 0 || !m_isOpen) return false;
  const int before = m_bufferSamples;
  CloseDevice();
  if (OpenDevice(bufferSamples)) return true;
  OpenDevice(before);
  return false;
}

void Speaker::OnDeviceLost() {
  CloseDevice();
  if (!m_currentTune.loops) m_currentTune = {};  // a tune that plays only once would resume much too late
}

void Speaker::EnsureDevice() {
  if (!m_isOpen) OpenDevice(m_bufferSamples);
}

bool Speaker::Load(const std::string& sound) {
  if (!m_isOpen || m_loadedSounds.contains(sound) || m_loadedTunes.contains(sound)) return true;
  const std::filesystem::path file = GetAssetFolders().built / "sounds" / (sound + ".ogg");
  if (SoundLength(sound) > kStreamingThresholdSeconds) {
    if (Mix_Music* tune = Mix_LoadMUS(file.c_str())) return m_loadedTunes.emplace(sound, tune).second;
  } else {
    if (Mix_Chunk* chunk = Mix_LoadWAV(file.c_str())) return m_loadedSounds.emplace(sound, chunk).second;
  }
  return false;
}

void Speaker::Unload(const std::string& sound) {
  if (m_currentTune.sound == sound) m_currentTune = {};
  if (const auto found = m_loadedSounds.find(sound); found != m_loadedSounds.end()) {
    Mix_FreeChunk(found->second);  // also stops the sound
    m_loadedSounds.erase(found);
  }
  if (const auto found = m_loadedTunes.find(sound); found != m_loadedTunes.end()) {
    Mix_FreeMusic(found->second);
    m_loadedTunes.erase(found);
  }
}

Speaker::Voice Speaker::Play(const std::string& sound, bool loops, float volume) {
  if (!Load(sound)) return 0;
  if (SoundLength(sound) > kStreamingThresholdSeconds && (m_isOpen || loops)) {
    m_currentTune = {++m_lastVoice, sound, loops, volume};
    if (m_isOpen && !PlayTune()) m_currentTune = {};
    return m_currentTune.voice;
  }
  if (!m_isOpen) return 0;
  const int channel = Mix_GroupAvailable(-1);
  if (channel < 0) return 0;  // all channels are in use
  const auto index = static_cast<std::size_t>(channel);
  Mix_Volume(channel, MixerVolume(volume));
  m_channelFades[index].Begin(Fade::kFullVolume, Fade::kFullVolume);
  Mix_RegisterEffect(channel, Fade::Apply, nullptr, &m_channelFades[index]);  // removed when the sound ends
  if (Mix_PlayChannel(channel, m_loadedSounds[sound], loops ? -1 : 0) < 0) return 0;
  return m_channelVoices[index] = ++m_lastVoice;
}

/// Plays the current tune from its saved position. If that isn't the start, the tune fades in, because a
/// sudden start in the middle of a sound causes a click.
bool Speaker::PlayTune() {
  const int fade = m_currentTune.position > 0 ? 200 : 0;  // in milliseconds
  Mix_VolumeMusic(MixerVolume(m_currentTune.volume));
  return Load(m_currentTune.sound) &&
         Mix_FadeInMusicPos(m_loadedTunes[m_currentTune.sound], m_currentTune.loops ? -1 : 0, fade,
                            m_currentTune.position) == 0;
}

int Speaker::ChannelOf(Voice voice) const {
  const auto found = std::ranges::find(m_channelVoices, voice);
  return found == m_channelVoices.end() ? -1 : static_cast<int>(found - m_channelVoices.begin());
}

void Speaker::SetVolume(Voice voice, float volume) {
  if (!voice) return;
  if (voice == m_currentTune.voice) {
    m_currentTune.volume = volume;
    Mix_VolumeMusic(MixerVolume(volume));
  } else if (const int channel = ChannelOf(voice); channel >= 0) {
    Mix_Volume(channel, MixerVolume(volume));
  }
}

void Speaker::Stop(Voice voice) {
  if (!voice) return;
  if (voice == m_currentTune.voice) {
    Mix_HaltMusic();
    m_currentTune = {};
  } else if (const int channel = ChannelOf(voice); channel >= 0) {
    m_channelFades[static_cast<std::size_t>(channel)].target = 0;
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
    m_outputFade.target = Fade::kFullVolume;
  }
}

}  // namespace Engine
