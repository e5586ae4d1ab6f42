#include "battle/core/towers/normal_tower_base.h"

#include "battle/core/battle.h"
#include "rules/constants/battle.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {

std::unique_ptr<NormalTowerBase> NormalTowerBase::Make(VizaType type) {
  auto made = TowerFactory::CreateInstance(type);
  if (made) made->vizaType = type;
  return made;
}

void NormalTowerBase::Init(Player& side, VizaField::Slot& slot, int creationTime, int pips,
                           VizaCreationType why, bool needCreationEffect) {
  slotBuff = &slot.buff;
  SetClassLevel(side.GetVizaClassLevel(vizaType));
  dotCount = pips;
  const float delay = why == VizaCreationType::Summoner ? Constants::summonerCreationDelay
                      : why == VizaCreationType::Growth ? Constants::growthCreationDelay
                                                        : 0;
  waitingCreationTickCount = static_cast<int>(delay / side.battle.secondsPerTick);
  newAngleZ = m_previousTargetAngle = m_cannonAngle = side.IsPlayerSelf() ? 0 : 180.0f;
  TowerBase::Init(side, slot.position, slot.centre, creationTime);
  if (needCreationEffect) SetupCreationEffect(why);
}

void NormalTowerBase::SetupCreationEffect(VizaCreationType why) {
  const auto appear = [this](const char* sound, const char* trigger, const char* effect, float startScale) {
    PlaySound(sound, player->IsPlayerSelf() ? 1 : 0.33f);
    if (trigger) PlayAnimation(trigger);
    if (effect) ShowEffect(effect, centre);
    scale = startScale;
  };
  // One sound for each number of pips
  static constexpr const char* kMergeSounds[] = {"TC_Merge",  "TC_Merge2", "TC_Merge3", "TC_Merge4",
                                                 "TC_Merge5", "TC_Merge6", "TC_Merge7"};
  const char* mergeSound = kMergeSounds[std::clamp(dotCount, 1, 7) - 1];
  constexpr float kSmallScale = 0.05f;
  switch (why) {
    using enum VizaCreationType;
    case Merge:
      return appear(mergeSound, "Merge", "Creation/Merge", 1);
    // The button already plays a sound for the player's own summon.
    case PlayerSummon:
      if (!player->IsPlayerSelf()) PlaySound("TC_Default", 0.33f);
      return PlayAnimation("SummonByPlayer");
    case Summoner:
      return appear("TC_Summoner", nullptr, "Creation/Summoner", 0);
    case Increment:
    case IncrementDouble:
      return appear(mergeSound, nullptr, "Creation/Increment", kSmallScale);
    case ArchitectNoBreak:
    case ArchitectBreak:
      return appear(mergeSound, "Joker", "Creation/Architect", 1);
    case Joker:
      return appear(mergeSound, "Joker", "Creation/Joker", 1);
    case Growth:
      return appear("TC_Default", nullptr, "Creation/Growth", 0);
    case Matrix:
      return appear("TC_Default", "Joker", nullptr, 1);
    case Rebuild:
      return appear("TC_Default", "Joker", "Creation/Rebuild", 1);
    default:
      return appear("TC_Default", nullptr, nullptr, kSmallScale);
  }
}

// ---- Merging

bool NormalTowerBase::IsBasicallyMergeableTo(const NormalTowerBase& target) const {
  const auto isOnBoard =
      [](const NormalTowerBase& viza) {  // the die may have been removed while it was dragged
        return viza.player->VizaField.GetNormalTowerFromSlot(viza.fieldPosition) == &viza;
      };
  return this != &target && isOnBoard(*this) && isOnBoard(target) &&
         (GetBattle().gameType != GameType::Online ||
          (player->IsPlayerSelf() && target.player->IsPlayerSelf())) &&
         IsCreatedAndReady() && target.IsCreatedAndReady() && dotCount == target.dotCount;
}
bool NormalTowerBase::IsMergeableTo(const NormalTowerBase& target) const {
  return IsBasicallyMergeableTo(target) &&
         (Transfusable() || target.Transfusable() || vizaType == target.vizaType) &&
         target.dotCount < Constants::maxDotCount;
}
bool NormalTowerBase::MergeTo(NormalTowerBase& target) {
  if (!IsMergeableTo(target)) return false;
  ActWhileMerge(target);
  player->VizaField.RemoveNormalTower(fieldPosition, VizaCreationType::Merge);
  ActAfterMerge(target);
  player->AddPlayerAction(PlayerActionType::Merge, 0, vizaType,
                          std::array{fieldPosition, target.fieldPosition});
  CheckAndApplyMergeProgress();
  return true;
}
void NormalTowerBase::Growth(VizaCreationType why) {
  player->VizaField.PlaceRandomViza(fieldPosition, std::min(dotCount + 1, Constants::maxDotCount), why);
}

