#pragma once
#include <string>

#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

class ClanBadge;
class Player;
class RoomMember;
class TierIcon;

/// Who plays: name, flag, clan, trophies and their tier. In a dungeon the partner is a stranger who only
/// lends a hand, and in the tutorial there is only a king: there it is the name alone.
class UIPlayerInfo : public Component {
 public:
  /// During a battle: also shows when the player is away.
  void Bind(const Player& battlePlayer);
  /// Before it, from what the member has told the room.
  void Bind(const RoomMember& member, bool asOpponent);
  void OnFrame() override;

 private:
  void SetupByGameMode(bool isTutorial);
  void SetNickname(std::string_view name, bool hasPass, const std::string& countryCode);
  void SetClan(const std::string& name, int emblemIndex, const std::string& emblemColor);
  void SetTrophy(int trophies);

  Ref<Label> nickName, clanName, trophyCount;
  Ref<Label> loneName;                      // with the room of all the rest, where the bar has one
  Ref<SceneObject> nickNameGradientObject;  // shown for those who hold the season pass
  Ref<SceneObject> trophyGroup, disconnected;
  Ref<ClanBadge> clanBadge;
  Ref<TierIcon> tier;
  Ref<Image> flag, mugshot;
  Ref<const Player> player;
  COMPONENT(UIPlayerInfo, Component, nickName, clanName, trophyCount, loneName, nickNameGradientObject,
            trophyGroup, disconnected, clanBadge, tier, flag, mugshot)
};

}  // namespace Viza
