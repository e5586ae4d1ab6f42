#pragma once
#include <memory>

#include "battle/core/gimmicks/arguments.h"
#include "engine/geometry.h"
#include "engine/ref.h"

namespace Viza {

class Player;

/// An obstacle on a slot of the field. Merges beside it break it, and then it gives its item away.
class GimmickBase : public Referable {
 public:
  static constexpr int SoulperHP = 150;  // summon points of the smallest soul
  static constexpr int MaxHP = 3;        // of a rock without stones before it
  static constexpr int SoulOf(ItemTypes soul) { return SoulperHP * (static_cast<int>(soul) - 1); }

  /// None for a type without a class.
  static std::unique_ptr<GimmickBase> Make(Gimmick::Types type);
  void Init(const Gimmick::Arguments& arguments, Player& owner, Vec2 slotPlace);

  /// Dice were merged on a slot beside it: their pips.
  virtual void Attacked(int mergeLevel) = 0;
  /// Shows how it breaks. The field has taken it off its slot: for good, or for one with fewer hit points.
  void Remove();
  Gimmick::Arguments GetArguments() const;
  /// Gives the item to the owner; on the client that has broken it.
  void ConsumeItem();

  int HP = 1;
  Viza::FieldPosition FieldPosition;
  Gimmick::Types Type{};
  Viza::ItemTypes ItemType{};
  Vec2 place;
  Player* player{};
  int removedInTick = -1;  // it can be read for a second longer

 protected:
  virtual const char* BreakSound() const = 0;
  virtual const char* BreakEffect() const = 0;
};

}  // namespace Viza
