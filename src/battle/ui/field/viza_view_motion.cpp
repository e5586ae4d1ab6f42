// The movements of dice that stay on their slots: blinking lights, and turning or beating emblems.
#include "battle/core/battle.h"
#include "battle/ui/field/viza_view.h"
#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

/// Keeps the dice of a side beating together, including those that begin later.
class SharedPulse {
 public:
  float Advance(float pulsesPerSecond) {
    const double now = World::Current().GetClock().GameTime();
    const auto passed = static_cast<float>(now - std::exchange(m_advancedAt, now));
    m_phase = std::fmod(m_phase + passed * pulsesPerSecond, 1.0f);
    return m_phase;
  }

 private:
  float m_phase = 0;
  double m_advancedAt = 0;
};

void VizaView::UpdateMotion(const Player& side, const VizaLook& look) {
  lights->SetLightsActive(look.lightPhases);
  lights->SetLightsSpeed(side.battle.GSM->pause ? 0 : look.blinkSpeed);
  if (side.battle.GSM->pause) return;
  static PerWorld<std::array<SharedPulse, 2>> s_pulses;  // one for each side
  movingEmblem->rotation =
      look.turnsPerSecond > 0
          ? std::fmod(
                movingEmblem->rotation - 360 * look.turnsPerSecond * World::Current().GetClock().DeltaTime(),
                360.0f)
          : 0;
  // Like a heartbeat: grows at once, and shrinks slowly.
  const float beat =
      look.pulsesPerSecond > 0 ? (*s_pulses)[side.IsPlayerSelf() ? 0 : 1].Advance(look.pulsesPerSecond) : 1;
  movingEmblem->scale = Vec2{1, 1} * (1 + 0.22f * std::pow(1 - beat, 2.0f));
}

}  // namespace Viza
