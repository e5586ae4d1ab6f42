#pragma once
#include <malloc.h>

#include <cstddef>

/// The number of calls to operator new so far.
extern std::size_t allocationCount;

inline double MegabytesInUse() {
  const auto info = mallinfo2();
  return static_cast<double>(info.uordblks + info.hblkhd) / 1e6;
}
