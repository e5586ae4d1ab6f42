#include "battle/core/player.h"
#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/field/pooled_views.h"
#include "core/sound/play_sound.h"
#include "core/sound/sound_manager.h"

namespace Viza {

/// Plays a hum while a die's beam is visible.
class BeamSound : public ViewOf<NormalTowerBase> {
 public:
  void Show(const NormalTowerBase& viza) override {
    const bool hasBeam = viza.Look().beam != nullptr;
    if (hasBeam == m_isPlaying) return;
    Stop();
    m_isPlaying = hasBeam;
    if (hasBeam) m_sound = PlaySound("TowerLaser", viza.player->IsPlayerSelf() ? 1 : 0.33f);
  }
  void OnDisabled() override { Stop(); }

 private:
  void Stop() {
    SoundManager::StopSound(m_sound.Get());
    m_sound = nullptr;
    m_isPlaying = false;
  }
  bool m_isPlaying = false;
  Ref<SoundFx> m_sound;
  COMPONENT(BeamSound, Component)
};
REGISTER_COMPONENT(BeamSound);

}  // namespace Viza
