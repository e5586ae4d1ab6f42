#include "battle/ui/panels/ui_player_info.h"

#include "battle/core/player.h"
#include "core/components/clan_badge.h"
#include "core/components/tier_icon.h"
#include "core/images/picture_names.h"
#include "core/objects/engine_extensions.h"
#include "engine/format.h"
#include "online/rooms/room.h"
#include "player/session/current_game.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/ranks/trophy_rule.h"
#include "texts/clans.h"
#include "texts/enum_texts.h"

namespace Viza {

REGISTER_COMPONENT(UIPlayerInfo);

void UIPlayerInfo::Bind(const Player& battlePlayer) {
  player = &battlePlayer;
  if (!battlePlayer.IsPlayerSelf()) SetupByGameMode(battlePlayer.battle.gameType == GameType::Tutorial);
  const std::string name = battlePlayer.GetNickName();
  SetNickname(name.empty() ? Texts::GetKingTextInfo(battlePlayer.KingType).name : name,
              battlePlayer.IsPassQuorinPurchased(), battlePlayer.GetCountryCode());
  SetClan(battlePlayer.GetClanName(), battlePlayer.GetClanEmblemIndex(), battlePlayer.GetClanEmblemColor());
  SetTrophy(battlePlayer.GetTrophy());
  if (mugshot && battlePlayer.KingType != KingTowerType::None)
    mugshot->sprite = PictureNames::KingMugshot(battlePlayer.KingType);
  OnFrame();
}

void UIPlayerInfo::Bind(const RoomMember& member, bool asOpponent) {
  const RoomProperties& properties = member.Properties();
  const auto text = [&](std::string_view key) { return properties.Get<std::string>(key); };
  const auto number = [&](std::string_view key) { return properties.Get<std::int32_t>(key); };
  if (asOpponent) SetupByGameMode(false);
  SetNickname(text(StringCache::NickName), number(StringCache::IsPassQuorinPropertyKey) > 0,
              text(StringCache::CountryCodeKey));
  SetClan(text(StringCache::ClanNameKey), number(StringCache::ClanEmblemIndexKey),
          text(StringCache::ClanEmblemColorKey));
}

void UIPlayerInfo::OnFrame() {
  if (player) EngineExtensions::SetActiveSafetly(disconnected, player->IsInactiveStateIfNeeded());
}

void UIPlayerInfo::SetupByGameMode(bool isTutorial) {
  const bool isProfileHidden =
      isTutorial || (currentGameMode == GameMode::Dungeon && !DungeonHelper::IsClan(*currentDungeonId));
  EngineExtensions::SetActiveSafetly(clanBadge, !isProfileHidden);
  EngineExtensions::SetActiveSafetly(clanName, !isProfileHidden);
  EngineExtensions::SetActiveSafetly(flag, !isProfileHidden);
  EngineExtensions::SetActiveSafetly(trophyGroup, !isProfileHidden);
  if (!nameWithoutProfile) return;
  EngineExtensions::SetActiveSafetly(nickName, !isProfileHidden);
  EngineExtensions::SetActiveSafetly(nameWithoutProfile, isProfileHidden);
}

void UIPlayerInfo::SetNickname(std::string_view name, bool hasPass, const std::string& countryCode) {
  Log(Format("nickname {0}, season pass {1}, country {2}", name, hasPass, countryCode));
  nickName->text = name;
  if (nameWithoutProfile) nameWithoutProfile->text = name;
  nickNameGradientObject->SetActive(hasPass);
  if (flag) flag->sprite = PictureNames::Flag(countryCode);
}

void UIPlayerInfo::SetClan(const std::string& name, int emblemIndex, const std::string& emblemColor) {
  if (clanName) clanName->text = name.empty() ? Texts::userInfoNoClan() : std::string_view(name);
  if (!clanBadge) return;
  if (name.empty()) {
    clanBadge->SetNoClan();
  } else {
    clanBadge->Bind(emblemIndex, emblemColor);
  }
}

void UIPlayerInfo::SetTrophy(int trophies) {
  trophyCount->text = ToText(trophies, "N0");
  if (tier) tier->SetTier(TrophyRule::GetTier(trophies));
}

}  // namespace Viza
