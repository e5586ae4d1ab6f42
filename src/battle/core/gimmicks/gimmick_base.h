#pragma once
#include <memory>

#include "battle/core/gimmicks/arguments.h"
#include "engine/geometry.h"
#include "engine/ref.h"

namespace Viza {

class Player;

/// An obstacle on a slot. Merges on neighbouring slots can break it. It may contain an item, which takes
/// effect for the board's player when the obstacle breaks.
class GimmickBase : public Referable {
 public:
  static constexpr int SoulperHP = 150;  // SP that ItemTypes::Soul1 gives
  // Rocks with more hit points than this are drawn with small stones in front of them
  static constexpr int MaxHP = 3;
  static constexpr int GetItemSP(ItemTypes soul) { return SoulperHP * (static_cast<int>(soul) - 1); }

  /// Returns null for Types::None.
  static std::unique_ptr<GimmickBase> Make(Gimmick::Types type);
  void Init(const Gimmick::Arguments& arguments, Player& owner, Vec2 slotCentre);

  /// Hits the obstacle from a neighbouring slot. After a merge, `mergeLevel` is the number of pips of each
  /// merged die.
  virtual void Attacked(int mergeLevel) = 0;
  /// Shows the breaking effect. The field calls this after removing the obstacle from its slot, even if an
  /// obstacle with fewer hit points replaces it.
  void Remove();
  Gimmick::Arguments GetArguments() const;
  /// Applies the item's effect. Called only on the client that has broken the obstacle.
  void ConsumeItem();

  int HP = 1;
  Viza::FieldPosition FieldPosition;
  Gimmick::Types Type{};
  Viza::ItemTypes ItemType{};
  Vec2 centre;
  Player* player{};
  // -1 while the obstacle is on the board; the object remains readable for a second after its removal
  int removedInTick = -1;

 protected:
  virtual const char* BreakSoundName() const = 0;
  virtual const char* BreakEffectName() const = 0;
};

}  // namespace Viza
