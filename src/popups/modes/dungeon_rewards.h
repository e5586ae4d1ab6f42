#pragma once
#include <span>
#include <string_view>

#include "engine/component_type.h"

namespace Viza {

struct MailReward;

/// A row of rewards, scaled down if there are many.
class DungeonRewards : public Component {
 public:
  /// With a `dungeonId`, includes the tickets for all waves of the dungeon.
  void Show(std::span<const MailReward> rewards, std::string_view dungeonId = {});

 private:
  Ref<SceneObject> rewardList;
  COMPONENT(DungeonRewards, Component, rewardList)
};

}  // namespace Viza
