#pragma once
#include <malloc.h>

#include <cstddef>

/// How often this program has asked for memory so far.
extern std::size_t allocations;

/// Without the program itself and its libraries.
inline double MegabytesInUse() {
  const auto info = mallinfo2();
  return static_cast<double>(info.uordblks + info.hblkhd) / 1e6;
}
