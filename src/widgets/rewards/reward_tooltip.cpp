#include "widgets/rewards/reward_tooltip.h"

#include "engine/format.h"
#include "rules/rewards/shop.h"
#include "texts/reward_type_extensions.h"
#include "texts/texts.h"
#include "widgets/rewards/reward_looks.h"

namespace Viza {

namespace {

/// One line for each thing.
class Contents {
 public:
  void Add(std::string_view name, std::array<int, 2> amounts, float chance = 100) {
    if (amounts[1] < 1 || chance <= 0) return;
    if (!m_lines.empty()) m_lines += '\n';
    m_lines += amounts[0] == amounts[1] ? Format("{0} ×{1:N0}", name, amounts[0])
                                        : Format("{0} ×{1:N0} ~ {2:N0}", name, amounts[0], amounts[1]);
    if (chance < 100) m_lines += Format(" ({0}%)", chance);
  }
  void AddTowers(const std::vector<ChestViza>& towers, const std::vector<ChestKingTower>& kingTowers) {
    for (const ChestViza& tower : towers)
      Add(Texts::GetRarityTower(tower.rarity), {tower.amount, tower.amount}, tower.chance);
    for (const ChestKingTower& king : kingTowers)
      Add(Texts::kingTowerText(), {king.amount, king.amount}, king.chance);
  }
  const std::string& Lines() const { return m_lines; }

 private:
  std::string m_lines;
};

std::string DescriptionOf(const ChestReward& chest) {
  Contents contents;
  contents.Add(RewardTypeExtensions::ToName(RewardType::Coin), {chest.coin, chest.coin});
  contents.AddTowers(chest.towers, chest.kingTowers);
  return contents.Lines();
}

std::string DescriptionOf(const Chest& chest) {
  Contents contents;
  contents.Add(RewardTypeExtensions::ToName(RewardType::Coin), chest.CoinRange());
  contents.Add(RewardTypeExtensions::ToName(RewardType::Diamond), chest.DiamondRange());
  contents.AddTowers(chest.towers, chest.kingTowers);
  return contents.Lines();
}

std::string DescriptionOf(const RewardItem& reward) {
  if (const auto* chest = dynamic_cast<const ChestReward*>(&reward)) return DescriptionOf(*chest);
  if (const auto* tower = dynamic_cast<const VizaReward*>(&reward))
    return std::string(Texts::GetVizaInfo(tower->vizaType).desc);
  if (const auto* king = dynamic_cast<const KingTowerReward*>(&reward))
    return std::string(Texts::GetKingTextInfo(king->kingTowerType).desc);
  return std::string(RewardTypeExtensions::ToDesc(reward.type));
}

std::string DescriptionOf(const TrophyReward& reward) {
  switch (reward.type) {
    case RewardType::Chest:
      return DescriptionOf(reward.chest);
    case RewardType::Viza:
      return std::string(Texts::GetVizaInfo(reward.vizaType).desc);
    case RewardType::KingTower:
      return std::string(Texts::GetKingTextInfo(reward.kingTowerType).desc);
    default:
      return std::string(RewardTypeExtensions::ToDesc(reward.type));
  }
}

}  // namespace

RewardTooltip::RewardTooltip(const RewardItem& reward)
    : m_name(RewardLooks::Name(reward)), m_description(DescriptionOf(reward)), m_amount(reward.amount) {}

RewardTooltip::RewardTooltip(const TrophyReward& reward)
    : m_name(RewardLooks::Name(reward)), m_description(DescriptionOf(reward)), m_amount(reward.amount) {}

}  // namespace Viza
