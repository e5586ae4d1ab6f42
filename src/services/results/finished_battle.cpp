#include "services/results/finished_battle.h"

#include <algorithm>

#include "records/lobby_records.h"
#include "records/player_keys.h"
#include "records/results/game_result_rewards.h"
#include "records/results/read_game_result.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/constants/battle.h"
#include "rules/constants/board.h"
#include "rules/constants/in_app_ad.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/dungeons/dungeon_rule.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"
#include "rules/waves/dungeon_wave_info.h"
#include "services/accounts/mode_record.h"
#include "services/accounts/owned_towers.h"

namespace Viza {

namespace {

constexpr std::size_t kMaxTextLength = 64;

/// The last wave of a room's dungeon; empty if there is no such dungeon or level.
std::optional<int> FindFinalWave(const DungeonSelection& selection) {
  const auto& [id, level] = selection;
  const Dungeon& content = TitleData::instance().dungeon();
  if (const auto* dungeon = DungeonHelper::GetDungeon(content, id)) {
    if (level < 0 || level > DungeonHelper::GetMaxDungeonLevel(dungeon)) return std::nullopt;
    return dungeon->finalWave;
  }
  if (const auto* dungeon = DungeonHelper::GetWeeklyDungeon(content, id)) return dungeon->finalWave;
  if (const auto* dungeon = DungeonHelper::GetClanDungeon(content, id)) return dungeon->finalWave;
  return std::nullopt;
}

}  // namespace

FinishedBattle::FinishedBattle(RoomResult& result, const DungeonWaveInfo* waves, BattleSide winner,
                               BattleSide loser)
    : m_result(result),
      m_endedAt(static_cast<int>(result.reportedAt)),
      m_roomSeconds(static_cast<int>(result.roomMilliseconds / 1'000)),
      m_battleSeconds(std::clamp(ResultValues::Duration.GetFrom(result.values), 0, m_roomSeconds)),
      m_waves(waves),
      m_winner(std::move(winner)),
      m_loser(std::move(loser)),
      m_limits(MakeLimits(static_cast<int>(result.battleMilliseconds / 1'000))) {
  FillSide(m_winner);
  FillSide(m_loser);
}

void FinishedBattle::FillSide(BattleSide& side) const {
  const std::string king = GetReported(side, ResultValues::King);
  if (ValueOf<KingTowerType>(king.substr(0, king.find('|')))) side.king = king.substr(0, kMaxTextLength);
  for (const RoomEntry& entry : GetReported(side, ResultValues::VizaAttrs).entries) {
    const auto type = ValueOf<VizaType>(entry.key);
    const auto* levels = entry.value.As<RoomTable>();
    if (type && levels && side.towers.size() < Constants::handVizaCount)
      side.towers.push_back(
          {*type, ClampCount(levels->Get<int>("class")), ClampCount(levels->Get<int>("powerUp"))});
  }
  if (side.account) {
    side.player = side.account->Read<PlayerData_Player>(PlayerDataKey::player);
  } else {
    side.player.nickname = GetReported(side, ResultValues::NickName).substr(0, kMaxTextLength);
    side.player.battle_trophy = ClampCount(GetReported(side, ResultValues::Trophy));
  }
}

const RoomPlayer& FinishedBattle::GetRoomPlayer(const BattleSide& side) const {
  return &side == &m_winner ? m_result.winner : m_result.loser;
}

int FinishedBattle::GetPlayedSeconds(const BattleSide& side) const {
  return static_cast<int>(GetRoomPlayer(side).playedMilliseconds / 1'000);
}

BattleLimits FinishedBattle::MakeLimits(int seconds) const { return {m_result.game.mode, seconds, m_waves}; }

/// Whether the battle is void for this player because one of the two has held it up. A duel is void for both
/// players if the winner has held it up. A co-op or dungeon game is void for the player who has held it up.
/// If it ended with a surrender, it is void for their partner too.
bool FinishedBattle::IsVoidFor(const BattleSide& side) const {
  if (!GameModeHelper::IsCoopLike(m_result.game.mode)) return m_result.winner.hasStalledBattle;
  const BattleSide& partner = &side == &m_winner ? m_loser : m_winner;
  return GetRoomPlayer(side).hasStalledBattle ||
         (GetRoomPlayer(partner).hasStalledBattle && ResultValues::SurrenderFlag.GetFrom(m_result.values));
}

/// Whether the battle was too short to be real, or in a dungeon that doesn't exist. A duel may be short if
/// the loser has admitted the defeat.
bool FinishedBattle::IsVoid() const {
  const GameMode mode = m_result.game.mode;
  if (mode == GameMode::Dungeon && !FindFinalWave(m_result.game.dungeon)) return true;
  return GameModeHelper::IsCoopLike(mode) ? m_result.battleMilliseconds < DungeonRule::kMinGameMilliseconds
                                          : !m_result.isAdmittedByLoser && !m_limits.canKingHaveFallen;
}

/// The wave that was reached, but not more than is possible in the battle's time.
int FinishedBattle::GetLimitedWave() const {
  return std::clamp(ResultValues::Wave.GetFrom(m_result.values), 0, m_limits.maxWave);
}

/// The number of waves that can count for a player. If the player was absent at the end, this is the number
/// that was possible in the time that they played.
int FinishedBattle::GetMaxWaveFor(const BattleSide& side) const {
  return GetRoomPlayer(side).isActive ? m_limits.maxWave : MakeLimits(GetPlayedSeconds(side)).maxWave;
}

/// Whether a buff counts for this player. The client must have reported the buff. It must also have been
/// active at some time between the creation of the room and the start of the battle.
bool FinishedBattle::HadBuff(const BattleSide& side, AdBuffTypes type,
                             const SideValue<bool>& reportedFlagKey) const {
  if (!side.account || !GetReported(side, reportedFlagKey)) return false;
  const int begin =
      side.account->Read<PlayerData_InAppAd>(PlayerDataKey::inAppAd).GetBuff(type).LastActivateTimestamp;
  return begin <= m_endedAt - m_battleSeconds &&
         m_endedAt - m_roomSeconds < begin + Constants::InAppAd::BuffDurationSeconds;
}

void FinishedBattle::SetFlag(const BattleSide& side, const SideValue<bool>& flag, bool value) const {
  flag.Of(side.resultSide).Set(m_result.values, value);
}

void FinishedBattle::LimitReportedCounts(const BattleSide& side) const {
  const BattleLimits limits = MakeLimits(GetPlayedSeconds(side));
  RoomTable& values = m_result.values;
  const auto limitCount = [](RoomTable& table, std::string_view name, int max) {
    const int count = table.Get<int>(name), limited = std::clamp(count, 0, max);
    if (count != limited) table.Set(name, limited);
  };
  using namespace ResultValues;
  for (const auto* actions : {&Merges, &Summons, &Dot7Summons, &SkillUses, &ResultValues::PowerUps})
    limitCount(values, actions->Of(side.resultSide), limits.maxActions);
  limitCount(values, MonsterKills.Of(side.resultSide), limits.maxKills);
  limitCount(values, BossKills.Of(side.resultSide), limits.maxBossKills);
  RoomTable bosses = GetReported(side, BossKillsByName);
  if (bosses.entries.empty()) return;
  for (const auto& boss : kValues<BossType>) limitCount(bosses, boss.name, limits.maxBossKills);
  BossKillsByName.Of(side.resultSide).Set(values, std::move(bosses));
}

void FinishedBattle::CorrectReportedValues() const {
  RoomTable& values = m_result.values;
  const GameMode mode = m_result.game.mode;
  const bool isVoid = IsVoid();
  for (const BattleSide* side : {&m_winner, &m_loser}) {
    ResultValues::Trophy.Of(side->resultSide).Set(values, side->player.battle_trophy);
    for (const auto& [buff, bonus] : ResultValues::kBonusFlags)
      SetFlag(*side, bonus, HadBuff(*side, buff, bonus));
    LimitReportedCounts(*side);
    SetFlag(*side, ResultValues::VoidFlag, isVoid || IsVoidFor(*side));
  }
  ResultValues::WinningStreak.Set(values, std::max(0, GetModeRecord(mode, m_winner.player).streak) + 1);
  const int wave = GetLimitedWave(), finalWave = FindFinalWave(m_result.game.dungeon).value_or(0);
  const int reached = mode == GameMode::Dungeon ? std::min(wave, finalWave) : wave;
  ResultValues::Wave.Set(values, reached);
  for (const BattleSide* side : {&m_winner, &m_loser})
    ResultValues::CountedWave.Of(side->resultSide).Set(values, std::min(reached, GetMaxWaveFor(*side)));
  if (mode == GameMode::Dungeon && (wave < finalWave || m_limits.maxWave <= finalWave))
    for (const ResultSide side : kResultSides)
      ResultValues::HP.Of(side).Set(values, 0);  // both players lost; they can't have finished the last wave
}

GameResultInformation FinishedBattle::GetResultFor(const BattleSide& side) const {
  return ReadGameResult(m_result.values, m_result.room, side.user, 0);
}

int FinishedBattle::GetPowerUpCount(const BattleSide& side) const {
  return GetReported(side, ResultValues::PowerUps);
}

void FinishedBattle::FillHistory(PlayerData_History& history) const {
  const auto getTypes = [](const std::vector<TowerAttr>& towers) {
    std::vector<VizaType> types;
    for (const TowerAttr& tower : towers) types.push_back(tower.towerType);
    return types;
  };
  const bool areSidesSwapped = history.isDraw && history.opponentId == m_loser.user;
  const BattleSide &winner = areSidesSwapped ? m_loser : m_winner,
                   &loser = areSidesSwapped ? m_winner : m_loser;
  history.winnerNickName = winner.player.nickname;
  history.winnerTrophy = winner.player.battle_trophy;
  history.winnerKing = winner.king;
  history.winnerVizaTypes = getTypes(winner.towers);
  history.winnerVizaAttrs = winner.towers;
  history.loserNickName = loser.player.nickname;
  history.loserTrophy = loser.player.battle_trophy;
  history.loserKing = loser.king;
  history.loserVizaTypes = getTypes(loser.towers);
  history.loserVizaAttrs = loser.towers;
  history.wave = ResultValues::Wave.GetFrom(m_result.values);
  history.duration = m_battleSeconds;
  history.endedAt = m_endedAt;
  history.finalWave = FindFinalWave(m_result.game.dungeon).value_or(0);
}

}  // namespace Viza
