#pragma once
#include <memory>
#include <string>

#include "engine/ref.h"
#include "engine/world_ref.h"
#include "rules/battles/battle_types.h"

namespace Viza {

class ClanInvitation;

/// A room that waits for a member of the clan. While it exists the lobby stays on the clan's page. Whatever
/// ends it sets the lobby free, gives up the match and takes back the invitation.
class ClanRoom : public Referable {
 public:
  /// `roomId`: of a room that was lost; else it gets one.
  ClanRoom(GameMode gameMode, std::string dungeonId, std::string roomId);
  ~ClanRoom() override;

  /// The player's own, or null.
  static const ClanRoom* Current() { return s_current; }

  enum class States { Opening, Waiting, Failed };
  States State() const;
  /// Opens it, again with the same id when it was lost. False when the player's deck or name allows no game.
  bool Open();
  /// It was open, or about to be, and is gone, though nobody has ended it.
  bool IsLost() const;
  /// Invites the clan. An earlier invitation is withdrawn.
  void Invite();

 private:
  static inline WorldRef<ClanRoom> s_current;

  const GameMode m_gameMode;
  const std::string m_dungeonId;
  std::string m_roomId;
  States m_state = States::Opening;
  double m_patientUntil;  // while there is no way to the rooms; in lived seconds
  std::unique_ptr<ClanInvitation> m_invitation;
};

}  // namespace Viza
