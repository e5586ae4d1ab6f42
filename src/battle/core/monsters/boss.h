#pragma once
#include "battle/core/monsters/monster.h"
#include "battle/core/tuning.h"

namespace Viza {

/// A monster that calls `Act` for the attacked side at regular intervals. In co-op and dungeons, it also
/// calls `Act` for the partner's side. Each client measures the intervals itself.
class Boss : public Monster {
 public:
  void OnFixedStep() override;
  /// Starts the attack animation, if there is one. Returns the milliseconds from its start to the attack.
  int AttackedGetElapsedTime();
  /// Returns the boss's name for the play service, which controls some bots. Healer, Souler and Reinforcer
  /// are reported as Hunter.
  std::string_view BossNameForDataBridge() const;

  const BossType bossType;

 protected:
  struct Definition {
    BossType type{};
    ConstantsBossFactor ConstantsBoss::* balanceValues{};  // the boss's values in the configuration
    bool hasOwnFirstInterval = false;  // whether the time until the first `Act` has its own value
    // Milliseconds from the start of the animation to the attack
    int attackDelayMilliseconds = 0;
  };
  explicit Boss(const Definition& definition);
  void Init() override;
  virtual void Act(Player& /*target*/) {}  // uses the boss's ability; called on all clients
  void ShowDeath() const override;
  const ConstantsBossFactor& BalanceValues() const { return m_balanceValues; }

 private:
  const Definition m_definition;
  ConstantsBossFactor m_balanceValues;
  float m_nextActTime = 0;  // time of the next `Act`, in milliseconds on the battle's clock
};

}  // namespace Viza
