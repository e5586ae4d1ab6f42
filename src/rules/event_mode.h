#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/describe.h"

namespace Viza {

/// An event whose hosts (`managerUids`) invite players to private mirror games.
struct PrivateMirrorMode {
  int activatedAt = 0;  // Unix seconds, as is `expiredAt`
  int expiredAt = 0;
  std::string linkUrl;
  float messageInterval = 0;  // seconds for which each message is shown
  std::vector<std::string> messages;
  std::vector<std::string> managerUids;
};
BOOST_DESCRIBE_STRUCT(PrivateMirrorMode, (),
                      (activatedAt, expiredAt, linkUrl, messageInterval, messages, managerUids))

struct EventMode {
  std::optional<PrivateMirrorMode> privateMirror;
};
BOOST_DESCRIBE_STRUCT(EventMode, (), (privateMirror))

}  // namespace Viza
