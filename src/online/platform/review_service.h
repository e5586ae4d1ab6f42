#pragma once
#include "online/platform/platform_calls.h"

namespace Viza {

/// The store's dialog for reviews, which is first requested and then shown. This implementation shows
/// nothing.
class ReviewService {
 public:
  static ReviewService& Instance();  // the current World's instance

  PlatformCall RequestDialog() { return calls.Begin(); }
  PlatformCall ShowDialog() { return calls.Begin(); }

  PlatformCalls calls;
};

}  // namespace Viza
