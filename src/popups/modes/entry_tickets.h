#pragma once
#include "engine/component_type.h"
#include "engine/draw/label.h"

namespace Viza {

DEFINE_ENUM(EntryTicketType, Dungeon, Coop)

/// How many more games of a mode the player has, and when there will be more. They are renewed when their
/// time has come.
class EntryTickets : public Component {
 public:
  void OnEnabled() override { Start(Follow()); }

 private:
  Routine Follow();
  void Show();
  int NextRenewal() const;

  EntryTicketType type{};
  Ref<Label> countText, timeText;
  COMPONENT(EntryTickets, Component, type, countText, timeText)
};

}  // namespace Viza
