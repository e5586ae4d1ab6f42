#include "battle/core/wave_report.h"

namespace Viza {

void OnWaveChanged(const Battle&) {}

}  // namespace Viza
