#include "battle/core/battle.h"
#include "battle/core/monsters/field_aid.h"
#include "battle/core/towers/normal_tower_base.h"
#include "battle/core/tuning.h"

namespace Viza {
namespace {

/// Replaces dice of the other side one after the other, each with a random die of another kind. Ends after
/// the given number of dice, or after the last die of the board.
class GhostAid : public FieldAid {
 public:
  const char* AidName() const override { return "Change"; }

 protected:
  Look GetLook() const override {
    return {.projectile = "Projectile/Change", .throwSound = "GhostAidStart", .crosshair = nullptr};
  }
  float GetTotalTime() const override {
    const auto& times = Tuning().towers.rebuilder;
    return first ? times.fd : times.nd;
  }
  bool ReadParameters(std::span<const int> values) override {
    if (values.size() != 3 || !FieldAid::ReadParameters(values.first(1))) return false;
    remainingCount = values[1];
    first = values[2] > 0;
    return remainingCount >= 0 && remainingCount <= kMaxHops;
  }
  bool StartsOnTargetBoard() const override { return !first; }

  void Arrived() override {
    UpdateRemoteTarget();
    const NormalTowerBase* viza = FindLocalTarget();
    if (TargetSide().HasAuthority()) ProcessChange(viza);
    ShowArrival("GhostAidArrive");
  }

 private:
  void ProcessChange(const NormalTowerBase* viza) {
    VizaField& field = TargetSide().VizaField;
    int hopsLeft = remainingCount;
    if (viza) {
      field.PlaceRandomViza(dstPos, viza->dotCount, VizaCreationType::Rebuild, viza->vizaType);
      --hopsLeft;
    }
    if (hopsLeft < 1) return;
    for (const VizaField::Slot& slot : field.VizaSlots())
      if (slot.viza && slot.position.GetHashCode() > dstPos.GetHashCode())
        return StartToGhost(dstPos, slot.position, slot.viza->vizaType, *srcPlayer, hopsLeft, false);
  }

  static constexpr int kMaxHops = 99;
  int remainingCount = 0;
  bool first = true;
};
const GamePools::Registration<GhostAid> s_ghostAid("Support/GhostAid");

}  // namespace
}  // namespace Viza
