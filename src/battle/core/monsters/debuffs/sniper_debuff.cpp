#include "battle/core/battle.h"
#include "online/rooms/room_client.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Kills the monster at once, regardless of its hit points.
struct SniperDebuff : Debuff {
  void ApplyDebuff(Monster& monster) override {
    if (monster.HP <= 0 || !monster.IsAlive()) return;
    Player& sniper = GetApplyingSide(monster);
    if (sniper.battle.IsMaster()) {
      sniper.AddDamageResultProperties(VizaType::Sniper, monster.HP, true);
      // Sends the debuff now, so that the other client knows why the monster dies.
      RoomClient::Instance().Objects().SendStates();
    }
    monster.Finish(true, &sniper);
  }
};
const DebuffFactory::Registration<SniperDebuff> s_sniperDebuff{DebuffTrait::Sniper};

}  // namespace
}  // namespace Viza
