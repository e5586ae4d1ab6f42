#include "battle/core/battle.h"
#include "battle/core/monsters/timed_installation.h"
#include "battle/core/read_values.h"

namespace Viza {
namespace {

/// Stops the monsters that reach its near edge. Monsters whose centre has already passed that edge aren't
/// affected.
class BlockInstallation : public TimedInstallation {
 public:
  void Act(Monster& monster) override {
    const float front = std::max(0.0f, distance - monster.Radius());
    if (!IsWorking() || monster.distance > distance || monster.distance < front) return;
    monster.SetDistance(front);
    monster.SetBlocked(true);
  }

 protected:
  float PathEndMargin() const override { return 0.22f; }

  /// `data` contains the values for MonoInstallation::Init, the row and column of the die, and the end time.
  bool OnInit(const RoomValues& data) override {
    const auto read = ReadValues<int, int, std::string, int, float, std::uint8_t, std::uint8_t, int>(data);
    if (!read) return false;
    Begin(0.33f, std::get<7>(*read));
    return StartFlightFrom({std::get<5>(*read), std::get<6>(*read)}, {});
  }
};
const InstallationFactory::Registration<BlockInstallation> s_blockInstallation{InstallationType::Block};

}  // namespace
}  // namespace Viza
