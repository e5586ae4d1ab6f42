#include "bots/bot_brain.h"

#include <map>
#include <stdexcept>

#include "battle/core/battle.h"
#include "battle/core/towers/king_tower_base.h"
#include "battle/core/towers/normal_tower_base.h"
#include "battle/scene/game_scene.h"
#include "rules/bots/bot_level.h"
#include "rules/constants/battle.h"
#include "rules/global_common.h"
#include "rules/towers/viza_type.h"

namespace Viza {

/// Towers that DoCommon doesn't power up, and only merges if `mergeAlways` contains them.
static const std::set<VizaType> kTowersToLeaveAlone{VizaType::Fusion, VizaType::Growth, VizaType::Increment,
                                                    VizaType::Joker,  VizaType::Lucky,  VizaType::Switch};

void BotBrain::OnStarted() {
  if (!player) {
    GameScene* scene = GameScene::Instance();
    if (!scene) return Destroy(&Object());
    player = &scene->battle->Player;
  }
  StartRoutine(RunWhenReady());
  if (UsesPlayService()) StartRoutine(ProcessAction());
}

Routine BotBrain::RunWhenReady() {
  co_await Until{
      [this] { return !player || (player->photonPlayer && player->battle.Opponent.photonPlayer); }};
  if (!player) co_return;
  if (!m_settings.simulatesPerson || UsesPlayService()) StartRoutine(PreventIdling());
  co_await Process();
}

bool BotBrain::IsOver() const { return !player || player->battle.GSM->IsEndSquenceState(); }

Routine BotBrain::Process() {
  Initialize();
  if (UsesPlayService()) {
    co_await gameDataBridge.Create({std::string(Constants::PelkServiceType::AI), m_settings.revision,
                                    m_settings.version, m_settings.epsilon, m_settings.botLevel});
    if (player) gameDataBridge.Initialize(*player, *player->other);
  }
  while (!IsOver()) {
    if (player->battle.GSM->IsVizaActiveState())
      co_await (UsesPlayService() ? QueueRemoteActions() : DoCommon());
    co_await NextFrame{};
  }
  if (GlobalCommon::simulation) Terminate();
}

bool BotBrain::BuysPowerUpsFreely() const {
  return UsesPlayService() ? m_settings.botLevel >= kMinBotLevelToPowerUp
                           : m_settings.strategy.noPowerups.empty();
}

Routine BotBrain::PreventIdling() {
  constexpr int kMaxIdleMilliseconds = 8'000;
  int lastActionCount = 0, idleSince = 0;
  for (; !IsOver(); co_await Seconds{1}) {
    const GameStateMachine& phases = *player->battle.GSM;
    const int actionCount = player->MergeCount + player->NormalTowerSummonedCount + player->PowerUpCount;
    if (std::exchange(lastActionCount, actionCount) != actionCount || !phases.IsVizaActiveState())
      idleSince = phases.GameTimestamp();
    if (phases.GameTimestamp() - idleSince >= kMaxIdleMilliseconds) ExecuteAnyAction();
  }
}

/// Returns the pair of dice with the fewest pips. Considers only pairs that have the same type or include a
/// Fusion, because their merge usually frees a slot.
static std::optional<std::pair<NormalTowerBase*, NormalTowerBase*>> FindWeakestPair(const VizaField& field) {
  std::optional<std::pair<NormalTowerBase*, NormalTowerBase*>> weakest;
  for (const VizaField::Slot& from : field.VizaSlots())
    for (const VizaField::Slot& to : field.VizaSlots())
      if (from.viza && to.viza && (!weakest || from.viza->dotCount < weakest->first->dotCount) &&
          from.viza->IsMergeableTo(*to.viza) && from.viza->NormalTowerBase::IsMergeableTo(*to.viza))
        weakest = {from.viza, to.viza};
  return weakest;
}

/// Returns the slot of the hand with the cheapest power-up. Nothing if the player can't pay for any, or has
/// no die and needs the SP for the next one.
static std::optional<int> FindCheapestPowerUp(const Player& side) {
  if (side.VizaField.GetTotalVizaCount() == 0) return {};
  std::optional<int> cheapest;
  for (int slot = 0; slot < Constants::handVizaCount; ++slot)
    if (const int price = side.GetPowerUpCost(slot);
        price > 0 && price <= side.SP() && (!cheapest || price < side.GetPowerUpCost(*cheapest)))
      cheapest = slot;
  return cheapest;
}

void BotBrain::ExecuteAnyAction() {
  const auto pair = FindWeakestPair(player->VizaField);
  if (player->SP() >= player->SCost) {
    if (player->Summon()) return;
    if (pair && pair->first->MergeTo(*pair->second)) return;
  }
  if (!BuysPowerUpsFreely() && (pair || !player->VizaField.EmptyFieldPositions().empty())) return;
  if (const auto slot = FindCheapestPowerUp(*player)) player->PowerUp(*slot);
}

template <class E>
static E Parse(const std::string& name) {
  if (const auto value = ValueOf<E>(name)) return *value;
  throw std::invalid_argument("unknown name in a bot's strategy: " + name);
}

void BotBrain::Initialize() {
  const auto parse = [](const std::vector<std::string>& names) {
    std::set<VizaType> types;
    for (const std::string& name : names) types.insert(Parse<VizaType>(name));
    return types;
  };
  maxVizaCount = player->battle.IsCoopLike() ? 18 : 15;
  noPowerups = parse(m_settings.strategy.noPowerups);
  noMerges = parse(m_settings.strategy.noMerges);
  mergeAlways = parse(m_settings.strategy.mergeAlways);
  for (const std::string& name : m_settings.strategy.jokerPreferences)
    jokerPreferences.push_back(Parse<VizaType>(name));

  std::uint16_t flags = 0;
  for (const std::string& name : m_settings.strategy.skills)
    flags |= static_cast<std::uint16_t>(Parse<BotSkillStrategyType>(name));
  const KingTowerBase* king = player->VizaField.KingTower();
  if (!m_settings.strategy.skills.empty() && !(king && !king->GetFirstActiveSkill()))
    neuronNetworks.emplace_back(flags);
}

// ---- The bot's own decisions

Routine BotBrain::DoCommon() {
  constexpr float kActionIntervalSeconds = Constants::rulebaseActionLoopIntervalSec;
  co_await ActPowerUp();
  if (IsOver()) co_return;
  if (player->SP() >= player->SCost && player->VizaField.GetTotalObjectCount() < maxVizaCount)
    co_await ActSummon();
  else
    co_await ActBasicMerge();
  if (IsOver()) co_return;
  for (const BotBrainSkillNeuronNetwork& network : neuronNetworks) network.Function(*player);
  co_await Seconds{kActionIntervalSeconds};
}

/// Returns a slot of the hand whose power-up the bot buys now. The power-up must not cost more than the next
/// summon, unless the board is full.
std::optional<int> BotBrain::FindPowerUp() const {
  const int points = player->SP(), summonCost = player->SCost;
  const int count = player->VizaField.GetTotalVizaCount();
  if (count == 0) return std::nullopt;
  for (int slot = 0; slot < Constants::handVizaCount; ++slot) {
    const VizaType type = player->GetVizaType(slot);
    if (type == VizaType::None || kTowersToLeaveAlone.contains(type) || noPowerups.contains(type)) continue;
    const auto level = static_cast<std::size_t>(player->HandPowerUp.At(slot));
    if (level < 1 || level > Constants::powerUpCost.size()) continue;
    const int price = Constants::powerUpCost[level - 1];
    if (price <= points && (price <= summonCost || count == maxVizaCount)) return slot;
  }
  return std::nullopt;
}
Routine BotBrain::ActPowerUp() {
  const std::optional<int> slot = FindPowerUp();
  if (!slot) co_return;
  co_await Seconds{0.5f};
  if (!IsOver()) player->PowerUp(*slot);
}

Routine BotBrain::ActSummon() {
  co_await Seconds{0.1f};
  if (!IsOver()) player->Summon();
}

Routine BotBrain::ActBasicMerge() {
  co_await Seconds{0.5f};
  if (IsOver()) co_return;
  const int count = player->VizaField.GetTotalVizaCount();
  // One die for each tower type and number of pips.
  std::map<std::pair<VizaType, int>, NormalTowerBase*> candidates;
  for (const VizaField::Slot& slot : player->VizaField.VizaSlots()) {
    if (!slot.viza || slot.viza->dotCount >= Constants::maxDotCount) continue;
    const auto [held, isFirst] =
        candidates.try_emplace({slot.viza->vizaType, slot.viza->dotCount}, slot.viza);
    if (!isFirst && MergeBasic(*slot.viza, *held->second, count)) co_return;
  }
}

bool BotBrain::MergeBasic(NormalTowerBase& l, NormalTowerBase& r, int count) const {
  if (!mergeAlways.contains(l.vizaType)) {
    if (l.dotCount >= 2 && count < maxVizaCount) return false;
    if (kTowersToLeaveAlone.contains(l.vizaType) || noMerges.contains(l.vizaType)) return false;
  }
  return l.MergeTo(r);
}

}  // namespace Viza
