#pragma once
#include "engine/log.h"

namespace Viza {

/// Returns a sink that passes messages on to `sink`, but limits them so that clients can't fill the disk:
/// long lines are cut, repeated lines are counted, and the amount of text per minute is limited. If `sink` is
/// empty, writes to the console.
LogSink CreateSummarizingLog(LogSink sink);

/// Returns a sink that writes lines to the console, with the local time before each. Leaves out the levels
/// below `lowest`.
LogSink CreateConsoleLog(LogLevel lowest);

}  // namespace Viza
