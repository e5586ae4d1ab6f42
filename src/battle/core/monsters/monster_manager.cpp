#include "battle/core/monsters/monster_manager.h"

#include "battle/core/battle.h"
#include "engine/log.h"
#include "online/rooms/room.h"
#include "rules/constants/battle.h"
#include "rules/waves/monster_spawner.h"

namespace Viza {

MonsterManager::MonsterManager(Player& side)
    : monsterSpawner(std::make_unique<MonsterSpawner>()), player(side), path(side.layout.path) {}
MonsterManager::~MonsterManager() = default;

void MonsterManager::Init() {
  const Battle& battle = player.battle;
  monsterSpawner->Init(battle.gameType, battle.gameMode, battle.dungeonWaves, battle.dungeon.level);
  DPSCalculator.Init(battle.GSM->GameTimestamp());
}

void MonsterManager::OnBecameMaster() {
  for (Monster* monster : monsters) monster->OnBecameMaster();
}

/// Sorts the monsters by `key`, and those with equal values by id. Uses insertion sort, which is fast for
/// lists that are nearly in order.
template <class T>
static void InsertionSort(std::vector<Monster*>& list, T Monster::* key) {
  const auto less = [=](const Monster* a, const Monster* b) {
    return a->*key < b->*key || (a->*key == b->*key && a->Id() < b->Id());
  };
  for (std::size_t i = 1; i < list.size(); ++i) {
    Monster* monster = list[i];
    std::size_t at = i;
    for (; at > 0 && less(monster, list[at - 1]); --at) list[at] = list[at - 1];
    list[at] = monster;
  }
}

void MonsterManager::MakeOrderedMonsters() {
  const bool isCoop = player.battle.IsCoopLike();
  if (std::exchange(m_hasRemovedMonsters, false) || isCoop) {
    const auto isStale = [this](const Monster* one) { return !one->IsActive() || one->player != &player; };
    for (auto* list : {&monsters, &orderedMonstersByDistance, &orderedMonstersByHP})
      std::erase_if(*list, isStale);
  }
  for (std::size_t known = orderedMonstersByDistance.size(); known < monsters.size(); ++known) {
    orderedMonstersByDistance.push_back(monsters[known]);
    orderedMonstersByHP.push_back(monsters[known]);
  }
  if (isCoop) {
    const MonsterManager& partner = player.other->MonsterManager;
    AddPartnerMonsters(orderedMonstersByDistance, partner.orderedMonstersByDistance);
    AddPartnerMonsters(orderedMonstersByHP, partner.orderedMonstersByHP);
  }
  InsertionSort(orderedMonstersByDistance, &Monster::distance);
  if (m_sortsByHP) InsertionSort(orderedMonstersByHP, &Monster::HP);
}

/// Adds the partner's monsters that this side can shoot at: those beyond the first part of their path.
void MonsterManager::AddPartnerMonsters(std::vector<Monster*>& list,
                                        const std::vector<Monster*>& partners) const {
  for (Monster* monster : partners)
    if (monster->IsActive() && monster->player == player.other &&
        monster->distance >= CoopMaxDistanceUntilOwn())
      list.push_back(monster);
}

void MonsterManager::OnFixedStep() {
  if (!player.photonPlayer) return;
  for (std::size_t i = 0; i < monsters.size(); ++i)
    if (monsters[i]->IsActive()) monsters[i]->OnFixedStep();
}
void MonsterManager::OnFrame(float frameTime) {
  // This call records the highest damage per second for the battle's result.
  DPSCalculator.GetDPS(player.battle.GSM->GameTimestamp());
  for (std::size_t i = 0; i < monsters.size(); ++i)
    if (monsters[i]->IsActive()) monsters[i]->OnFrame(frameTime);
  std::erase_if(DelayedHits, [now = player.battle.GSM->tick](const DelayedHit& hit) {
    if (hit.tick > now) return false;
    if (hit.monster->Id() != hit.monsterId)
      // The object has been reused for another monster.
      Log("must not be called!");
    else if (hit.monster->IsActive())
      hit.monster->Damage(hit.damage, hit.monster->FxSpawnWorldPosition(), hit.isCritical,
                          hit.attByNormalTower, hit.attByPlayer);
    return true;
  });
}

void MonsterManager::Spawn(MonsterType type, Owner initPlayer, std::int64_t hp, int coeffSP) {
  if (!HasSpawnAuthority()) return;
  static constexpr std::array<const char*, 3> kPoolPaths{"Enemy/Normal", "Enemy/Speed", "Enemy/Big"};
  const auto kind = static_cast<std::size_t>(type);
  const int factor = type == MonsterType::Big ? 5 : kind < kPoolPaths.size() ? 1 : 0;
  const Player& from = initPlayer == player.owner ? player : *player.other;
  Monster::InstantiatePhotonObject(player, kPoolPaths[kind < kPoolPaths.size() ? kind : 0], from.UserId(), hp,
                                   coeffSP * Constants::baseSPGain * factor);
}
void MonsterManager::SpawnBoss(BossType type, std::int64_t hp, int coeffSP) {
  if (!HasSpawnAuthority()) return;
  const std::string path = "Boss/" + std::string(NameOf(type));
  Monster::InstantiatePhotonObject(player, path, "", hp, coeffSP * Constants::baseSPGain * 10);
}

}  // namespace Viza
