#include "widgets/rewards/minimum_display_time.h"

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

static double GameTime() { return World::Current().GetClock().GameTime(); }

void MinimumDisplayTime::Begin(float seconds) { m_end = GameTime() + seconds; }
bool MinimumDisplayTime::IsOver() const { return GameTime() >= m_end; }

}  // namespace Viza
