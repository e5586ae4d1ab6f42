#pragma once
#include <string>

#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

class ClanBadge;
class Player;
class RoomMember;
class TierIcon;

/// Shows a player's name, flag, clan, trophies and tier. Hides the flag, clan, trophies and tier of the
/// opponent in the tutorial, and of the partner in a dungeon that isn't played with the clan.
class UIPlayerInfo : public Component {
 public:
  /// For use during a battle. In co-op and dungeons, the panel also shows whether the player is disconnected.
  void Bind(const Player& battlePlayer);
  /// For use before a battle, with the member's properties in the room. Doesn't set the trophies and the
  /// tier.
  void Bind(const RoomMember& member, bool asOpponent);
  void OnFrame() override;

 private:
  /// Shows or hides the details that depend on the mode.
  void SetupByGameMode(bool isTutorial);
  void SetNickname(std::string_view name, bool hasPass, const std::string& countryCode);
  void SetClan(const std::string& name, int emblemIndex, const std::string& emblemColor);
  void SetTrophy(int trophies);

  Ref<Label> nickName, clanName, trophyCount;
  // A wider label that replaces `nickName` if the other details are hidden; may be null.
  Ref<Label> nameWithoutProfile;
  Ref<SceneObject> nickNameGradientObject;     // a crown for owners of the season pass
  Ref<SceneObject> trophyGroup, disconnected;  // `disconnected` is visible while the player is disconnected
  Ref<ClanBadge> clanBadge;
  Ref<TierIcon> tier;
  Ref<Image> flag, mugshot;
  Ref<const Player> player;
  COMPONENT(UIPlayerInfo, Component, nickName, clanName, trophyCount, nameWithoutProfile,
            nickNameGradientObject, trophyGroup, disconnected, clanBadge, tier, flag, mugshot)
};

}  // namespace Viza
