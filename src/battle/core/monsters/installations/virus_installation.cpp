#include "battle/core/battle.h"
#include "battle/core/monsters/timed_installation.h"
#include "battle/core/read_values.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// A cloud at the place where a monster with the Virus debuff died. Damages each monster inside once per
/// interval.
class VirusInstallation : public TimedInstallation {
 public:
  void Act(Monster& monster) override {
    if (IsWorking() && m_hitMonsters.Insert(monster)) damageTargets.push_back(&monster);
  }
  float Reach() const override { return 0.4f; }

 protected:
  /// `data` contains the values for MonoInstallation::Init, the damage, the interval and the end time.
  bool OnInit(const RoomValues& data) override {
    const auto read = ReadValues<int, int, std::string, int, float, std::int64_t, int, int>(data);
    if (!read) return false;
    damage = std::get<5>(*read);
    damageIntervalTimestamp = std::get<6>(*read);
    m_intervalStart = 0;
    m_hitMonsters.Clear();
    damageTargets.clear();
    Begin(0.1f, std::get<7>(*read));
    return damage >= 0 && damageIntervalTimestamp > 0;
  }

  void RunWorkStep() override {
    if (m_intervalStart == 0) m_intervalStart = GetBattle().GSM->GameTimestamp();
    for (Monster* monster : damageTargets)
      if (monster->IsActive()) Strike(*monster, damage, VizaType::Virus, *player);
    damageTargets.clear();
    if (GetBattle().MillisecondsSince(m_intervalStart) < damageIntervalTimestamp) return;
    m_intervalStart = GetBattle().GSM->GameTimestamp();
    m_hitMonsters.Clear();
  }

 private:
  std::int64_t damage = 0;
  int damageIntervalTimestamp = 0, m_intervalStart = 0;
  MonsterIdSet m_hitMonsters;                                  // monsters already hit in this interval
  boost::container::small_vector<Monster*, 16> damageTargets;  // monsters to hit in this step
};
const InstallationFactory::Registration<VirusInstallation> s_virusInstallation{InstallationType::Virus};

}  // namespace
}  // namespace Viza
