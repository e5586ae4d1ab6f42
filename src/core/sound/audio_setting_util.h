#pragma once
#include "engine/sound/speaker.h"

namespace Viza {

/// Samples that the sound output buffers: with fewer, sounds are heard sooner; more suit a slow device.
enum class AudioDPSBufferSize { BestLatency = 256, GoodLatency = 512, BestPerformance = 1024 };

namespace AudioSettingUtil {
/// False when the output refused, or when there is none.
inline bool Reset(AudioDPSBufferSize size) {
  Speaker* speaker = Speaker::Current();
  return speaker && speaker->Reopen(static_cast<int>(size));
}
}  // namespace AudioSettingUtil

}  // namespace Viza
