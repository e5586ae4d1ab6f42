#pragma once
#include <limits>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/objects/lazy_singleton_loader.h"
#include "core/sound/sound_fx.h"

namespace Viza {

/// The names of a sound's clips. In text they are separated by spaces.
struct SoundClips {
  std::vector<std::string> names;
  static SoundClips FromText(std::string_view text);
};

/// An entry of the sound table. Its name is the name of its object.
class SoundElement : public Component {
 public:
  SoundClips clips;  // one is chosen at random; default: the clip with the sound's own name
  float volume = 1;
  int maxSimultaneousCount = 0;  // 0: unlimited
  float minSimTimeInterval = 0;  // shortest time between two starts, in seconds

  int currentCount = 0;                                        // playing now
  double lastTime = -std::numeric_limits<double>::infinity();  // game time of the last start
  COMPONENT(SoundElement, Component, clips, volume, maxSimultaneousCount, minSimTimeInterval)
};

/// Plays sound effects by name, and stores the player's sound settings.
class SoundManager : public LazySingletonLoader<SoundManager> {
 public:
  /// Returns null if the sound isn't played, for example because it is unknown, switched off or already
  /// playing too many times.
  SoundFx* PlaySound(std::string_view name, float volume);
  static void StopSound(SoundFx* sound);

  void SetMusicEnabled(bool enabled);
  void SetMasterSFXEnabled(bool enabled);
  void SetMusicVolume(float volume);
  void SetMasterSFXVolume(float volume);
  float MusicVolume() const { return musicVolume; }
  float MasterSFXVolume() const { return masterSFXVolume; }

  void Initialize() override;
  void OnStarted() override;
  void OnFrame() override;

 private:
  struct Playing {
    Ref<SoundFx> fx;
    Ref<SoundElement> element;
  };
  SoundFx* PlayElement(SoundElement& element, float volume);

  std::vector<Ref<SoundElement>> soundElements;
  Ref<ObjectPool> soundPool;
  std::map<std::string, Ref<SoundElement>, std::less<>> nameToSound;
  std::vector<Playing> fxToElement;
  bool masterSFXEnabled = true;
  float musicVolume = 1, masterSFXVolume = 1;

  COMPONENT(SoundManager, SingletonLoaderBase, soundElements)
};

}  // namespace Viza
