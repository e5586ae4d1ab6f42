#pragma once
#include <memory>
#include <string>

#include "rules/battles/battle_types.h"

namespace Viza {

struct ShareGameMessage;

/// Invites the clan into the player's own room, as long as this object lives. It goes with the lobby when the
/// battle begins.
class ClanInvitation {
 public:
  /// A clan plays one dungeon at a time; the other modes have no id.
  ClanInvitation(GameMode gameMode, const std::string& roomId, const std::string& dungeonId = {});
  ~ClanInvitation();
  ClanInvitation(const ClanInvitation&) = delete;

  /// False when somebody has found nobody there, and has withdrawn it for all.
  bool IsOpen() const;

 private:
  std::shared_ptr<ShareGameMessage> m_message;
};

}  // namespace Viza
