#include "battle/core/battle.h"
#include "battle/core/monsters/timed_installation.h"
#include "battle/core/read_values.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Damages each monster that crosses it, once.
class TrapInstallation : public TimedInstallation {
 public:
  void Act(Monster& monster) override {
    if (IsWorking() && m_hitMonsters.Insert(monster)) Strike(monster, damage, VizaType::Trap, *player);
  }

 protected:
  float PathEndMargin() const override { return 0.22f; }

  /// Reads the common values, then the row and column of the die, the offset of its pip, an unused value, the
  /// damage, and the end time.
  bool OnInit(const RoomValues& data) override {
    const auto read = ReadValues<int, int, std::string, int, float, std::uint8_t, std::uint8_t, float, float,
                                 float, std::int64_t, int>(data);
    if (!read) return false;
    damage = std::get<10>(*read);
    m_hitMonsters.Clear();
    Begin(0.33f, std::get<11>(*read));
    return damage >= 0 && StartFlightFrom({std::get<5>(*read), std::get<6>(*read)},
                                          {std::get<7>(*read), std::get<8>(*read)});
  }

 private:
  std::int64_t damage = 0;
  MonsterIdSet m_hitMonsters;
};
const InstallationFactory::Registration<TrapInstallation> s_trapInstallation{InstallationType::Trap};

}  // namespace
}  // namespace Viza
