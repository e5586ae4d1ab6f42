#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "engine/component_type.h"

namespace Viza {

struct MailReward;
class RewardElementChest;
class RewardElementTower;
class RewardElementUnit;
class RewardQuorinTicket;

/// Rewards side by side, as many of each kind as there is room for. A tap on one tells more.
class DungeonRewards : public Component {
 public:
  /// With a dungeon, also the tickets that all its waves bring.
  void Show(std::span<const MailReward> rewards, std::string_view dungeonId = {});

 private:
  std::vector<Ref<RewardElementUnit>> units;
  std::vector<Ref<RewardElementTower>> towers;
  std::vector<Ref<RewardElementChest>> chests;
  Ref<RewardQuorinTicket> quorinTicket;  // may be absent
  COMPONENT(DungeonRewards, Component, units, towers, chests, quorinTicket)
};

}  // namespace Viza
