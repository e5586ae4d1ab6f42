#include "battle/ui/results/room_result.h"

#include "battle/core/battle.h"
#include "online/rooms/room_client.h"
#include "rules/dungeons/dungeon_rule.h"
#include "rules/waves/monster_spawner.h"

namespace Viza {

static const RoomKey kResult("result");

const RoomTable* RoomResult() {
  const Room* room = RoomClient::Instance().CurrentRoom();
  // Until the own one has come back, the other client's may still have been first.
  const bool isSettled = room && !room->Properties().IsUnderWay(kResult.Name());
  const RoomValue* result = isSettled ? room->Properties().Find(kResult) : nullptr;
  return result ? result->As<RoomTable>() : nullptr;
}

bool HasWon(const Player& side, const RoomTable& result) {
  return result.Get<std::string>("winner") == side.UserId();
}

bool HasClearedDungeon(const Battle& battle, const RoomTable& result) {
  return result.Get<int>("wave") >= battle.Player.MonsterManager.MonsterSpawner->GetFinalWave() &&
         DungeonRule::isCompleted(result.Get<int>("winnerHP"), result.Get<int>("loserHP"),
                                  result.Get<bool>("isSurrender"));
}

}  // namespace Viza
