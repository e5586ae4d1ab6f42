#include "battle/ui/results/result_screen.h"

#include <algorithm>
#include <array>

#include "battle/scene/game_scene.h"
#include "battle/ui/results/result_column.h"
#include "battle/ui/results/reward_set.h"
#include "battle/ui/results/room_result.h"
#include "battle/ui/results/ui_battle_rank_result.h"
#include "battle/ui/results/ui_battle_stat_result.h"
#include "battle/ui/wheel/wheel_of_fortune.h"
#include "battle/ui/wheel/winner_boost_button.h"
#include "core/components/tier_gauge.h"
#include "core/components/tier_icon.h"
#include "core/images/picture_names.h"
#include "core/sound/background_music.h"
#include "core/sound/play_sound.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "engine/random_index.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "rules/battles/battle_rule.h"
#include "rules/battles/result_values.h"
#include "rules/constants/in_app_ad.h"
#include "rules/player_types.h"
#include "rules/ranks/trophy_rule.h"
#include "texts/battle.h"
#include "texts/loading_hints.h"

namespace Viza {

REGISTER_COMPONENT(ResultScreen);

static constexpr int kTrophyBuff = static_cast<int>(AdBuffTypes::BattleTrophyBonus),
                     kCoinBuff = static_cast<int>(AdBuffTypes::BattleCoinBonus);

// The trophies of a won duel start to count up after this time.
static constexpr float kCountDelayAfterWinSeconds = 1.25f;
// Vertical position of the progress to the next tier.
static constexpr float kTierPositionBelowRewards = -630, kTierPositionWithoutRewards = -340;

void ResultScreen::OnEnabled() {
  if (GetBattle() && GetBattle()->Result()) Setup(*GetBattle()->Result());
}

static std::string_view TitleOf(BattleOutcome outcome) {
  switch (outcome) {
    case BattleOutcome::Won:
      return Texts::winText();
    case BattleOutcome::Lost:
      return Texts::loseText();
    case BattleOutcome::Draw:
      return Texts::drawText();
    case BattleOutcome::Void:
      return Texts::voidText();
  }
  return {};
}

static std::string_view ReasonOf(BattleOutcome outcome, bool isSurrender) {
  if (outcome == BattleOutcome::Void) return Texts::battleVoidText();
  if (outcome == BattleOutcome::Draw) return Texts::drawReasonText();
  if (!isSurrender) return {};
  return outcome == BattleOutcome::Won ? Texts::winBySurrenderText() : Texts::loseBySurrenderText();
}

void ResultScreen::Setup(const RoomTable& result) {
  const GameResultInformation game = GetResultFor(GetBattle()->Player);
  m_outcome = game.Outcome();
  m_isDetailShown = false;
  winnerBattleTrophyBonus = ResultValues::TrophyBonusFlag.Of(ResultSide::Winner).GetFrom(result);
  winnerBattleCoinBonus = ResultValues::CoinBonusFlag.Of(ResultSide::Winner).GetFrom(result);
  animator->SetTrigger(HasWon() ? "Win" : "Lose");

  resultText->text = TitleOf(m_outcome);
  const Colour top = HasWon() ? Colour{1, 0.83f, 0.67f} : Colour{0.67f, 0.83f, 1};
  resultText->gradient = {top, top, kWhite, kWhite};
  m_isCounted = GetRewardsOf(GetBattle()->Player).isCounted;
  m_opponentTrophyDiff = GetRewardsOf(GetBattle()->Opponent).history.trophyDiff;
  resultDetailText->text = ReasonOf(m_outcome, game.isSurrender);

  const Player &me = GetBattle()->Player, &opponent = GetBattle()->Opponent;
  CacheTowerDamage(me, opponent);
  const bool hasLost = m_outcome == BattleOutcome::Lost;
  const Player &first = hasLost ? opponent : me, &second = hasLost ? me : opponent;
  winner->ShowDuel(first, true, m_isCounted);
  loser->ShowDuel(second, false, m_isCounted);
  if (GetBattle()->gameMode == GameMode::Mirror) {
    winner->HideTrophies();
    loser->HideTrophies();
  }
  SetupStreak(first);
  SetupHint();
  tierRoot->SetActive(GetBattle()->gameMode == GameMode::Battle && m_isCounted);
  tierRoot->GetOrAddRect().position.y = HasWon() ? kTierPositionBelowRewards : kTierPositionWithoutRewards;
  AnimateTierProgress(me.GetTrophy(), me.GetTrophy(), 0);
  reward->Object().SetActive(false);
  if (me.KingType != KingTowerType::None) king->sprite = PictureNames::King(me.KingType) + "_hero";
  king->colour = HasWon() ? kWhite : Colour::FromBytes(0x9A, 0x8F, 0xB8);
  ribbon->sprite = HasWon() ? "ribbon/gold" : "ribbon/violet";
  SetupBoost(HasWon() && GetBattle()->gameMode == GameMode::Battle && m_isCounted);
}

void ResultScreen::SetupBoost(bool isOffered) {
  constexpr Vec2 kSizeWithoutBoost{808, 184}, kSizeBesideBoost{544, 184};
  winnerBoost->Setup(isOffered, *wheelOfFortune, [this] {
    reward->AnimateCoins(PlayerCache::instance().lastHistory->GetCoinsWithBoost());
  });
  nextButton->SetSize(winnerBoost->Object().IsSelfActive() ? kSizeBesideBoost : kSizeWithoutBoost);
}

/// Shows a hint for the next duel, unless the player has won.
void ResultScreen::SetupHint() {
  // Indices of the tactical hints.
  static constexpr std::array<std::size_t, 6> kTacticalHints{10, 12, 13, 14, 15, 16};
  hintRoot->SetActive(!HasWon());
  hint->text = Texts::loadingHints()[kTacticalHints[RandomIndex(kTacticalHints.size())]]();
}

void ResultScreen::SetupStreak(const Player& winner) {
  const int streak = winner.GetWinStreak() + 1;
  const int bonus = BattleRule::GetStreakTrophy(winner.GetTrophy(), streak);
  const bool changesTrophies = m_isCounted && GetBattle()->gameMode == GameMode::Battle;
  streakRoot->SetActive(HasWon() && changesTrophies && bonus > 0);
  streakLabel->text = Format(Texts::winStreak(), ToText(streak, "N0"));
  streakTrophyCount->text = Format("+{0}", bonus);
}

/// Shows the rewards of a won duel and any change of trophies. If the duel doesn't count, only lets the
/// player continue.
void ResultScreen::ShowDetail() {
  const auto& game = PlayerCache::instance().lastHistory;
  if (!GetBattle() || !game || !m_isCounted) return ShowConfirm();
  const Player& me = GetBattle()->Player;
  const int own = game->trophyDiff;
  m_winnerTrophyDiff = HasWon() ? own : m_opponentTrophyDiff;
  const int lost = HasWon() ? m_opponentTrophyDiff : own;
  if (HasWon()) {
    reward->Object().SetActive(true);
    const auto withoutBuff = [](bool hasBuff, int buff, int amount) {
      return hasBuff ? Constants::InAppAd::GetOriginalValue(buff, amount) : amount;
    };
    reward->Setup(withoutBuff(winnerBattleCoinBonus, kCoinBuff, game->wonCoin),
                  withoutBuff(winnerBattleTrophyBonus, kTrophyBuff, m_winnerTrophyDiff), game->wonDiamond);
    animator->SetTrigger("ShowReward");
  }
  winner->SetTrophyDiff(m_winnerTrophyDiff, Format("+{0}", m_winnerTrophyDiff));
  loser->SetTrophyDiff(lost, lost == 0 ? std::string() : ToText(lost));
  AnimateTierProgress(me.GetTrophy(), me.GetTrophy() + (HasWon() ? m_winnerTrophyDiff : lost),
                      HasWon() ? kCountDelayAfterWinSeconds : 0);
  m_isDetailShown = true;
  showDetailStartTime = World::Current().GetClock().GameTime();
}

/// Returns the trophies at which the next tier begins, or 0 for the last tier.
static int NextTierTrophies(int tier) {
  return tier < TrophyRule::MaxTier ? TrophyRule::GetNextTrophy(tier) : 0;
}

/// Animates the player's progress to the next tier. If the tier changes, its badge turns over.
void ResultScreen::AnimateTierProgress(int from, int to, float delay) {
  const int before = TrophyRule::GetTier(from), tier = TrophyRule::GetTier(to);
  tierIcon->SetTier(before);
  tierGauge->SetGaugeAnimated(from, to, NextTierTrophies(before), to - NextTierTrophies(before), delay,
                              [=, this] {
                                if (tier == before) return;
                                tierIcon->SetTierAnimated(before, tier);
                                tierGauge->SetGauge(to, NextTierTrophies(tier), to - NextTierTrophies(tier));
                                if (tier > before) PlaySound("MainQuestBtn2");
                              });
}

void ResultScreen::OnFrame() {
  if (!m_isDetailShown) return;
  constexpr float kWonPerSecond = 25, kLostPerSecond = 15;
  const float since = World::Current().GetClock().GameTime() - showDetailStartTime;
  if (since < (HasWon() ? kCountDelayAfterWinSeconds : 0)) return;
  if (since >= (HasWon() ? 2.75f : 0.5f)) ShowConfirm();
  const bool isWinnerCounting = winner->AdvanceTrophyAnimation(kWonPerSecond),
             isLoserCounting = loser->AdvanceTrophyAnimation(-kLostPerSecond);
  if (!isWinnerCounting && !isLoserCounting) return;
  soundState = (soundState + 1) % 6;
  if (GetBattle()->gameMode == GameMode::Mirror || soundState % 3 != 0) return;
  PlaySound(soundState == 0 ? "UIPoint1" : "UIPoint2", 0.2f);
}

void ResultScreen::ShowBoosted() {
  if (!GetBattle() || GetBattle()->gameMode != GameMode::Battle) return;
  if (m_isCounted && (winnerBattleTrophyBonus || winnerBattleCoinBonus)) animator->SetTrigger("ShowBoosted");
}

void ResultScreen::ChangeDetailText() {
  const auto& game = PlayerCache::instance().lastHistory;
  if (!game) return;
  reward->Setup(game->GetCoinsWithBoost(), m_winnerTrophyDiff, game->wonDiamond);
  reward->SetColor(winnerBattleCoinBonus, winnerBattleTrophyBonus);
}

static void PlayMusic(std::string_view name) {
  if (BackgroundMusic::IsValueCreated()) BackgroundMusic::instance()->PlayMusic(name);
}
void ResultScreen::PlayWinMusic() { PlayMusic("ResultWin"); }
void ResultScreen::PlayLoseMusic() { PlayMusic("ResultLose"); }

void ResultScreen::ShowStat() {
  if (GetBattle()) statResult->Setup(GetBattle()->Player, GetBattle()->Opponent, m_outcome);
}

void ResultScreen::ShowRank() {
  const PlayerCache& cache = PlayerCache::instance();
  const auto& game = cache.lastHistory;
  const LeaderboardPlayer& player = cache.lastLocalLeaderboardPlayer;
  const auto& rival = cache.lastLocalLeaderboardRival;
  const PlayerData_Leaderboard& league = PlayerData::instance().leaderboard;
  const bool isCurrentLeague = !league.IsEnd() && cache.lastLocalLeaderboardEndTime == league.GetEndTime();
  const bool hasRankRisen =
      isCurrentLeague && GetBattle() && GetBattle()->gameMode == GameMode::Battle && game && HasWon() &&
      !game->wasBattleWithFriend && player.position != 0 && rival && rival->position < player.position &&
      SealedContentsManager::instance().IsUnsealed(SealedContentsTypes::LeagueMode).Confirmed();
  if (!hasRankRisen) return Leave();
  rankResult->Setup();
}

void ResultScreen::Leave() {
  if (GameScene* scene = GameScene::Instance()) scene->LeaveGame();
}

void ResultScreen::Preview() {
  reward->Object().SetActive(true);
  streakRoot->SetActive(true);
  resultDetailText->text = Texts::winBySurrenderText();
  streakLabel->text = Format(Texts::winStreak(), 12);
  reward->Setup(120, 30, 2);
  AnimateTierProgress(1'284, 1'314, 1);
  animator->SetTrigger("Win");
  animator->SetTrigger("ShowReward");
  ShowConfirm();
}

void ResultScreen::PreviewVoid() {
  PreviewLost();
  resultText->text = TitleOf(BattleOutcome::Void);
  resultDetailText->text = ReasonOf(BattleOutcome::Void, false);
  tierRoot->SetActive(false);
}

void ResultScreen::PreviewLost() {
  resultText->text = Texts::loseText();
  ribbon->sprite = "ribbon/violet";
  tierRoot->GetOrAddRect().position.y = kTierPositionWithoutRewards;
  SetupHint();
  animator->SetTrigger("Lose");
  ShowConfirm();
}

}  // namespace Viza
