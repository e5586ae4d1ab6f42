#include "battle/core/battle.h"
#include "battle/core/monsters/field_aid.h"
#include "battle/core/towers/normal_tower_base.h"
#include "online/rooms/room.h"
#include "rules/constants/battle.h"
#include "rules/constants/board.h"

namespace Viza {
namespace {

/// Adds a pip to a die on the sender's own board.
class BlenderAid : public FieldAid {
 public:
  const char* AidName() const override { return "Blender"; }
  Board Target() const override { return Board::Player; }

 protected:
  Look GetLook() const override { return {.projectile = "Projectile/BlenderJuice"}; }
  float GetTotalTime() const override { return Constants::blenderAidFlyTime; }
  bool AimsAtOwnBoard() const override { return true; }

  void Arrived() override {
    const RoomMember* member = srcPlayer->photonPlayer.Get();
    if (!member || (member->IsInactive() && !HasRemoteTarget())) return;
    UpdateRemoteTarget();
    if (const NormalTowerBase* viza = FindLocalTarget())
      srcPlayer->VizaField.PlaceNormalTower(dstPos, viza->vizaType,
                                            std::min(viza->dotCount + 1, Constants::maxDotCount),
                                            VizaCreationType::AfterBlender);
    ShowArrival("CureExplosion", "Effect/CureExplosion");
  }
};
const GamePools::Registration<BlenderAid> s_blenderAid("Support/BlenderAid");

}  // namespace
}  // namespace Viza
