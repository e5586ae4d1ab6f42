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
  /// `roomId` is the id of a lost room, or empty for a new one.
  ClanRoom(GameMode gameMode, std::string dungeonId, std::string roomId);
  ~ClanRoom() override;

  /// The player's current room, or null.
  static const ClanRoom* Current() { return s_current; }

  enum class States { Opening, Waiting, Failed };
  States State() const;
  /// Opens the room, or reopens a lost one with the same id. Returns false if the player's deck or name
  /// doesn't allow a game.
  bool Open();
  /// Whether the room or the connection to it was lost.
  bool IsLost() const;
  /// Invites the clan. An earlier invitation is withdrawn.
  void Invite();

 private:
  static inline WorldRef<ClanRoom> s_current;

  const GameMode m_gameMode;
  const std::string m_dungeonId;
  std::string m_roomId;
  States m_state = States::Opening;
  double m_connectDeadline;  // end of the wait for a connection, by Clock::CappedRealTime
  std::unique_ptr<ClanInvitation> m_invitation;
};

}  // namespace Viza
