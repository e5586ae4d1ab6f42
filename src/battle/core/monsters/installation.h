#pragma once
#include <boost/container/small_vector.hpp>
#include <cstdint>

#include "engine/describe.h"
#include "engine/geometry.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class Monster;
class Player;

DEFINE_ENUM(InstallationType, Landmine, Trap, Block, Virus, Freeze, SpecialLandmine)

/// Whatever acts on the monsters that pass: it lies on the path, or runs along it like the frost wave.
class IInstallation {
 public:
  virtual void Act(Monster& monster) = 0;
  /// Once a step until it returns false: mines that lie in wait cost nothing, and hundreds can.
  virtual bool Work(float frameTime) = 0;
  /// Its work is over: the master lets everybody take it away.
  virtual void Finish() = 0;

  float distance = 0;  // along the path
  Vec2 position;
  Vec2 onPartnersRoad;  // of what moves: there it runs too; elsewhere the same place
  float scale = 1;

 protected:
  ~IInstallation() = default;
  bool IsInReach(const Monster& monster, float installationRadius) const;
  /// A hit by the side that laid it, with a critical roll of its own.
  static void Strike(Monster& monster, std::int64_t damage, VizaType by, Player& player);
};

/// Remembers which monsters a thing has met, whatever becomes of them.
class MetMonsters {
 public:
  bool Meet(const Monster& monster);  // false: it has met this one before
  void Forget() { m_ids.clear(); }

 private:
  boost::container::small_vector<std::int64_t, 32> m_ids;
};

}  // namespace Viza
