#pragma once
#include <memory>
#include <string>

#include "engine/ref.h"
#include "engine/world_ref.h"
#include "rules/battles/battle_types.h"

namespace Viza {

class ClanInvitation;

/// A room that waits for a member of the clan. While it exists, the lobby stays on the clan's page. The
/// destructor unlocks the lobby. Unless a battle is beginning, it also cancels the match and the invitation.
class ClanRoom : public Referable {
 public:
  ClanRoom();
  ~ClanRoom() override;

  /// The player's current room, or null.
  static const ClanRoom* Current() { return s_current; }

  enum class States { Opening, Waiting, Failed };
  States State() const;
  /// Opens a room, and then invites the clan. `lostRoomId` is the id of a lost room to reopen, or empty for a
  /// new one. Returns false if the player's deck or name doesn't allow a game.
  bool Open(GameMode gameMode, const std::string& dungeonId, const std::string& lostRoomId);

 private:
  static inline WorldRef<ClanRoom> s_current;

  States m_state = States::Opening;
  std::unique_ptr<ClanInvitation> m_invitation;
};

}  // namespace Viza
