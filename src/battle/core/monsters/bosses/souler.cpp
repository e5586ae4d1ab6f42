#include "battle/core/battle.h"
#include "battle/core/monsters/boss.h"
#include "rules/constants/battle.h"

namespace Viza {
namespace {

/// Revives when it is killed, with twice the hit points and summon points. Dies for good if that would be
/// more than 5,000 summon points. The player loses no hit points when it reaches the end of the path.
class Souler : public Boss {
 public:
  Souler()
      : Boss({.type = BossType::Souler,
              .balanceValues = &ConstantsBoss::souler,
              .attackDelayMilliseconds = 833}) {}

  void Kill(Player* attByPlayer) override {
    if (attByPlayer) EarnSP(*attByPlayer);
    constexpr int kMaxSP = 5'000;
    if (sp > kMaxSP / 2) return Boss::Kill(attByPlayer);
    sp *= 2;
    fullHP *= 2;
    HP = fullHP;
    PlayAnimation("Heal");
  }

 protected:
  void Init() override {
    Boss::Init();
    atk = 0;
  }
  void WriteExtraState(RoomWriter& out) const override {
    out.Put(sp);
    out.Put(fullHP);
  }
  bool ReadExtraState(RoomReader& in) override {
    int receivedSP = 0;
    std::int64_t receivedHP = 0;
    if (!in.Get(receivedSP) || !in.Get(receivedHP) || receivedSP < 0 || receivedHP < 0) return false;
    fullHP = receivedHP;
    if (std::exchange(sp, receivedSP) != receivedSP) PlayAnimation("Heal");  // it has revived
    return true;
  }
  float GetDefaultSpeed() const override { return Constants::monsterSpeed * 4 / 9; }
  const char* GainedSPTextName() const override { return "Text/GainedSPBySouler"; }
};
const GamePools::Registration<Souler> s_souler("Boss/Souler");

}  // namespace
}  // namespace Viza
