#include "battle/core/battle.h"
#include "battle/core/monsters/boss.h"
#include "battle/core/monsters/viza_pick.h"
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {
namespace {

/// Replaces the dice of a side by random ones, one after the other. In games with a partner, also the
/// partner's dice.
class Matrix : public Boss {
 public:
  Matrix() : Boss({.type = BossType::Matrix, .factor = &ConstantsBoss::matrix, .hasFirstInterval = true}) {}

  void OnFixedStep() override {
    Boss::OnFixedStep();
    const auto now = static_cast<float>(GetBattle().GSM->GameTimestamp());
    if (!IsAlive() || now < nextChangeEachVizaTime || (m_forPlayer.empty() && m_forOther.empty())) return;
    nextChangeEachVizaTime = now + Factor().intvChg * 1000;
    ChangeNext(m_forPlayer, *player);
    ChangeNext(m_forOther, *player->other);
  }

 protected:
  using Targets = boost::container::static_vector<FieldPosition, VizaList::static_capacity>;

  void Init() override {
    Boss::Init();
    m_forPlayer.clear();
    m_forOther.clear();
    nextChangeEachVizaTime = 0;
  }

  /// Selects the slots that have a die now. ChangeNext replaces their dice one by one.
  void Act(Player& target) override {
    if (&target == player) PlayAnimation("attack");
    Targets& targets = &target == player ? m_forPlayer : m_forOther;
    targets.clear();
    for (const NormalTowerBase* viza : FindDice(target)) targets.push_back(viza->fieldPosition);
  }

 private:
  void ChangeNext(Targets& targets, Player& side) {
    if (targets.empty()) return;
    const FieldPosition at = targets.front();
    targets.erase(targets.begin());
    if (!GetBattle().IsMaster()) return;
    if (const NormalTowerBase* viza = side.VizaField.GetNormalTowerFromSlot(at))
      side.VizaField.PlaceRandomViza(at, viza->dotCount, VizaCreationType::Matrix);
  }

  Targets m_forPlayer, m_forOther;
  float nextChangeEachVizaTime = 0;
};
const GamePools::Entry<Matrix> s_matrix("Boss/Matrix");

}  // namespace
}  // namespace Viza
