#include "battle/core/battle.h"
#include "battle/core/monsters/boss.h"
#include "online/rooms/room_value.h"

namespace Viza {
namespace {

/// Grows a tail of up to nine smaller snakes. Each snake creates the next one, which gets a third of its
/// creator's initial hit points.
class Snake : public Boss {
 public:
  Snake() : Boss({.type = BossType::Snake, .balanceValues = &ConstantsBoss::snake}) {}

  void OnFrame(float frameTime) override {
    Boss::OnFrame(frameTime);
    if (m_nextTailTick == 0 || GetBattle().GSM->tick < m_nextTailTick) return;
    m_nextTailTick = 0;
    if (IsAlive()) GrowTail();
  }

 protected:
  /// For a snake in the tail, `values` also contains its number and its starting distance.
  bool InitPhoton(const RoomValues& values, std::size_t commonValueCount) override {
    ownedTailNumber = tailNumber = 0;
    spawnDistance = 0;
    if (values.size() < commonValueCount + 2) return true;
    const int* number = values[commonValueCount].As<int>();
    const float* from = values[commonValueCount + 1].As<float>();
    if (!number || !from || *number < 1 || *number >= maxTailCount || !(*from >= 0)) return false;
    ownedTailNumber = tailNumber = *number;
    spawnDistance = *from;
    return true;
  }

  void Init() override {
    Boss::Init();
    SetDistance(spawnDistance);
    imageScale = static_cast<float>(std::max(maxTailCount - tailNumber, 1)) / maxTailCount;
    tailStartHP = HP / 3;
    ++tailNumber;
    alreadyGen = false;
    m_nextTailTick = 0;
  }

  /// Sends whether the next snake of the tail has been created. If it hasn't, a new master creates it.
  void WriteExtraState(RoomWriter& out) const override { out.Put(alreadyGen && m_nextTailTick == 0); }
  bool ReadExtraState(RoomReader& in) override { return in.Get(alreadyGen); }

  void Act(Player& target) override {
    // In co-op and dungeons, Act is called for both sides
    if (&target != player || !GetBattle().IsMaster()) return;
    if (tailStartHP < minTailHP || tailNumber >= maxTailCount || alreadyGen) return PrepareNextTail();
    alreadyGen = true;
    for (Monster* monster : player->MonsterManager.OrderedMonstersByDistance())
      if (auto* head = dynamic_cast<Snake*>(monster); head && head->ownedTailNumber == 0) {
        head->PlayAnimation("attack");
        break;
      }
    m_nextTailTick = GetBattle().GSM->tick + GetBattle().SecondsToTicks(0.25f);
  }

 private:
  static constexpr int maxTailCount = 10;
  static constexpr std::int64_t minTailHP = 200;

  void GrowTail() {
    const float behind = static_cast<float>(maxTailCount - tailNumber) * 0.0725f;
    GetBattle().Instantiate("Boss/SnakeTail",
                            {player->UserId(), std::string(), GetBattle().GenerateUniqueId(), tailStartHP,
                             tailNumber == 1 ? sp / 10 : sp, tailNumber, std::max(0.0f, distance - behind)});
    PrepareNextTail();
  }
  void PrepareNextTail() {
    tailStartHP /= 3;
    ++tailNumber;
  }

  std::int64_t tailStartHP = 0;             // hit points of the next snake in the tail
  int tailNumber = 0, ownedTailNumber = 0;  // number of the next snake; number of this snake, 0 for the head
  float spawnDistance = 0;
  bool alreadyGen = false;
  int m_nextTailTick = 0;  // the step in which the next snake appears; 0 if none is due
};

const GamePools::Registration<Snake> s_head("Boss/Snake"), s_tail("Boss/SnakeTail");

}  // namespace
}  // namespace Viza
