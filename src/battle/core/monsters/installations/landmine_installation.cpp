#include "battle/core/battle.h"
#include "battle/core/monsters/mono_installation.h"
#include "battle/core/read_values.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Explodes once, under the first monster that reaches it.
class LandmineInstallation : public MonoInstallation {
 public:
  void Act(Monster&) override {
    if (!alive || m_state != State::Armed) return;
    m_state = State::Exploding;
    DamageSlpash();
    ResumeWork();
  }

  bool Work(float frameTime) override {
    if (m_state != State::Exploding) {
      m_state = MoveToTarget(frameTime) ? State::Armed : State::Flying;
      return m_state == State::Flying;
    }
    GetBattle().Show({.kind = Cue::Sound, .name = player->IsPlayerSelf() ? "Explode" : "OppExplode"});
    GetBattle().Show({.kind = Cue::Effect,
                      .name = "Effect/ExpLandmine",
                      .at = position,
                      .volumeOrScale = explosionRadius * 4.5f});
    Finish();
    return false;
  }

 protected:
  /// Reads the common values, then the row and column of the die, the offset of its pip (x, y and 0), and the
  /// damage.
  bool OnInit(const RoomValues& data) override {
    const auto read = ReadValues<int, int, std::string, int, float, std::uint8_t, std::uint8_t, float, float,
                                 float, std::int64_t>(data);
    if (!read) return false;
    damage = std::get<10>(*read);
    m_state = State::Flying;
    return damage >= 0 && damage <= kMaxDamage &&
           StartFlightFrom({std::get<5>(*read), std::get<6>(*read)},
                           {std::get<7>(*read), std::get<8>(*read)});
  }
  virtual std::int64_t DamageFor(const Monster&) const { return damage; }
  std::int64_t damage = 0;

 private:
  enum class State { Flying, Armed, Exploding };
  static constexpr float explosionRadius = 0.4f;
  // Larger values are rejected, because another client may send any number.
  static constexpr std::int64_t kMaxDamage = 1'000'000'000'000'000;

  void DamageSlpash() {
    for (Monster* monster : player->MonsterManager.OrderedMonstersByDistance())
      if (monster->IsActive() && IsInReach(*monster, explosionRadius))
        Strike(*monster, DamageFor(*monster), VizaType::Landmine, *player);
  }
  State m_state{};
};

/// A landmine that multiplies its damage to bosses by a factor.
class SpecialLandmineInstallation : public LandmineInstallation {
 protected:
  bool OnInit(const RoomValues& data) override {
    const float* factor = data.size() > 11 ? data[11].As<float>() : nullptr;
    if (!factor || !(*factor >= 0 && *factor <= 1'000)) return false;
    bossDamageFactor = *factor;
    return LandmineInstallation::OnInit(data);
  }
  std::int64_t DamageFor(const Monster& monster) const override {
    if (monster.monsterType != MonsterType::Boss) return damage;
    return static_cast<std::int64_t>(static_cast<float>(damage) * bossDamageFactor);
  }

 private:
  float bossDamageFactor = 1;
};

const InstallationFactory::Registration<LandmineInstallation> s_landmineInstallation{
    InstallationType::Landmine};
const InstallationFactory::Registration<SpecialLandmineInstallation> s_specialLandmineInstallation{
    InstallationType::SpecialLandmine};

}  // namespace
}  // namespace Viza
