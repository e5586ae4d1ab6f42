#pragma once
#include "engine/sound/speaker.h"

namespace Viza {

/// Size of the output buffer in samples. A small buffer has less delay, a large one suits a slow device.
enum class AudioDPSBufferSize { BestLatency = 256, GoodLatency = 512, BestPerformance = 1024 };

namespace AudioSettingUtil {
/// Reopens the audio output with this buffer size. Returns false if the output refuses the size, or if there
/// is no output.
inline bool Reset(AudioDPSBufferSize size) {
  Speaker* speaker = Speaker::Current();
  return speaker && speaker->Reopen(static_cast<int>(size));
}
}  // namespace AudioSettingUtil

}  // namespace Viza
