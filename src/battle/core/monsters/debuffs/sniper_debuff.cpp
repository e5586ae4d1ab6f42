#include "battle/core/battle.h"
#include "online/rooms/room_client.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Death in the next step, whatever is left of the monster.
struct SniperDebuff : Debuff {
  void ApplyDebuff(Monster& monster) override {
    if (monster.HP <= 0 || !monster.IsAlive()) return;
    Player& sniper = Applier(monster);
    if (sniper.battle.IsMaster()) {
      sniper.AddDamageResultProperties(VizaType::Sniper, monster.HP, true);
      RoomClient::Instance().Objects().Stream();  // or the others would not know what it died of
    }
    monster.Finish(true, &sniper);
  }
};
const DebuffFactory::Entry<SniperDebuff> s_sniperDebuff{DebuffTrait::Sniper};

}  // namespace
}  // namespace Viza
