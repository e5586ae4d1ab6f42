#pragma once
#include "battle/core/monsters/installation.h"
#include "battle/core/type_factory.h"
#include "engine/ref.h"
#include "online/rooms/room_value.h"
#include "rules/battles/field_position.h"

namespace Viza {

class Battle;

/// Lies on a path until its work is done. Each class enters itself in its own file as
/// InstallationFactory::Entry.
class MonoInstallation : public Referable, public IInstallation {
 public:
  /// How far from its middle it touches a monster's body. Only then it is asked to act.
  virtual float Reach() const { return PlacedRadius(); }
  /// No kind reaches further: what lies further behind a monster cannot touch it.
  static constexpr float kWidestReach = 0.5f;

  /// The data begin with type, id, user, time and distance rate; the rest is the kind's. False: it made no
  /// sense.
  bool Init(Player& side, int id, const RoomValues& data);
  void Finish() final;

  int InstallationId = 0;
  InstallationType type{};
  float DistanceRate = 0;
  bool alive = false;

 protected:
  /// For one that may have lain before.
  virtual bool OnInit(const RoomValues& data) = 0;
  /// Half the width of what must lie on the path as a whole.
  virtual float PlacedRadius() const { return 0; }
  /// It is seen to begin at a point of a die. False when there is no such slot.
  bool StartFrom(FieldPosition slot, Vec2 offset);
  /// Flies to its place bit by bit; true once it is there. An old one, seen by a latecomer, is there at once.
  bool MoveToTarget(float frameTime);
  bool NeedStartingAnimation() const;
  /// From the next step on, `Work` is called again.
  void WorkAgain();
  Battle& GetBattle() const;
  Player* player{};

 private:
  Vec2 dstPos;
  Vec2 m_way;  // that is left from the die's middle: by it the flight is reckoned
  int creationServerTimestamp = 0;
};
using InstallationFactory = TypeFactory<MonoInstallation, InstallationType>;

}  // namespace Viza
