#pragma once
#include <string_view>

#include "core/objects/object_pool.h"
#include "engine/sound/sound_source.h"

namespace Viza {

/// Plays one sound effect. Its object is pooled.
class SoundFx : public Component, public IOwnActivatorObject {
 public:
  /// Returns false if the sound can't be played, for example because there is no such clip.
  bool Play(std::string_view clip, float volume);
  void Stop();
  /// Returns the object to its pool if its sound has ended. The result is false while the sound still plays,
  /// or if the object isn't in use.
  bool CheckActiveAndReturn();

  void SetActivateOwn(bool isActive) override { active = isActive; }

 private:
  Ref<SoundSource> audioSource;
  bool active = false;  // taken from its pool
  COMPONENT(SoundFx, Component, audioSource)
};

}  // namespace Viza
