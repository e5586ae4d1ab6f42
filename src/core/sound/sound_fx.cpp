/*
 * Plays a clip on the object's sound source, and gives the object back when that source is silent.
 */
#include "core/sound/sound_fx.h"

namespace Viza {

REGISTER_COMPONENT(SoundFx);

bool SoundFx::Play(std::string_view clip, float volume) {
  return audioSource && audioSource->PlayOnce(clip, volume);
}

void SoundFx::Stop() {
  if (audioSource) audioSource->Stop();
}

bool SoundFx::CheckActiveAndReturn() {
  // A missing source counts as silent.
  if (!active || (audioSource && audioSource->IsPlaying())) return false;
  ReturnOrDestroy(Object());
  return true;
}

}  // namespace Viza