void NormalTowerBase::CheckAndApplyMergeProgress() const { player->MergeCount += 1; }
bool NormalTowerBase::IsDarkened() const {
  return IsPrisoner() || NeedUnmergeableCover || player->IsInactiveStateIfNeeded();
}

// ---- Stats

void NormalTowerBase::SetClassLevel(int level) {
  classLevel = level;
  availableSkills = 0;
  for (const TowerSkill& skill : TowerSkills())
    if (skill.classLevel <= classLevel) availableSkills |= 1u << static_cast<int>(skill.type);
}
int NormalTowerBase::GetTowerPowerUp() const { return player ? player->GetVizaPowerUp(vizaType) : 1; }
int NormalTowerBase::GetVizaInfoPowerUp() const {
  return std::max(player ? player->battle.Player.GetVizaPowerUp(vizaType) : infoPowerUp, 1);
}
int NormalTowerBase::GetBuffedAttackRate() const {
  if (!slotBuff) return 0;
  return static_cast<int>(slotBuff->GetBuff(SlotBuffType::AttackRateUp)) +
         static_cast<int>(100 * player->RowDamageIncreaseRate.At(fieldPosition.x)) +
         static_cast<int>(100 * player->ColumnDamageIncreaseRate.At(fieldPosition.y));
}
bool NormalTowerBase::RollSkill(NormalTowerSkillType skill, float probability) const {
  return HasSkill(skill) && RandomNumberGen::NextDouble() <= double{probability};
}

// ---- Shooting and effects

void NormalTowerBase::Logic() {
  if (!IsCreated()) return;
  if (!IsPrisoner()) LogicSelf();
  LogicCreature();
}

void NormalTowerBase::LogicSelf() {
  if (!GetBattle().GSM->CanTowersShoot()) return;
  const int powerUp = GetTowerPowerUp();
  const float rate = slotBuff->GetBuff(SlotBuffType::SpeedUp) + player->TowerCooltimeDecreaseRate +
                     player->HandCooltimeDecreaseRate.At(player->GetHandSlot(vizaType)) +
                     player->RowCooltimeDecreaseRate.At(fieldPosition.x) +
                     player->ColumnCooltimeDecreaseRate.At(fieldPosition.y);
  const ShotIntervalInputs inputs{GetRealCoolTime(powerUp), rate, dotCount};
  if (inputs != m_intervalInputs) {  // rarely true, so the three divisions are mostly skipped
    m_intervalInputs = inputs;
    m_interval = std::max(Constants::minCoolTime, inputs.coolTime / (1 + rate)) / GetBattle().secondsPerTick /
                 static_cast<float>(dotCount);
  }
  const float interval = m_interval;
  const int shots = CountShotsInThisTick(interval);
  if (shots <= 0) return;
  Monster* monster = SelectMonster();
  const int pipIndex = dotCount == Constants::maxDotCount
                           ? Constants::maxDotCount - 1
                           : static_cast<int>(static_cast<float>(ownTick) / interval) % dotCount;
  for (int shot = 0; shot < shots; ++shot) Fire(pipIndex, monster, powerUp);
}

void NormalTowerBase::Fire(int pipIndex, Monster* monster, int powerUp) {
  if (monster && !IsSilenced()) player->BulletManager.Fire(AimAndCreateBullet(pipIndex, *monster, powerUp));
}

BulletLogic NormalTowerBase::AimAndCreateBullet(int pipIndex, Monster& monster, int powerUp) {
  RotateCannon(monster);
  // Completes the previous rotation at once; OnFrame begins the new one.
  m_cannonAngle = m_previousTargetAngle;
  PlayAnimation("dotFire", pipIndex);
  return {.tower = this,
          .source = centre,
          .muzzleOffset = FirePosition(pipIndex),
          .targetMonster = &monster,
          .powerUp = powerUp,
          .color = vizaType};
}

