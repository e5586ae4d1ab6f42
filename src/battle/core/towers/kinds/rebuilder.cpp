#include "battle/core/battle.h"
#include "battle/core/monsters/field_aid.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// When it is merged, it sends a ghost that replaces dice of the other player with dice of other kinds.
class Rebuilder : public NormalTowerBase {
  TowerStats Stats() const override { return {1, -0.02f, -0.01f, tdFactor.bd, tdFactor.cld, tdFactor.pud}; }
  std::vector<TowerSkill> TowerSkills() const override {
    return {{3, NormalTowerSkillType::GhostlyTouch, {}}};  // the ghost replaces one more die
  }

  void ActAfterMerge(NormalTowerBase& target) override {
    std::vector<const NormalTowerBase*> targets;
    for (const VizaField::Slot& slot : player->other->VizaField.VizaSlots())
      if (slot.viza) targets.push_back(slot.viza);
    Shuffle(targets);
    if (targets.empty()) return;
    const bool hasGhostlyTouch = HasSkill(NormalTowerSkillType::GhostlyTouch);
    if (hasGhostlyTouch) player->PlayTowerSkillFx(target.fieldPosition, NormalTowerSkillType::GhostlyTouch);
    FieldAid::StartToGhost(target.fieldPosition, targets[0]->fieldPosition, targets[0]->vizaType, *player,
                           dotCount + hasGhostlyTouch, true);
  }
  static void Shuffle(std::vector<const NormalTowerBase*>& values) {
    for (std::size_t left = values.size(); left >= 2; --left)
      std::swap(values[static_cast<std::size_t>(RandomNumberGen::Next(static_cast<int>(left)))],
                values[left - 1]);
  }

  const ConstantsRebuilderFactor& tdFactor = Tuning().towers.rebuilder;
};
const TowerFactory::Registration<Rebuilder> s_rebuilder{VizaType::Rebuilder};

}  // namespace
}  // namespace Viza
