#pragma once
#include "engine/log.h"

namespace Viza {

/// Returns a sink that passes messages on to `sink`, but limits them so that clients can't fill the disk:
/// long lines are cut, repeated lines are counted, and there is a maximum for each minute. An empty `sink` is
/// the console, where each line gets a time.
LogSink CountingLog(LogSink sink);

}  // namespace Viza
