#include "battle/ui/guide/game_guide.h"

#include "battle/ui/guide/game_guide_number.h"
#include "engine/clock.h"
#include "player/player_data.h"
#include "texts/battle.h"
#include "texts/text_producer.h"

namespace Viza {

REGISTER_COMPONENT(GameGuide);

static void Follow(Player& side, GameGuideNumber& kills) {
  const auto update = [&] {
    if (side.MonsterKillCount != kills.Number()) kills.UpdateNumber(side.MonsterKillCount);
  };
  update();  // who comes back to a battle has killed some
  side.PlayerPropertiesUpdated.Add(&kills, [update](const RoomTable&) { update(); });
}

void GameGuide::Init() {
  Battle& battle = *GetBattle();
  if (battle.gameType == GameType::Tutorial) return;
  const bool knowsHints = battle.Player.PowerUpCount > 0;  // who comes back has done all that they tell
  if (PlayerData::instance().IsFirstInGamePlay() && !knowsHints) Start(ShowFirstBattleHints(), m_hints);
  Follow(battle.Player, *playerNumber);
  Follow(battle.Opponent, *oppNumber);
}

void GameGuide::OnFrame() {
  const Battle* battle = GetBattle();
  if (!battle || battle->gameType == GameType::Tutorial) return;
  animator->SetBool("ShowKill", battle->GSM->Is(GameState::Wave) && !m_hints.IsRunning());
  if (battle->GSM->IsEndSquenceState()) HideNotice();  // too late to learn it in this battle
  if (!m_hints.IsRunning()) ExplainEmptyRoad(*battle);
}

/// The own boss may be gone long before the other's: it has fallen, or it has reached the king.
void GameGuide::ExplainEmptyRoad(const Battle& battle) {
  constexpr float kPatience = 1.5f;  // bosses don't arrive on both roads at once
  const bool isWaiting =
      battle.GSM->Is(GameState::Boss) && battle.GSM->gameStateInfo.currentStateProgress == 2 &&
      battle.Player.MonsterManager.Monsters().empty() && !battle.Opponent.MonsterManager.Monsters().empty();
  waitingTime = isWaiting ? waitingTime + World::Current().GetClock().FrameTime() : 0;
  if (std::exchange(isRoadExplained, waitingTime > kPatience) == (waitingTime > kPatience)) return;
  isRoadExplained ? ShowNotice(Texts::opponentStillFightsBoss(), true) : HideNotice();
}

Routine GameGuide::ShowFirstBattleHints() {
  const bool canSummon = GetBattle()->Player.NormalTowerSummonedCount > 0;  // he comes back
  co_await Seconds{5};
  for (const Texts::Producer hint :
       {&Texts::gameGuide_FristBattle_1, &Texts::gameGuide_FristBattle_2, &Texts::gameGuide_FristBattle_3}) {
    if (canSummon && hint == &Texts::gameGuide_FristBattle_1) continue;
    ShowNotice(hint());
    co_await Seconds{5};
    // The next hints speak of the summoned die.
    co_await Until{[this] { return GetBattle()->Player.NormalTowerSummonedCount > 0; }};
    HideNotice();
    co_await Seconds{hint == &Texts::gameGuide_FristBattle_3 ? 2.0f : 3.0f};
  }
}

/// Both roads by the middle have room for it. Whoever reads of the opponent's boss wants to watch it too, and
/// the own road is empty then.
void GameGuide::ShowNotice(std::string_view text, bool isOnOwnRoad) {
  constexpr float kOpponentsRoad = 114, kOwnRoad = -106;
  notice->GetRect().position.y = isOnOwnRoad ? kOwnRoad : kOpponentsRoad;
  noticeText->text = text;
  animator->SetBool("Notice", true);
}

void GameGuide::Preview() { ShowNotice(Texts::gameGuide_FristBattle_1()); }

}  // namespace Viza
