#pragma once
#include <string_view>

#include "core/objects/object_pool.h"
#include "engine/sound/sound_source.h"

namespace Viza {

/// A pooled player of one sound effect.
class SoundFx : public Component, public IOwnActivatorObject {
 public:
  /// False when there is no such clip.
  bool Play(std::string_view clip, float volume);
  void Stop();
  /// Goes back to its pool when its sound has ended; false while there is nothing to give back.
  bool CheckActiveAndReturn();

  void SetActivateOwn(bool isActive) override { active = isActive; }

 private:
  Ref<SoundSource> audioSource;
  bool active = false;  // handed out by its pool
  COMPONENT(SoundFx, Component, audioSource)
};

}  // namespace Viza
