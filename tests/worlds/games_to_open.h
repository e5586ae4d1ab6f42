#pragma once
#include <algorithm>

#include "engine/device/assets.h"
#include "engine/json.h"
#include "rules/sealed_contents.h"

namespace Viza {

/// Returns how many games a player must have played to open this feature of the lobby.
inline int GamesToOpen(SealedContentsTypes type) {
  static const auto contents =
      ReadJson<SealedContentsData>(ReadAsset("content/titledata/sealedContents.json").value()).value();
  return std::ranges::find(contents.data, type, &SealedContents::Type)->GamePlayedToUnseal;
}

}  // namespace Viza
