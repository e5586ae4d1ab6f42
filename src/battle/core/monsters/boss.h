#pragma once
#include "battle/core/monsters/monster.h"
#include "battle/core/tuning.h"

namespace Viza {

/// A monster with an ability that it uses at intervals, on the field of the side whose path it walks; where
/// two defend one path, on both fields. Every client counts the time, only the master acts.
class Boss : public Monster {
 public:
  void OnFixedStep() override;
  /// Starts its attack; milliseconds until what it throws is on its way.
  int AttackedGetElapsedTime();
  /// What the players' brains know it as.
  std::string_view BossNameForDataBridge() const;

  const BossType bossType;

 protected:
  struct Kind {
    BossType type{};
    ConstantsBossFactor ConstantsBoss::*factor{};  // its numbers
    bool hasFirstInterval = false;                 // else the first use comes after a usual interval
    int attackTime = 0;                            // of its animation, in milliseconds
  };
  explicit Boss(const Kind& kind);
  void Init() override;
  virtual void Act(Player& /*target*/) {}  // on all clients
  void ShowDeath() const override;
  const ConstantsBossFactor& Factor() const { return m_factor; }

 private:
  const Kind m_kind;
  ConstantsBossFactor m_factor;
  float m_nextTime = 0;  // on the battle's clock
};

}  // namespace Viza
