#include "battle/core/battle.h"
#include "battle/core/monsters/field_aid.h"
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {
namespace {

/// Replaces a die of the other side with a random one. ChangeWithNSEW also replaces the neighbouring dice.
class ChangeAid : public FieldAid {
 public:
  const char* AidName() const override { return "Change"; }

 protected:
  Look GetLook() const override {
    return {.projectile =
                gimmickItemType == ItemTypes::Change ? "Projectile/Change" : "Projectile/ChangeWithNESW",
            .hasAlarm = true};
  }
  float GetTotalTime() const override { return 1.2f; }
  bool ReadParameters(std::span<const int> values) override {
    if (values.size() != 2) return false;
    gimmickItemType = static_cast<ItemTypes>(values[1]);
    return gimmickItemType == ItemTypes::Change || gimmickItemType == ItemTypes::ChangeWithNSEW;
  }

  void Arrived() override {
    UpdateRemoteTarget();
    const NormalTowerBase* viza = FindLocalTarget();
    if (!viza) return;
    VizaField& field = viza->player->VizaField;
    if (gimmickItemType == ItemTypes::Change) {
      field.PlaceRandomViza(dstPos, viza->dotCount, VizaCreationType::Matrix);
    } else {
      field.PlaceRandomVizaWithNSEW(dstPos, viza->dotCount, VizaCreationType::Matrix);
    }
    ShowArrival("BossAttackExplosion", "Effect/ExpVizaShot");
  }

 private:
  ItemTypes gimmickItemType{};
};
const GamePools::Registration<ChangeAid> s_changeAid("Support/ChangeAid");

}  // namespace
}  // namespace Viza
