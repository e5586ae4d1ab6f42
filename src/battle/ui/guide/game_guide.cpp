#include "battle/ui/guide/game_guide.h"

#include "battle/ui/guide/game_guide_number.h"
#include "engine/clock.h"
#include "player/player_data.h"
#include "texts/battle.h"
#include "texts/text_getter.h"

namespace Viza {

REGISTER_COMPONENT(GameGuide);

static void BindKillCount(Player& side, GameGuideNumber& kills) {
  const auto update = [&] {
    if (side.MonsterKillCount != kills.Number()) kills.UpdateNumber(side.MonsterKillCount);
  };
  update();  // after rejoining a battle there may be kills already
  side.PlayerPropertiesUpdated.Add(&kills, [update](const RoomTable&) { update(); });
}

void GameGuide::Init() {
  Battle& battle = *GetBattle();
  if (battle.gameType == GameType::Tutorial) return;
  // A player who rejoins after a power-up needs no hints.
  const bool hasPoweredUp = battle.Player.PowerUpCount > 0;
  if (PlayerData::instance().IsFirstInGamePlay() && !hasPoweredUp)
    StartRoutine(ShowFirstBattleHints(), m_hintsRoutine);
  BindKillCount(battle.Player, *playerNumber);
  BindKillCount(battle.Opponent, *oppNumber);
}

void GameGuide::OnFrame() {
  const Battle* battle = GetBattle();
  if (!battle || battle->gameType == GameType::Tutorial) return;
  animator->SetBool("ShowKill", battle->GSM->Is(GameState::Wave) && !m_hintsRoutine.IsRunning());
  if (battle->GSM->IsEndSquenceState()) HideNotice();  // the battle is over, so its hints don't help any more
  if (!m_hintsRoutine.IsRunning()) UpdateEmptyRoadNotice(*battle);
}

/// Explains why no monsters come while only the opponent still fights a boss. The player's own boss may have
/// been killed, or have reached the king, much earlier.
void GameGuide::UpdateEmptyRoadNotice(const Battle& battle) {
  // The notice appears when the player has waited for this many seconds.
  constexpr float kNoticeDelaySeconds = 1.5f;
  const bool isWaiting = battle.GSM->Is(GameState::Boss) &&
                         battle.GSM->gameStateInfo.currentStateProgress == PhaseStep::Fighting &&
                         battle.Player.MonsterManager.Monsters().empty() &&
                         !battle.Opponent.MonsterManager.Monsters().empty();
  waitingTime = isWaiting ? waitingTime + World::Current().GetClock().DeltaTime() : 0;
  if (std::exchange(isEmptyRoadNoticeShown, waitingTime > kNoticeDelaySeconds) ==
      (waitingTime > kNoticeDelaySeconds))
    return;
  isEmptyRoadNoticeShown ? ShowNotice(Texts::opponentStillFightsBoss(), true) : HideNotice();
}

Routine GameGuide::ShowFirstBattleHints() {
  // Can already be true if the player has rejoined the battle.
  const bool hasSummoned = GetBattle()->Player.NormalTowerSummonedCount > 0;
  co_await Seconds{5};
  for (const Texts::TextGetter hint :
       {&Texts::gameGuide_FristBattle_1, &Texts::gameGuide_FristBattle_2, &Texts::gameGuide_FristBattle_3}) {
    if (hasSummoned && hint == &Texts::gameGuide_FristBattle_1) continue;
    ShowNotice(hint());
    co_await Seconds{5};
    // The second hint is about a summoned die.
    co_await Until{[this] { return GetBattle()->Player.NormalTowerSummonedCount > 0; }};
    HideNotice();
    co_await Seconds{hint == &Texts::gameGuide_FristBattle_3 ? 2.0f : 3.0f};
  }
}

/// Shows the notice on one of the two paths in the middle of the screen. The notice about the opponent's boss
/// is on the player's own path, which is empty at that time. So the player can watch the boss.
void GameGuide::ShowNotice(std::string_view text, bool isOnOwnRoad) {
  constexpr float kOpponentRoadY = 114, kOwnRoadY = -106;
  notice->GetOrAddRect().position.y = isOnOwnRoad ? kOwnRoadY : kOpponentRoadY;
  noticeText->text = text;
  animator->SetBool("Notice", true);
}

void GameGuide::Preview() { ShowNotice(Texts::gameGuide_FristBattle_1()); }

}  // namespace Viza
