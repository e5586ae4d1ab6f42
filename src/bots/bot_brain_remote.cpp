// The part of BotBrain for bots that are controlled by the play service. They request actions from it. Bots
// with a low level replace some of these actions.
#include <array>

#include "battle/core/battle.h"
#include "battle/core/towers/king_tower_base.h"
#include "battle/core/towers/normal_tower_base.h"
#include "bots/bot_brain.h"
#include "engine/format.h"
#include "engine/log.h"
#include "rules/bots/bot_level.h"
#include "rules/constants/board.h"
#include "rules/constants/bots.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {

static constexpr std::array kNewbieDealers{VizaType::Fire, VizaType::Electric, VizaType::Wind};
static constexpr std::array kNewbieEarners{VizaType::Soul, VizaType::Fusion};

// ---- Requesting actions

Routine BotBrain::QueueRemoteActions() {
  co_await gameDataBridge.Process();
  if (IsOver()) co_return;
  const std::vector<PlayAction> actions = gameDataBridge.PopAllPlayAction();
  actionQueue.insert(actionQueue.end(), actions.begin(), actions.end());
  ++actionCount;
  const float pause = RollPauseSeconds(!actions.empty());
  Log(Format("Wait for {0} sec", pause));
  co_await Seconds{pause};
}

/// Returns the pause before the next request, in seconds. It is shorter with more trophies, and at the start
/// of a battle.
float BotBrain::RollPauseSeconds(bool hasActions) const {
  using namespace Constants;
  const auto trophy = static_cast<float>(std::max(player->GetTrophy(), 1));
  const float most = pelkActionLoopIntervalSecMaxTrophy;
  const float middle =
      std::clamp(pelkActionLoopIntervalSecMin + pelkActionLoopIntervalSecMax * (most - trophy) / most,
                 pelkActionLoopIntervalSecMin, pelkActionLoopIntervalSecMax);
  const auto randomSeconds = static_cast<float>(RandomNumberGen::NextDouble());
  float pause = std::max(middle - 0.5f + randomSeconds, pelkActionLoopIntervalSecMin);
  if (!hasActions) pause = std::max(pause, pelkNoActionWaitSec);
  return actionCount < pelkBeginningActionCount ? pelkActionLoopIntervalSecForBeginning : pause;
}

// ---- Acting

Routine BotBrain::ProcessAction() {
  while (true) {
    if (!actionQueue.empty() && player) {
      const PlayAction action = std::move(actionQueue.front());
      actionQueue.pop_front();
      ProcessPlayAction(action);
    }
    co_await Seconds{Constants::pelkProcessActionLoopIntervalSec};
  }
}

static void LogInvalidAction(const PlayAction& action) {
  const auto text = [](const std::optional<std::vector<int>>& coordinate) {
    std::string numbers;
    for (const int number : coordinate.value_or(std::vector<int>())) numbers += ToText(number) + " ";
    return numbers;
  };
  LogWarning(Format("Action Error : {0} {1} {2} {3}", action.action, action.tower, text(action.coord_from),
                    text(action.coord_to)));
}

void BotBrain::ProcessPlayAction(const PlayAction& action) {
  constexpr int kMinDiceToMerge = 4, kMinLevelToCast = 3;
  const int level = m_settings.botLevel;
  if (action.action.empty() || action.action == PlayAction::kNoAction) return;
  if (action.action == PlayAction::kSummon) {
    const bool shouldMergeInstead = level <= 3 && player->VizaField.GetTotalVizaCount() >= kMinDiceToMerge;
    if (!shouldMergeInstead || !TryMergePair(kNewbieDealers, {})) player->Summon();
  } else if (action.action == PlayAction::kMerge) {
    ProcessMerge(action);
  } else if (action.action == PlayAction::kPowerUp) {
    ProcessPowerUp(action);
  } else if (action.action == PlayAction::kUseSkill) {
    if (!HasBlockedTooOften(skillBlockCount) && level < kMinLevelToCast)
      return UpdateBlockCount(TrySummonInstead(), skillBlockCount);
    skillBlockCount = 0;
    if (KingTowerBase* king = player->VizaField.KingTower())
      king->TryCastFirstSkill(player->battle.GSM->GameTimestamp());
  } else {
    LogInvalidAction(action);
  }
}

/// Merges two dice. If the play service chooses certain types, bots with a low level merge other dice
/// instead, or summon.
void BotBrain::ProcessMerge(const PlayAction& action) {
  if (!action.coord_from || !action.coord_to || action.coord_from->size() != 2 ||
      action.coord_to->size() != 2)
    return LogInvalidAction(action);
  NormalTowerBase *from = GetTower(action.coord_from), *to = GetTower(action.coord_to);
  if (!from || !to || from == to) return;
  const auto holds = [](const auto& types, const NormalTowerBase& viza) {
    return std::ranges::count(types, viza.vizaType) > 0;
  };
  if (!HasBlockedTooOften(mergeBlockCount)) {
    if (m_settings.botLevel <= 1 && !holds(kNewbieDealers, *from))
      return UpdateBlockCount(TryMergePair(kNewbieDealers, {}) || TrySummonInstead(), mergeBlockCount);
    if (m_settings.botLevel <= 3 && (holds(kNewbieEarners, *from) || holds(kNewbieEarners, *to)))
      return UpdateBlockCount(TryMergePair({}, kNewbieEarners) || TrySummonInstead(), mergeBlockCount);
  }
  mergeBlockCount = 0;
  from->MergeTo(*to);
}

/// Powers up a tower. Bots below kMinBotLevelToPowerUp don't get the power-up: they try to summon instead,
/// or only pay for it.
void BotBrain::ProcessPowerUp(const PlayAction& action) {
  const bool mayPowerUp = m_settings.botLevel >= kMinBotLevelToPowerUp;
  if (!mayPowerUp && !HasBlockedTooOften(powerUpBlockCount))
    return UpdateBlockCount(TrySummonInstead(), powerUpBlockCount);
  for (int slot = 0; slot < Constants::handVizaCount; ++slot) {
    if (NameOf(player->GetVizaType(slot)) != action.tower) continue;
    powerUpBlockCount = 0;
    return player->PowerUp(slot, !mayPowerUp);
  }
}

NormalTowerBase* BotBrain::GetTower(const std::optional<std::vector<int>>& coordinate) const {
  return player->VizaField.GetNormalTowerFromSlot({(*coordinate)[0], (*coordinate)[1]});
}

bool BotBrain::TryMergePair(std::optional<VizaField::Types> allowedTypes,
                            std::optional<VizaField::Types> excludedTypes) {
  const auto pair = player->VizaField.GetRandomMergable(allowedTypes, excludedTypes);
  if (!pair) return false;
  player->VizaField.GetNormalTowerFromSlot(pair->first)
      ->MergeTo(*player->VizaField.GetNormalTowerFromSlot(pair->second));
  return true;
}

bool BotBrain::TrySummonInstead() { return player->SP() >= 2 * player->SCost && player->Summon(); }

}  // namespace Viza
