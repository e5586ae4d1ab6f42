#pragma once
#include <memory>
#include <string>

#include "rules/battles/battle_types.h"

namespace Viza {

struct ShareGameMessage;

/// Invites the clan to the player's own room while this object exists. The destructor closes the invitation
/// if the battle is beginning, and cancels it otherwise.
class ClanInvitation {
 public:
  /// `dungeonId` is only used for dungeons.
  ClanInvitation(GameMode gameMode, const std::string& roomId, const std::string& dungeonId = {});
  ~ClanInvitation();
  ClanInvitation(const ClanInvitation&) = delete;

 private:
  std::shared_ptr<ShareGameMessage> m_message;
};

}  // namespace Viza
