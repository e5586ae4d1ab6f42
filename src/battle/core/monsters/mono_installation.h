#pragma once
#include "battle/core/monsters/installation.h"
#include "battle/core/type_factory.h"
#include "engine/ref.h"
#include "online/rooms/room_value.h"
#include "rules/battles/field_position.h"

namespace Viza {

class Battle;

/// An object with a fixed place on a path, such as a landmine. Concrete classes are registered with
/// InstallationFactory::Registration.
class MonoInstallation : public Referable, public IInstallation {
 public:
  /// The calls of `Act` for a monster begin when its front reaches `distance`. They end when its back is
  /// further past `distance` than the returned length.
  virtual float Reach() const { return PathEndMargin(); }
  /// No `Reach` may be longer, because objects further behind a monster are skipped.
  static constexpr float kMaxReach = 0.5f;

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
  /// The object's position keeps this distance from both ends of the path.
  virtual float PathEndMargin() const { return 0; }
  /// Places the object on a die's slot, from where it flies to the path. Returns false if there is no such
  /// slot or the offset is too large.
  bool StartFlightFrom(FieldPosition from, Vec2 offset);
  /// Moves the object closer to its place. Returns true once it is there. Objects created more than a second
  /// ago are moved there at once, for clients that have joined late.
  bool MoveToTarget(float frameTime);
  bool NeedStartingAnimation() const;
  /// Makes the manager call `Work` in each step again, until it returns false.
  void ResumeWork();
  Battle& GetBattle() const;
  Player* player{};

 private:
  Vec2 dstPos;
  Vec2 m_remainingOffset;  // the way left to `dstPos`, as if the flight had begun at the slot's centre
  int creationServerTimestamp = 0;
};
using InstallationFactory = TypeFactory<MonoInstallation, InstallationType>;

}  // namespace Viza
