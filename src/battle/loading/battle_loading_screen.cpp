#include "battle/loading/battle_loading_screen.h"

#include "battle/ui/panels/ui_player_info.h"
#include "battle/ui/viza_set.h"
#include "online/rooms/room_client.h"
#include "player/session/current_game.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/dungeons/dungeon_helper.h"

namespace Viza {

REGISTER_COMPONENT(BattleLoadingScreen);

static constexpr Vec2 kDefaultPlayerPos{0, -400}, kLonePlayerPos{0, -80};

void BattleLoadingScreen::Initialize() {
  m_centerTowerBinder = std::make_unique<CloudSpriteBinder>(centerTower.Get());
  m_centerTowerBinder->SetTheme("loadingTower_theme");
}

void BattleLoadingScreen::Setup() {
  const RoomMember* other = Opponent();
  const bool isAlone =
      !other || (currentGameMode == GameMode::Dungeon && !DungeonHelper::IsClan(*currentDungeonId));
  opponent->SetActive(!isAlone);
  const bool isCoop = GameModeHelper::IsCoopLike(currentGameMode);
  centerTower->Object().SetActive(!isAlone && !isCoop);
  coopPicture->SetActive(!isAlone && isCoop);
  player->SetLocalPosition(isAlone ? kLonePlayerPos : kDefaultPlayerPos);
  ShowRandomHint();
  if (other) ShowMember(*other, true);
  const Room* room = RoomClient::Instance().CurrentRoom();
  if (const RoomMember* self = room ? room->LocalMember() : nullptr) ShowMember(*self, false);
}

void BattleLoadingScreen::ShowMember(const RoomMember& member, bool asOpponent) {
  (asOpponent ? opponentDeck : playerDeck)->Setup(member);
  (asOpponent ? opponentInfo : playerInfo)->Bind(member, asOpponent);
}

}  // namespace Viza