void NormalTowerBase::Attack(Monster& target, int powerUp) { Strike(target, GetDamage(powerUp)); }
void NormalTowerBase::Strike(Monster& target, Hit hit) const {
  target.Damage(hit.damage, target.FxSpawnWorldPosition(), hit.isCritical, vizaType, player);
}
void NormalTowerBase::AttackSplash(const Monster& target, float reach, float range, int powerUp,
                                   std::int64_t damage) const {
  ShowFireExplosion(target.FxSpawnWorldPosition(), range, powerUp);
  for (Monster* monster : player->MonsterManager.OrderedMonstersByDistance())
    if (monster->IsActive() && (monster->Position() - target.Position()).Length() <= reach)
      Strike(*monster, damage);
}
/// Shows an explosion, but at most 20 per second for all dice together.
void NormalTowerBase::ShowFireExplosion(Vec2 at, float range, int powerUp) const {
  static PerWorld<double> lastExplosionTime(-1);
  const double now = World::Current().GetClock().GameTime();
  if (!GetBattle().cueQueue || now < *lastExplosionTime + 0.05) return;
  *lastExplosionTime = now;
  GetBattle().Show({.kind = Cue::Effect,
                    .name = "Effect/Fire-Explosion",
                    .at = at,
                    .volumeOrScale = range,
                    .number = powerUp});
}
void NormalTowerBase::PlayAttackSound() { PlaySound("Explode", "OppExplode"); }
void NormalTowerBase::ShowSoulUpEffect(int soul, Vec2 at) const {
  GetBattle().Show({.kind = Cue::Number, .name = "Text/GainedSP", .at = at, .number = soul});
}

// ---- Pips and animation

Vec2 NormalTowerBase::DotPosition(int pipIndex) const {
  using Dots = std::array<std::array<Vec2, 6>, 6>;
  static constexpr Dots kWideDots{{
      {{{0, 28}}},
      {{{-28, 0}, {28, 0}}},
      {{{26, 14}, {0, -28}, {-26, 14}}},
      {{{0, 28}, {-28, 0}, {0, -28}, {28, 0}}},
      {{{0, 28}, {26, 14}, {26, -14}, {-26, -14}, {-26, 14}}},
      {{{0, 28}, {26, 14}, {26, -14}, {0, -28}, {-26, -14}, {-26, 14}}},
  }};
  static constexpr Dots kNarrowDots{{
      {{{0, 15}}},
      {{{-15, 0}, {15, 0}}},
      {{{14, 8}, {0, -15}, {-14, 8}}},
      {{{0, 16}, {-16, 0}, {0, -16}, {16, 0}}},
      {{{0, 19}, {16, 9}, {16, -9}, {-16, -9}, {-16, 9}}},
      {{{0, 19}, {16, 9}, {16, -9}, {0, -19}, {-16, -9}, {-16, 9}}},
  }};
  const TowerDotType type = GetTowerDotType();
  if (dotCount == Constants::maxDotCount)
    return {0, type == TowerDotType::Solo ? Constants::PixelToUnit(24) : 0};
  const Dots& dots = type == TowerDotType::Center ? kNarrowDots : kWideDots;
  const Vec2 pixels = dots[static_cast<std::size_t>(dotCount - 1)][static_cast<std::size_t>(pipIndex)];
  return {pixels.x / 192, pixels.y / 192};
}

Vec2 NormalTowerBase::FirePosition(int pipIndex) const {
  if (!HasCannon()) return DotPosition(pipIndex) * scale;
  return (DotPosition(pipIndex) + DirectionFromAngle(m_cannonAngle) * Constants::PixelToUnit(24)) * scale;
}

/// Removes expired buffs such as Silenced, and animates the scale and the cannon.
void NormalTowerBase::OnFrame(float frameTime) {
  vizaBuff.OnFrame(GetBattle().GSM->GameTimestamp());
  if (std::abs(targetScale - scale) > 1e-5f && IsCreatedAndReady())
    scale += (targetScale - scale) * std::clamp(frameTime / Constants::vizaScaleRecoverTime, 0.0f, 1.0f);
  if (!HasCannon()) return;
  m_previousTargetAngle = newAngleZ;
  const float turn = std::remainder(newAngleZ - m_cannonAngle, 360.0f);
  m_cannonAngle += turn * std::clamp(frameTime / 0.1f, 0.0f, 1.0f);
}

}  // namespace Viza
