#include "services/play/play_advisor.h"

#include <algorithm>
#include <array>

#include "rules/constants.h"
#include "rules/title_data.h"
#include "rules/towers/viza_helper.h"
#include "rules/towers/viza_type_extensions.h"
#include "services/chance.h"

namespace Viza {

static constexpr std::size_t kMostActions = 5;  // in one advice; a hand does ten in a second
static constexpr float kHalfWay = 5;            // of a path, in its units

/// The towers by the names under which snapshots tell of them.
static VizaType TypeOf(std::string_view serviceName) {
  if (serviceName == VizaTypeExtensions::ToStringForPelk(VizaType::Blender)) return VizaType::Blender;
  for (const auto& type : kValues<VizaType>)
    if (VizaTypeExtensions::ToStringForPelk(type.value) == serviceName) return type.value;
  return VizaType::None;
}

PlayAdvisor::PlayAdvisor(const PlaySnapshotData& snapshot, const Handicaps& handicaps, Chance& chance)
    : m_snapshot(snapshot),
      m_handicaps(handicaps),
      m_chance(chance),
      m_points(snapshot.player.soul - handicaps.soulPenalty),
      m_summonCost(std::max(1, snapshot.player.summonCost)),
      m_slots(snapshot.gameMode == "Coop" ? 18 : 15) {
  for (const PlaySnapshot::HandTower& tower : snapshot.player.handTowers)
    m_hand.push_back({TypeOf(tower.name), tower.classLevel, tower.powerUpLevel, tower.powerUpCost});
  for (const PlaySnapshot::FieldTower& tower : snapshot.player.fieldTowers)
    if (tower.coordinate && tower.coordinate->size() == 2)
      m_dice.push_back({(*tower.coordinate)[0], (*tower.coordinate)[1], tower.dotCount, TypeOf(tower.name)});
}

std::vector<PlayAction> PlayAdvisor::Advise() {
  if (m_handicaps.epsilon > 0 && static_cast<float>(m_chance.Below(1000)) < m_handicaps.epsilon * 1000) {
    ActAtRandom();
  } else {
    Dodge();
    UseSkill();
    while (m_actions.size() < kMostActions && (MergeBest() || SpendBest())) {
    }
  }
  if (m_actions.empty()) m_actions.push_back({.action = "NoAction"});
  return m_actions;
}

// ---- What things are worth

/// Those that are there for what they do to others, or to monsters, are as good as a fair dealer.
static bool IsHelper(VizaType type) {
  const Family family = VizaHelper::GetFamily(type);
  return family == Family::BuffDebuff || type == VizaType::Factory || type == VizaType::Lucky;
}
double PlayAdvisor::ValueOf(VizaType type) const {
  const auto damage = [](const HandTower& tower) {
    return static_cast<double>(
        TitleData::instance().constants().GetDPS(tower.type, tower.classLevel, tower.powerUp));
  };
  if (!IsHelper(type)) {
    const auto held = std::ranges::find(m_hand, type, &HandTower::type);
    return held == m_hand.end() ? 0 : damage(*held);
  }
  double sum = 1;
  int dealers = 1;
  for (const HandTower& tower : m_hand) {
    if (VizaHelper::GetFamily(tower.type) != Family::Dealer) continue;
    sum += damage(tower);
    ++dealers;
  }
  return sum / dealers;
}
double PlayAdvisor::AverageValue() const {
  double sum = 0;
  for (const HandTower& tower : m_hand) sum += ValueOf(tower.type);
  return m_hand.empty() ? 0 : sum / static_cast<double>(m_hand.size());
}
std::size_t PlayAdvisor::FreeSlots() const {
  const std::size_t taken = m_dice.size() + m_snapshot.player.gimmicks.size();
  return taken < m_slots ? m_slots - taken : 0;
}
bool PlayAdvisor::IsInDanger() const {
  return std::ranges::any_of(m_snapshot.player.monsters, [](const PlaySnapshot::Monster& monster) {
    return monster.distance >= kHalfWay || !monster.bossName.empty();
  });
}

// ---- Merging

/// What one more pip on the field is worth to kinds that do something when they are merged, in dice.
static double MergeBonus(VizaType type, int pips) {
  switch (type) {
    case VizaType::Summoner:
      return 0.5 + 0.5 * pips;
    case VizaType::Soul:
    case VizaType::Ninja:
    case VizaType::Rebuilder:
    case VizaType::Medic:
      return 0.8 * pips;
    default:
      return 0;
  }
}

/// Nothing when they cannot be merged. A merge turns two dice into one with a pip more, of any kind.
std::optional<PlayAdvisor::Merge> PlayAdvisor::Weigh(std::size_t from, std::size_t to) const {
  const Die &moved = m_dice[from], &target = m_dice[to];
  if (from == to || moved.type == VizaType::None || target.type == VizaType::None ||
      moved.pips != target.pips)
    return std::nullopt;
  const int pips = moved.pips;
  const double average = AverageValue();
  const double room = FreeSlots() == 0 ? average : 0;
  if (moved.type == VizaType::Joker && target.type != VizaType::Joker)  // becomes like the other
    return Merge{from, to, pips * (ValueOf(target.type) - ValueOf(moved.type))};
  if (moved.type == VizaType::Increment && target.type != VizaType::Increment &&
      pips < Constants::maxDotCount)
    return Merge{from, to, ValueOf(target.type) - pips * ValueOf(moved.type) + room};
  const bool isAnyPartner = moved.type == VizaType::Fusion || target.type == VizaType::Fusion;
  if ((moved.type != target.type && !isAnyPartner) || pips >= Constants::maxDotCount) return std::nullopt;
  const double before = pips * (ValueOf(moved.type) + ValueOf(target.type));
  return Merge{from, to, (pips + 1) * average - before + room + MergeBonus(moved.type, pips) * average};
}

bool PlayAdvisor::MergeBest() {
  std::optional<Merge> best;
  for (std::size_t from = 0; from < m_dice.size(); ++from)
    for (std::size_t to = 0; to < m_dice.size(); ++to)
      if (const auto merge = Weigh(from, to); merge && (!best || merge->gain > best->gain)) best = merge;
  if (!best || best->gain <= 0) return false;
  Do(*best);
  return true;
}

void PlayAdvisor::Do(const Merge& merge) {
  const Die moved = m_dice[merge.from], target = m_dice[merge.to];
  m_actions.push_back({.action = "Merge",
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

/// Merges dice away before what flies at them arrives.
void PlayAdvisor::Dodge() {
  for (const PlaySnapshot::AttackState& attack : m_snapshot.player.attackStates) {
    if (!attack.targetCoord || attack.targetCoord->size() != 2) continue;
    const auto target = std::ranges::find_if(m_dice, [&](const Die& die) {
      return die.row == (*attack.targetCoord)[0] && die.column == (*attack.targetCoord)[1];
    });
    if (target == m_dice.end() || static_cast<int>(m_chance.Below(100)) >= m_handicaps.dodgeProb) continue;
    const auto from = static_cast<std::size_t>(target - m_dice.begin());
    for (std::size_t to = 0; to < m_dice.size(); ++to) {
      if (const auto merge = Weigh(from, to)) {
        Do(*merge);
        break;
      }
    }
  }
}

// ---- Summon points and skills

void PlayAdvisor::UseSkill() {
  const bool isReady = std::ranges::count(m_snapshot.player.skillStates, PlaySnapshot::SkillStateType::Ready,
                                          &PlaySnapshot::SkillState::stateType) > 0;
  if (isReady && IsInDanger()) m_actions.push_back({.action = "UseSkill"});
}

/// The best value for its price; for that it saves, unless monsters come close.
bool PlayAdvisor::SpendBest() {
  const bool isInDanger = IsInDanger();
  const auto isAffordable = [&](int price) { return price <= m_points; };
  double best = 0;
  HandTower* toPowerUp = nullptr;
  if (FreeSlots() > 0 && (!isInDanger || isAffordable(m_summonCost))) best = AverageValue() / m_summonCost;
  for (HandTower& tower : m_hand) {
    if (tower.price <= 0 || (isInDanger && !isAffordable(tower.price))) continue;
    int pips = 0;
    for (const Die& die : m_dice) pips += die.type == tower.type ? die.pips : 0;
    HandTower better = tower;
    ++better.powerUp;
    const auto& constants = TitleData::instance().constants();
    const auto gain = constants.GetDPS(tower.type, tower.classLevel, better.powerUp) -
                      constants.GetDPS(tower.type, tower.classLevel, tower.powerUp);
    const double value = pips * static_cast<double>(gain) / tower.price;
    if (value <= best) continue;
    best = value;
    toPowerUp = &tower;
  }
  if (best <= 0 || !isAffordable(toPowerUp ? toPowerUp->price : m_summonCost)) return false;
  toPowerUp ? PowerUp(*toPowerUp) : Summon();
  return true;
}

void PlayAdvisor::Summon() {
  m_actions.push_back({.action = "Summon"});
  m_points -= m_summonCost;
  m_summonCost += Constants::costIncrementForSummon;
  m_dice.push_back({-1, -1, 1, VizaType::None});
}
void PlayAdvisor::PowerUp(HandTower& tower) {
  m_actions.push_back({.action = "PowerUp", .tower = std::string(NameOf(tower.type))});
  m_points -= tower.price;
  tower.price = 0;  // the next one waits for the next snapshot
}

// ---- Without a thought

void PlayAdvisor::ActAtRandom() {
  std::vector<Merge> merges;
  for (std::size_t from = 0; from < m_dice.size(); ++from)
    for (std::size_t to = 0; to < m_dice.size(); ++to)
      if (const auto merge = Weigh(from, to)) merges.push_back(*merge);
  const std::uint32_t drawn = m_chance.Below(3);
  if (drawn == 0 && !merges.empty()) {
    Do(merges[m_chance.Below(static_cast<std::uint32_t>(merges.size()))]);
  } else if (drawn <= 1 && m_points >= m_summonCost && FreeSlots() > 0) {
    Summon();
  }
}

}  // namespace Viza
