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

/// An object on a path that acts on passing monsters. It stays in one place, or moves along the path like the
/// frost wave.
class IInstallation {
 public:
  virtual void Act(Monster& monster) = 0;
  /// Called in each step. If a MonoInstallation returns false, the calls stop until it calls ResumeWork().
  /// This way, waiting mines cost no time.
  virtual bool Work(float frameTime) = 0;
  /// Ends its work. The master then removes it on all clients.
  virtual void Finish() = 0;

  float distance = 0;  // along the path
  Vec2 position;
  float scale = 1;

 protected:
  ~IInstallation() = default;
  bool IsInReach(const Monster& monster, float installationRadius) const;
  /// Hits a monster on behalf of a side. Decides at random whether the hit is critical.
  static void Strike(Monster& monster, std::int64_t damage, VizaType by, Player& player);
};

/// Remembers the monsters that an object has met.
class MonsterIdSet {
 public:
  bool Insert(const Monster& monster);  // returns false if the monster was met before
  void Clear() { m_ids.clear(); }

 private:
  boost::container::small_vector<std::int64_t, 32> m_ids;
};

}  // namespace Viza
