#pragma once
#include "engine/log.h"

namespace Viza {

/// Leads to another sink what a disk can hold, whatever callers make the services say: long lines are cut,
/// the same line is counted instead of repeated, and a minute has an end. On the console each bears its time.
LogSink CountingLog(LogSink sink);

}  // namespace Viza
