#pragma once
#include "battle/core/monsters/installation.h"
#include "battle/core/type_factory.h"
#include "engine/ref.h"
#include "online/rooms/room_value.h"
#include "rules/battles/field_position.h"

namespace Viza {

class Battle;

/// An object that stays in one place on a path until its work is done. Each class registers itself in its own
/// file with InstallationFactory::Entry.
class MonoInstallation : public Referable, public IInstallation {
 public:
  /// The distance from its centre at which it touches a monster's body. `Act` is only called for monsters
  /// within it.
  virtual float Reach() const { return PlacedRadius(); }
  /// No kind has a longer reach. Objects that are further behind a monster are skipped.
  static constexpr float kWidestReach = 0.5f;

  /// `data` begins with type, id, user, time and distance rate. The values for OnInit follow. Returns false
  /// if any are invalid.
  bool Init(Player& side, int id, const RoomValues& data);
  void Finish() final;

  int InstallationId = 0;
  InstallationType type{};
  float DistanceRate = 0;
  bool alive = false;

 protected:
  /// Reads the values that only this type has, and resets the object, which may have been used before.
  /// Returns false if the values are invalid.
  virtual bool OnInit(const RoomValues& data) = 0;
  /// Half the object's width, so that all of it is placed on the path.
  virtual float PlacedRadius() const { return 0; }
  /// Makes the object start its flight at a point of a die. Returns false if the values are invalid.
  bool StartFrom(FieldPosition slot, Vec2 offset);
  /// Moves the object closer to its place. Returns true once it is there. Objects created more than a second
  /// ago are moved there at once, for clients that have joined late.
  bool MoveToTarget(float frameTime);
  bool NeedStartingAnimation() const;
  /// Makes the manager call `Work` again.
  void WorkAgain();
  Battle& GetBattle() const;
  Player* player{};

 private:
  Vec2 dstPos;
  Vec2 m_way;  // remaining way from the centre of the die, which determines when the flight ends
  int creationServerTimestamp = 0;
};
using InstallationFactory = TypeFactory<MonoInstallation, InstallationType>;

}  // namespace Viza
