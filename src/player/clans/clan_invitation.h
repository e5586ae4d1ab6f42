#pragma once
#include <memory>
#include <string>

#include "rules/battles/battle_types.h"

namespace Viza {

struct ShareGameMessage;

/// Invites the clan to the player's own room while this object exists. It is destroyed with the lobby when
/// the battle begins.
class ClanInvitation {
 public:
  /// `dungeonId` is only used for dungeons.
  ClanInvitation(GameMode gameMode, const std::string& roomId, const std::string& dungeonId = {});
  ~ClanInvitation();
  ClanInvitation(const ClanInvitation&) = delete;

  /// False if another member found the room empty and cancelled the invitation for the whole clan.
  bool IsOpen() const;

 private:
  std::shared_ptr<ShareGameMessage> m_message;
};

}  // namespace Viza
