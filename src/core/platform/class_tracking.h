#pragma once
#include <string_view>

#include "core/platform/tracking_types.h"

namespace Viza {

/// Sends the analytics events of one class, with its name as a parameter:
///
///     static constexpr ClassTracking Track{"HomeScene"};
///     Track("ShowBanPopup", {{"reason", reason}});
struct ClassTracking {
  std::string_view name;
  void operator()(std::string_view event, EventParameters parameters = {}) const;
};

}  // namespace Viza
