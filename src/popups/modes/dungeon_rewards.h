#pragma once
#include <span>
#include <string_view>

#include "engine/component_type.h"

namespace Viza {

struct MailReward;

/// Rewards side by side, made smaller when there are many. A tap on one tells more.
class DungeonRewards : public Component {
 public:
  /// With a dungeon, also the tickets that all its waves bring.
  void Show(std::span<const MailReward> rewards, std::string_view dungeonId = {});

 private:
  Ref<SceneObject> things;
  COMPONENT(DungeonRewards, Component, things)
};

}  // namespace Viza
