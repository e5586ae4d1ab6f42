#include "bots/bot_brain_skills.h"

#include <algorithm>
#include <array>

#include "battle/core/battle.h"
#include "battle/core/towers/king_tower_base.h"

namespace Viza {

/// Whether the foremost monster has covered at least half of the path.
static bool IsInDanger(Player& side) {
  const auto& monsters = side.MonsterManager.OrderedMonstersByDistance();
  return !monsters.empty() && monsters.back()->distance >= side.MonsterManager.TotalDistance() * 0.5f;
}

static constexpr std::array<BotBrainSkillNeuron, 3> kNeurons{{
    {BotSkillStrategyType::OnDanger, IsInDanger},
    {BotSkillStrategyType::OnBoss, [](Player& side) { return side.battle.GSM->Is(GameState::Boss); }},
    {BotSkillStrategyType::OnAlways, [](Player&) { return true; }},
}};

BotBrainSkillNeuronNetwork::BotBrainSkillNeuronNetwork(std::uint16_t flags) {
  for (const BotBrainSkillNeuron& neuron : kNeurons)
    if (flags & static_cast<std::uint16_t>(neuron.type)) m_neurons.push_back(&neuron);
}

void BotBrainSkillNeuronNetwork::Function(Player& side) const {
  KingTowerBase* king = side.VizaField.KingTower();
  const int now = side.battle.GSM->GameTimestamp();
  if (m_neurons.empty() || !king || !king->CanUseFirstSkill(now)) return;
  if (std::ranges::any_of(m_neurons, [&](auto* neuron) { return neuron->CheckCondition(side); }))
    king->TryCastFirstSkill(now);
}

}  // namespace Viza
