#pragma once
#include <SDL_mixer.h>

#include <array>
#include <atomic>
#include <map>
#include <memory>
#include <string>

#include "engine/in_game.h"

namespace Engine {

/// Makes the sounds of a world heard. Only the world with the window has one; in all others, and while the
/// machine has no sound device, the same calls are made and the same time passes in silence.
class Speaker {
 public:
  using Voice = int;  // a sound being played; 0 is none
  static constexpr int kSamples = 512;

  /// None in a silent world.
  static Speaker* Current();
  /// For the current world. False while the machine has no sound device.
  static bool Open(int samples = kSamples);
  static void Close();

  /// Fewer samples are heard sooner, more are easier on a slow machine. Short sounds that are playing end;
  /// a tune goes on. False: the device refused, and all is as before.
  bool Reopen(int samples);
  int Samples() const { return m_samples; }

  /// The device has gone: all is silent until another is found.
  void LoseDevice();
  /// Gives the device back, for a long pause: it would wake the processor a hundred times a second, to play
  /// silence. Short sounds end; a tune goes on where it was as soon as the device is looked for.
  void Rest() { CloseDevice(); }
  /// Takes some milliseconds while there is none, and no time else. A tune that loops is heard from then on.
  void LookForDevice();

  /// Long sounds are read while they play, one at a time: a later one takes the earlier one's place.
  bool Load(const std::string& sound);
  void Drop(const std::string& sound);
  Voice Play(const std::string& sound, bool loops, float volume);
  void SetVolume(Voice voice, float volume);
  void Stop(Voice voice);
  /// Holds everything, and lets it go on from the same moment.
  void SetPaused(bool paused);

  ~Speaker();

 private:
  struct Tune {
    Voice voice = 0;
    std::string sound;
    bool loops = false;
    float volume = 0;
    double position = 0;  // in seconds, where it goes on
  };
  /// Changes a volume gradually, because a wave that is cut off clicks.
  struct Fade {
    static constexpr int kFull = 882;  // samples: 10 ms in stereo
    std::atomic<int> level = kFull, goal = kFull;

    void Begin(int from, int to);
    /// SDL calls it on its own thread, with 16-bit samples.
    static void Apply(int channel, void* samples, int bytes, void* fade);
  };
  bool OpenDevice(int samples);
  void CloseDevice();
  /// Fades out everything that plays, and waits for it: at most 50 ms.
  void FadeOut();
  bool PlayTune();
  int ChannelOf(Voice voice) const;

  bool m_isOpen = false;
  int m_samples = kSamples;
  Voice m_lastVoice = 0;
  std::array<Voice, 32> m_channels{};
  std::array<Fade, 32> m_fades;  // of the channels
  Fade m_fade;                   // of everything together
  Tune m_tune;
  std::map<std::string, Mix_Chunk*> m_chunks;
  std::map<std::string, Mix_Music*> m_tunes;
};

}  // namespace Engine
