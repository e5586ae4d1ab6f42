#include "battle/core/viza_buff.h"

#include "rules/constants/battle.h"

namespace Viza {

int VizaBuff::GetEndTime(VizaBuffType type, int startTime) {
  constexpr int kSilenceMilliseconds = static_cast<int>(Constants::silenceDurationTime * 1000);
  return type == VizaBuffType::Silenced ? startTime + kSilenceMilliseconds : kNoTime;
}

}  // namespace Viza
