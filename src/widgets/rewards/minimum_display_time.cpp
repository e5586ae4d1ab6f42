#include "widgets/rewards/minimum_display_time.h"

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

static double Now() { return World::Current().GetClock().GameTime(); }

void MinimumDisplayTime::Begin(float seconds) { m_end = Now() + seconds; }
bool MinimumDisplayTime::IsOver() const { return Now() >= m_end; }

}  // namespace Viza
