#include "battle/core/battle.h"
#include "battle/core/monsters/boss.h"
#include "battle/core/monsters/find_dice.h"
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {
namespace {

/// Replaces the dice of a side by random ones, one after the other. In games with a partner, also the
/// partner's dice.
class Matrix : public Boss {
 public:
  Matrix()
      : Boss({.type = BossType::Matrix,
              .balanceValues = &ConstantsBoss::matrix,
              .hasOwnFirstInterval = true}) {}

  void OnFixedStep() override {
    Boss::OnFixedStep();
    const auto now = static_cast<float>(GetBattle().GSM->GameTimestamp());
    if (!IsAlive() || now < nextChangeEachVizaTime || (m_playerTargets.empty() && m_otherTargets.empty()))
      return;
    nextChangeEachVizaTime = now + BalanceValues().intvChg * 1000;
    ReplaceNextDie(m_playerTargets, *player);
    ReplaceNextDie(m_otherTargets, *player->other);
  }

 protected:
  using Targets = boost::container::static_vector<FieldPosition, VizaList::static_capacity>;

  void Init() override {
    Boss::Init();
    m_playerTargets.clear();
    m_otherTargets.clear();
    nextChangeEachVizaTime = 0;
  }

  /// Selects the slots that have a die now. ReplaceNextDie replaces their dice one by one.
  void Act(Player& target) override {
    if (&target == player) PlayAnimation("attack");
    Targets& targets = &target == player ? m_playerTargets : m_otherTargets;
    targets.clear();
    for (const NormalTowerBase* viza : FindDice(target)) targets.push_back(viza->fieldPosition);
  }

 private:
  void ReplaceNextDie(Targets& targets, Player& side) {
    if (targets.empty()) return;
    const FieldPosition at = targets.front();
    targets.erase(targets.begin());
    if (!GetBattle().IsMaster()) return;
    if (const NormalTowerBase* viza = side.VizaField.GetNormalTowerFromSlot(at))
      side.VizaField.PlaceRandomViza(at, viza->dotCount, VizaCreationType::Matrix);
  }

  Targets m_playerTargets, m_otherTargets;
  float nextChangeEachVizaTime = 0;
};
const GamePools::Registration<Matrix> s_matrix("Boss/Matrix");

}  // namespace
}  // namespace Viza
