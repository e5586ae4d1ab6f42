#pragma once
#include <SDL_mixer.h>

#include <array>
#include <atomic>
#include <map>
#include <memory>
#include <string>

#include "engine/using_engine.h"

namespace Engine {

/// The sound output of a world. Only the world with the window has one. Without a speaker or a sound device,
/// sounds are silent, but end after their usual time.
class Speaker {
 public:
  using Voice = int;  // ID of a sound that is playing; 0: none
  static constexpr int kDefaultBufferSamples = 512;

  /// Returns the current world's speaker, or null if it has none.
  static Speaker* Current();
  /// Creates the speaker of the current world. Returns false if it found no sound device that works.
  static bool Open(int bufferSamples = kDefaultBufferSamples);
  static void Close();

  /// Changes the size of the audio buffer. A smaller one reduces the delay, a larger one helps slow machines.
  /// Stops short sounds; a tune continues. Returns false if the size couldn't be changed.
  bool Reopen(int bufferSamples);
  int BufferSamples() const { return m_bufferSamples; }

  /// Called when the device has gone. Everything is silent until another one is found.
  void OnDeviceLost();
  /// Releases the device during a long pause, because playing silence would wake the processor almost a
  /// hundred times per second. Short sounds end. A tune continues from its position after EnsureDevice().
  void ReleaseDevice() { CloseDevice(); }
  /// Searches for a sound device if there is none, which takes some milliseconds. If it finds one, the
  /// current tune is played on it.
  void EnsureDevice();

  /// Loads a sound. Long sounds are decoded while they play. Only one long sound plays at a time: playing
  /// another one stops it.
  bool Load(const std::string& sound);
  void Unload(const std::string& sound);
  Voice Play(const std::string& sound, bool loops, float volume);
  void SetVolume(Voice voice, float volume);
  void Stop(Voice voice);
  /// Pauses all sounds, or continues them from the same position.
  void SetPaused(bool paused);

  ~Speaker();

 private:
  struct Tune {
    Voice voice = 0;
    std::string sound;
    bool loops = false;
    float volume = 0;
    double position = 0;  // where the music continues, in seconds
  };
  /// Changes a volume gradually, because cutting off a sound abruptly causes an audible click.
  struct Fade {
    static constexpr int kFullVolume = 882;  // full volume; a fade changes by 1 per sample, so it takes 10 ms
    std::atomic<int> level = kFullVolume, target = kFullVolume;

    void Begin(int from, int to);
    /// Called by SDL on its own thread, with 16-bit samples.
    static void Apply(int channel, void* samples, int bytes, void* fade);
  };
  bool OpenDevice(int bufferSamples);
  void CloseDevice();
  /// Fades out all sounds, and waits until they are silent, but not much longer than 50 ms.
  void FadeOut();
  bool PlayTune();
  int ChannelOf(Voice voice) const;

  bool m_isOpen = false;
  int m_bufferSamples = kDefaultBufferSamples;
  Voice m_lastVoice = 0;
  std::array<Voice, 32> m_channelVoices{};
  std::array<Fade, 32> m_channelFades;  // one for each channel
  Fade m_outputFade;                    // for the whole output
  Tune m_currentTune;
  std::map<std::string, Mix_Chunk*> m_loadedSounds;
  std::map<std::string, Mix_Music*> m_loadedTunes;
};

}  // namespace Engine
