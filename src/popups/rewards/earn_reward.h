#pragma once
#include <functional>

#include "core/popups/popup_manager.h"
#include "player/changes/player_data_change_argument.h"
#include "rules/rewards/chest_types.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

/// Where a reward comes from, and how it is shown.
struct EarnedFrom {
  Vec2 place;
  FlyingType rubyFlying = FlyingType::Mass;
  int popupOrder = PopupManager::kNextOrder;
  ChestType chest = ChestType::None;  // None: the reward's type tells
};

/// Shows a reward that the server has granted, when the player claims it alone: amounts fly to their
/// counters and emoticons to the page of towers; towers and chests open in a popup, which is returned.
/// `onEaredAfter` runs once that is over, also when the server has granted nothing.
Popup* EarnReward(RewardType type, const AddedResult& added, std::function<void()> onEaredAfter,
                  const EarnedFrom& from);

}  // namespace Viza
