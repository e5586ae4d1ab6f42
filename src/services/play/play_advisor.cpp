#include "services/play/play_advisor.h"

#include <algorithm>
#include <array>
#include <limits>

#include "rules/constants/battle.h"
#include "rules/constants/board.h"
#include "rules/title_data.h"
#include "rules/towers/viza_helper.h"
#include "rules/towers/viza_type.h"
#include "rules/towers/viza_type_extensions.h"
#include "services/play/special_tower_values.h"
#include "services/random_source.h"

namespace Viza {

// Actions per snapshot; dodges and skills may exceed this limit
static constexpr std::size_t kMaxActions = 5;
static constexpr float kMidPathDistance = 5;  // distance of a monster near the middle of a duel's path
static constexpr std::size_t kMinMonstersForSkill = 3;  // enough to use a skill that raises damage
// typical `state` of dice that change with age; 1 is full strength
static constexpr double kTypicalDamageFraction = 0.57;
// value of freeing a slot on a full board, as a number of 1-pip dice
static constexpr double kFreeSlotValue = 2;

/// Returns the tower that snapshots call by this name. They call the Blender "Std1", which is also the name
/// of a plain die.
static VizaType ParseTowerName(std::string_view snapshotName) {
  if (snapshotName == VizaTypeExtensions::ToStringForPelk(VizaType::Blender)) return VizaType::Blender;
  for (const auto& type : kValues<VizaType>)
    if (VizaTypeExtensions::ToStringForPelk(type.value) == snapshotName) return type.value;
  return VizaType::None;
}

/// Limits a number from a request, which may come from an untrusted client.
static int ClampNumber(int value) { return std::clamp(value, -1'000'000, 1'000'000); }
static int ClampLevel(int value) { return std::clamp(value, 0, 100); }

PlayAdvisor::PlayAdvisor(const PlaySnapshotData& snapshot, const Handicaps& handicaps, RandomSource& random)
    : m_snapshot(snapshot),
      m_handicaps(handicaps),
      m_random(random),
      m_summonPoints(ClampNumber(snapshot.player.soul) - ClampNumber(handicaps.soulPenalty)),
      m_summonCost(std::max(1, ClampNumber(snapshot.player.summonCost))),
      m_slotCount(snapshot.gameMode == "Coop" ? 18 : 15) {
  for (const PlaySnapshot::HandTower& tower : snapshot.player.handTowers)
    m_hand.push_back({ParseTowerName(tower.name), ClampLevel(tower.classLevel),
                      ClampLevel(tower.powerUpLevel), ClampNumber(tower.powerUpCost)});
  CalculateAverages();
  for (const PlaySnapshot::FieldTower& tower : snapshot.player.fieldTowers)
    if (tower.coordinate && tower.coordinate->size() == 2)
      m_dice.push_back({(*tower.coordinate)[0], (*tower.coordinate)[1],
                        std::clamp(tower.dotCount, 1, Constants::maxDotCount), ParseTowerName(tower.name),
                        tower.state});
}

std::vector<PlayAction> PlayAdvisor::ChooseActions() {
  if (m_handicaps.epsilon > 0 && static_cast<float>(m_random.Below(1000)) < m_handicaps.epsilon * 1000) {
    ActAtRandom();
  } else {
    MergeAttackedDice();
    UseSkill();
    while (m_actions.size() < kMaxActions && (TryMergeBestPair() || TryBuyBestOffer())) {
    }
    if (m_actions.empty()) FreeSlotIfFull();
  }
  if (m_actions.empty()) m_actions.push_back({.action = std::string(PlayAction::kNoAction)});
  return m_actions;
}

// ---- Values of dice, and the state of the battle

double PlayAdvisor::GetDPSPerPip(const HandTower& tower) {
  return static_cast<double>(
      TitleData::instance().constants().GetDPS(tower.type, tower.classLevel, tower.powerUp));
}

/// Calculates `m_averageDealerDamage` and `m_averagePipValue` for this hand.
void PlayAdvisor::CalculateAverages() {
  double dealers = 1, all = 0;
  int count = 0;
  for (const HandTower& tower : m_hand) {
    if (VizaHelper::GetFamily(tower.type) != Family::Dealer) continue;
    dealers += GetDPSPerPip(tower);
    ++count;
  }
  m_averageDealerDamage = dealers / std::max(1, count);
  for (const HandTower& tower : m_hand)
    all += ValueOf({.pips = 1, .type = tower.type, .state = kTypicalDamageFraction});
  m_averagePipValue = m_hand.empty() ? 0 : all / static_cast<double>(m_hand.size());
}

double PlayAdvisor::ValueOf(const Die& die) const {
  if (const SpecialTowerValue* specialValue = FindSpecialTowerValue(die.type))
    return (specialValue->pipValue * die.pips + specialValue->dieValue) * m_averageDealerDamage;
  const auto handTower = std::ranges::find(m_hand, die.type, &HandTower::type);
  if (handTower == m_hand.end()) return 0;
  const bool changesWithAge = die.type == VizaType::Thermo || die.type == VizaType::Inferno;
  return die.pips * GetDPSPerPip(*handTower) * (changesWithAge ? die.state / kTypicalDamageFraction : 1);
}
std::size_t PlayAdvisor::CountFreeSlots() const {
  const std::size_t usedSlots = m_dice.size() + m_snapshot.player.gimmicks.size();
  return usedSlots < m_slotCount ? m_slotCount - usedSlots : 0;
}
bool PlayAdvisor::IsInDanger() const {
  return std::ranges::any_of(m_snapshot.player.monsters, [](const PlaySnapshot::Monster& monster) {
    return monster.distance >= kMidPathDistance || !monster.bossName.empty();
  });
}

// ---- Merging

/// Returns what merging two dice would gain; empty if they can't be merged. Usually a merge turns them into a
/// die of a random kind with one more pip.
std::optional<PlayAdvisor::Merge> PlayAdvisor::EvaluateMerge(std::size_t from, std::size_t to) const {
  const Die &moved = m_dice[from], &target = m_dice[to];
  if (from == to || moved.type == VizaType::None || target.type == VizaType::None ||
      moved.pips != target.pips)
    return std::nullopt;
  // The Joker becomes a copy of the other die
  if (moved.type == VizaType::Joker && target.type != VizaType::Joker)
    return Merge{from, to, ValueOf(target) - ValueOf(moved)};
  const double freedSlotValue = CountFreeSlots() == 0 ? kFreeSlotValue * m_averagePipValue : 0;
  const double lostValue = ValueOf(moved) + ValueOf(target);
  if (moved.pips >= Constants::maxDotCount) return std::nullopt;
  if (moved.type == VizaType::Increment && target.type != VizaType::Increment) {
    Die grown = target;
    ++grown.pips;
    return Merge{from, to, ValueOf(grown) + freedSlotValue - lostValue};
  }
  const bool acceptsAnyPartner = moved.type == VizaType::Fusion || target.type == VizaType::Fusion;
  if (moved.type != target.type && !acceptsAnyPartner) return std::nullopt;
  return Merge{
      from, to,
      (moved.pips + 1) * m_averagePipValue + freedSlotValue + GetMergeBonus(moved, target) - lostValue};
}

/// What a merge gains besides the new die. Summon points count as the dice that they can buy.
double PlayAdvisor::GetMergeBonus(const Die& moved, const Die& target) const {
  const SpecialTowerValue *movedTowerValue = FindSpecialTowerValue(moved.type),
                          *targetTowerValue = FindSpecialTowerValue(target.type);
  const int points = moved.pips * ((movedTowerValue ? movedTowerValue->pointsPerMergedPip : 0) +
                                   (targetTowerValue ? targetTowerValue->pointsPerMergedPip : 0));
  return (movedTowerValue ? movedTowerValue->mergeValue * m_averageDealerDamage : 0) +
         m_averagePipValue * points / m_summonCost;
}

bool PlayAdvisor::TryMergeBestPair(double minGain) {
  std::optional<Merge> best;
  for (std::size_t from = 0; from < m_dice.size(); ++from)
    for (std::size_t to = 0; to < m_dice.size(); ++to)
      if (const auto merge = EvaluateMerge(from, to); merge && (!best || merge->gain > best->gain))
        best = merge;
  if (!best || best->gain <= minGain) return false;
  ApplyMerge(*best);
  return true;
}

/// Merges two dice, even at a loss, if the board is full and the player has the points for a new die. Does
/// nothing if the points can be saved for a power-up.
void PlayAdvisor::FreeSlotIfFull() {
  const bool canPowerUp = IsPowerUpAllowed() &&
                          std::ranges::any_of(m_hand, [](const HandTower& tower) { return tower.price > 0; });
  if (CountFreeSlots() == 0 && m_summonPoints >= m_summonCost && !canPowerUp)
    TryMergeBestPair(std::numeric_limits<double>::lowest());
}

void PlayAdvisor::ApplyMerge(const Merge& merge) {
  const Die moved = m_dice[merge.from], target = m_dice[merge.to];
  m_actions.push_back({.action = std::string(PlayAction::kMerge),
                       .coord_from = std::vector{moved.row, moved.column},
                       .coord_to = std::vector{target.row, target.column}});
  m_dice[merge.to].type = VizaType::None;
  if (moved.type == VizaType::Joker && target.type != VizaType::Joker) {
    m_dice[merge.to].type = target.type;
    m_dice[merge.from].type = VizaType::None;
  } else {
    m_dice.erase(m_dice.begin() + static_cast<std::ptrdiff_t>(merge.from));
  }
}

/// Merges dice that are under attack, before they are hit.
void PlayAdvisor::MergeAttackedDice() {
  for (const PlaySnapshot::AttackState& attack : m_snapshot.player.attackStates) {
    if (!attack.targetCoord || attack.targetCoord->size() != 2) continue;
    const auto target = std::ranges::find_if(m_dice, [&](const Die& die) {
      return die.row == (*attack.targetCoord)[0] && die.column == (*attack.targetCoord)[1];
    });
    if (target == m_dice.end() || static_cast<int>(m_random.Below(100)) >= m_handicaps.dodgePercent) continue;
    const auto from = static_cast<std::size_t>(target - m_dice.begin());
    for (std::size_t to = 0; to < m_dice.size(); ++to) {
      if (const auto merge = EvaluateMerge(from, to)) {
        ApplyMerge(*merge);
        break;
      }
    }
  }
}

// ---- Summon points and skills

void PlayAdvisor::UseSkill() {
  for (const PlaySnapshot::SkillState& skill : m_snapshot.player.skillStates) {
    if (skill.stateType != PlaySnapshot::SkillStateType::Ready) continue;
    const bool raisesDamage = skill.skillName == "EncourageTower";
    if (IsInDanger() || (raisesDamage && m_snapshot.player.monsters.size() >= kMinMonstersForSkill))
      return m_actions.push_back({.action = std::string(PlayAction::kUseSkill)});
  }
}

/// Buys the die or power-up with the best value per point, or saves the points for it. If it is too expensive
/// and the player is in danger, buys a cheaper one with at least half its value per point. Returns false if
/// nothing was bought.
bool PlayAdvisor::TryBuyBestOffer() {
  struct Offer {
    double value = 0;
    int price = 0;
    HandTower* towerToPowerUp = nullptr;
  };
  std::vector<Offer> offers;
  if (CountFreeSlots() > 0) offers.push_back({m_averagePipValue / m_summonCost, m_summonCost});
  for (HandTower& tower : m_hand) {
    if (tower.price <= 0 || !IsPowerUpAllowed()) continue;
    int pips = 0;
    for (const Die& die : m_dice) pips += die.type == tower.type ? die.pips : 0;
    HandTower poweredUpTower = tower;
    ++poweredUpTower.powerUp;
    offers.push_back(
        {pips * (GetDPSPerPip(poweredUpTower) - GetDPSPerPip(tower)) / tower.price, tower.price, &tower});
  }
  std::ranges::sort(offers, std::greater<>(), &Offer::value);
  const double minRelativeValue = IsInDanger() ? 0.5 : 1;
  for (const Offer& offer : offers) {
    if (offer.value <= 0 || offer.value < minRelativeValue * offers.front().value) return false;
    if (offer.price > m_summonPoints) continue;
    offer.towerToPowerUp ? PowerUp(*offer.towerToPowerUp) : Summon();
    return true;
  }
  return false;
}

void PlayAdvisor::Summon() {
  m_actions.push_back({.action = std::string(PlayAction::kSummon)});
  m_summonPoints -= m_summonCost;
  m_summonCost += Constants::costIncrementForSummon;
  m_dice.push_back({-1, -1, 1, VizaType::None});
}
void PlayAdvisor::PowerUp(HandTower& tower) {
  m_actions.push_back(
      {.action = std::string(PlayAction::kPowerUp), .tower = std::string(NameOf(tower.type))});
  m_summonPoints -= tower.price;
  tower.price = 0;  // the next price is in the next snapshot
}

// ---- Random actions

/// Acts like a beginner: merges any two dice that fit, powers up any tower, or buys a die.
void PlayAdvisor::ActAtRandom() {
  constexpr std::uint32_t kTurnsPerPowerUp = 3;
  // Ignores `soulPenalty`, because a beginner saves no points.
  m_summonPoints = ClampNumber(m_snapshot.player.soul);
  const bool isBoardFull = CountFreeSlots() == 0;
  const bool triesToMerge = m_random.Below(static_cast<std::uint32_t>(2 * m_slotCount)) < m_dice.size();
  if ((isBoardFull || triesToMerge) && TryMergeRandomPair()) return;
  if ((isBoardFull || m_random.Below(kTurnsPerPowerUp) == 0) && TryPowerUpRandomTower()) return;
  if (!isBoardFull && m_summonPoints >= m_summonCost) Summon();
}

bool PlayAdvisor::TryMergeRandomPair() {
  std::vector<Merge> merges;
  for (std::size_t from = 0; from < m_dice.size(); ++from)
    for (std::size_t to = 0; to < m_dice.size(); ++to)
      if (const auto merge = EvaluateMerge(from, to)) merges.push_back(*merge);
  if (merges.empty()) return false;
  ApplyMerge(merges[m_random.Below(static_cast<std::uint32_t>(merges.size()))]);
  return true;
}

/// Powers up a random tower of the hand, even if it isn't on the board.
bool PlayAdvisor::TryPowerUpRandomTower() {
  if (m_hand.empty() || !IsPowerUpAllowed()) return false;
  HandTower& tower = m_hand[m_random.Below(static_cast<std::uint32_t>(m_hand.size()))];
  if (tower.price <= 0 || tower.price > m_summonPoints) return false;
  PowerUp(tower);
  return true;
}

}  // namespace Viza
