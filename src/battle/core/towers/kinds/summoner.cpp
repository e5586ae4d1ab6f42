#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// When it is merged, it also summons another die, with at most as many pips as its own.
class Summoner : public NormalTowerBase {
  static constexpr float additionalSummonProbability = 0.2f, equivalentSummonProbability = 0.4f;

  TowerStats Stats() const override { return {1.5f, 0, 0, 10, 10, 10}; }
  std::vector<TowerSkill> TowerSkills() const override {
    return {{3, NormalTowerSkillType::AdditionalSummon, {{additionalSummonProbability, Unit::Percent}}},
            {5, NormalTowerSkillType::EquivalentSummon, {{equivalentSummonProbability, Unit::Percent}}}};
  }

  void ActAfterMerge(NormalTowerBase&) override {
    FieldPosition slot;
    Summon(slot);
    if (RollSkill(NormalTowerSkillType::AdditionalSummon, additionalSummonProbability) && Summon(slot))
      player->PlayTowerSkillFx(slot, NormalTowerSkillType::AdditionalSummon);
  }
  bool Summon(FieldPosition& slot) {
    int pips = 1 + RandomNumberGen::Next(std::max(dotCount - 1, 0));
    const bool isEquivalentSummon =
        RollSkill(NormalTowerSkillType::EquivalentSummon, equivalentSummonProbability);
    if (isEquivalentSummon) pips = dotCount;
    if (!player->VizaField.Summon(pips, VizaCreationType::Summoner, &slot)) return false;
    if (isEquivalentSummon && pips > 1)
      player->PlayTowerSkillFx(slot, NormalTowerSkillType::EquivalentSummon);
    return true;
  }
};
const TowerFactory::Registration<Summoner> s_summoner{VizaType::Summoner};

}  // namespace
}  // namespace Viza
