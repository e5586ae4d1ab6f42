#include "battle/core/battle.h"
#include "battle/core/monsters/installation.h"
#include "battle/core/read_values.h"
#include "engine/clock.h"
#include "rules/constants/online.h"

namespace Viza {
namespace {

/// A king's wave of frost. It moves from the end of the path to the beginning and slows each monster that it
/// meets.
class FreezeInstallation : public NetworkObject, public IInstallation {
 public:
  /// `info.values` contains the user id of the king's owner, two unused values, and the king's class level.
  bool OnNetworkInstantiate(const RoomObjectInfo& info) override {
    const auto read = ReadValues<std::string, int, float, std::uint8_t>(info.values);
    Player* side = read ? GetBattle().FindSide(std::get<0>(*read)) : nullptr;
    if (!side || !GetBattle().MayHaveBeenMaster(info.sender)) return false;
    player = side;
    classLevel = std::get<3>(*read);
    distance = latestDistance = player->MonsterManager.TotalDistance();
    UpdatePosition();
    latestSentServerTimestamp = 0;
    m_isNew = true;
    appliedMonsters.Clear();
    player->InstallationManager.movingInstallations.push_back(this);
    return true;
  }
  void OnReturnToPool() override {
    if (player) std::erase(std::exchange(player, nullptr)->InstallationManager.movingInstallations, this);
  }

  void SyncStream(RoomWriter& out) const override { out.Put(distance); }
  void SyncStream(RoomReader& in, std::int32_t sentAt) override {
    float receivedDistance = 0;
    if (!in.Get(receivedDistance) || !in.AtEnd() || receivedDistance < 0) return;
    latestDistance = receivedDistance;
    latestSentServerTimestamp = sentAt;
    if (m_isNew) distance = receivedDistance;
  }

  void Act(Monster& monster) override {
    constexpr float installationRadius = 0.3f;
    if (!IsInReach(monster, installationRadius) || !appliedMonsters.Insert(monster)) return;
    monster.ApplyDebuff(*player, DebuffTrait::FrostNova,
                        {.classLevel = classLevel, .skillType = VimoSkill::FrostNova}, 5);
    GetBattle().Show({.kind = Cue::Animation, .name = "Hit", .shownOn = &monster});
    GetBattle().Show({.kind = Cue::Animation, .name = "Hit", .shownOn = this});
  }

  bool Work(float frameTime) override {
    constexpr float speed = 6;
    m_isNew = false;
    distance -= frameTime * speed;
    if (!GetBattle().IsMaster() && latestSentServerTimestamp != 0) {
      const auto age =
          static_cast<float>(World::Current().GetClock().RoomMilliseconds() - latestSentServerTimestamp) /
          1000;
      const float now = latestDistance - std::min(Constants::maxDiffTimeBetweenMasterSlave, age) * speed;
      distance += (now - distance) * std::clamp(frameTime / Constants::networkLerpTime, 0.0f, 1.0f);
    }
    UpdatePosition();
    if (distance <= 0) Finish();
    return true;
  }
  void Finish() override {
    if (GetBattle().IsMaster()) GetBattle().Destroy(*this);
  }

 private:
  void UpdatePosition() { position = player->MonsterManager.GetPath().At(std::max(0.0f, distance)); }
  Player* player{};
  int classLevel = 1, latestSentServerTimestamp = 0;
  float latestDistance = 0;
  bool m_isNew = false;
  MonsterIdSet appliedMonsters;
};
const GamePools::Registration<FreezeInstallation> s_freezeInstallation("Installation/Freeze");

}  // namespace
}  // namespace Viza
