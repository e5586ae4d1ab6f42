#include <limits>
#include <ranges>

#include "battle/core/battle.h"
#include "battle/core/monsters/monster.h"
#include "battle/ui/field/boss_hit_flash.h"
#include "battle/ui/field/monster_picture.h"
#include "battle/ui/field/pooled_views.h"
#include "core/components/world_number.h"
#include "core/images/picture_names.h"
#include "engine/clock.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/world.h"
#include "rules/constants/battle.h"

namespace Viza {

/// Whether there is enough space to show the monster's hit points. In a crowd the numbers would cover each
/// other, so monsters that are further along the path have priority. A boss only gives way to other bosses.
static bool HasSpaceForHitPoints(const Monster& monster) {
  // Space for a number and for the head of the next monster.
  constexpr float kNumberWidth = 0.42f, kNumberHeight = 0.3f;
  constexpr float kBossFactor = 1.5f;  // factor for bosses, whose numbers are larger
  const bool isBoss = monster.monsterType == MonsterType::Boss;
  const bool isPathHorizontal = std::abs(monster.Direction().x) > std::abs(monster.Direction().y);
  const float neededSpace = (isPathHorizontal ? kNumberWidth : kNumberHeight) * (isBoss ? kBossFactor : 1);
  float nextNumberDistance = std::numeric_limits<float>::max();
  for (const Monster* other :
       std::views::reverse(monster.player->MonsterManager.OrderedMonstersByDistance())) {
    if (other == &monster || other->distance < monster.distance) break;
    if (nextNumberDistance - other->distance < neededSpace || !other->IsActive()) continue;
    if (isBoss && other->monsterType != MonsterType::Boss) continue;
    nextNumberDistance = other->distance;
  }
  return nextNumberDistance - monster.distance >= neededSpace;
}

/// Shows a monster with its hit points on the body and a gauge at its feet. The monster flashes when it is
/// hit. Except for bosses, there are pauses between the flashes, so that players can still recognise the
/// monster.
class MonsterView : public ViewOf<Monster> {
 public:
  void OnEnabled() override {
    m_growth = 0.1f;
    m_flashPhase = -kPauseInFlashDurations;
    m_squeezePhase = m_swellPhase = 0;
    m_shownHp = -1;
    m_hpTextPhase = 0;
    currentGaugeRate = 1;
    m_poolPath = {};
    if (bossFlash) bossFlash->SetNormal();
    if (!bossFlash) SetFlashVisible(false);
  }

  void Show(const Monster& monster) override {
    if (m_poolPath != monster.PoolPath()) SetSprites(monster);
    Object().SetLocalPosition(ToCanvasUnits(monster.Position()));
    Object().depth = -monster.distance;  // monsters that are ahead cover the others
    Object().scale = Vec2{1, 1} * (monster.imageScale * m_growth);
    // Depends on the distance, so that a monster that is held doesn't sway.
    m_walkSqueeze = 0.05f * std::sin(monster.distance * 16);
    if (std::exchange(m_shownHp, monster.HP) != monster.HP) UpdateHpView(monster);
    hpText->SetEnabled(HasSpaceForHitPoints(monster));
    ShowDebuffs(monster.VisibleDebuffs());
  }

  void Play(const Cue& cue) override {
    const std::string_view what = cue.name;
    if (what == "Damaged" && bossFlash) bossFlash->Hit();
    if (what == "Damaged" && !bossFlash && m_flashPhase <= -kPauseInFlashDurations) m_flashPhase = 1;
    if (what == "Hit") m_squeezePhase = 1;
    if (what == "attack" || what == "Heal") m_swellPhase = 1;
  }

  void OnFrame() override {
    const float seconds = World::Current().GetClock().DeltaTime();
    m_growth += (1 - m_growth) * std::min(1.0f, seconds / Constants::monsterScaleRecoverTime);
    if (m_growth > 0.99f) m_growth = 1;
    m_flashPhase = std::max(-kPauseInFlashDurations, m_flashPhase - seconds / 0.12f);
    m_squeezePhase = std::max(0.0f, m_squeezePhase - seconds / 0.2f);
    if (!bossFlash) SetFlashVisible(m_flashPhase > 0);
    AnimateHitPoints(seconds / Constants::monsterAttackedRecoverTime);
    m_swellPhase = std::max(0.0f, m_swellPhase - seconds / 0.5f);
    const float squeeze = 0.2f * m_squeezePhase + m_walkSqueeze,
                swellScale = 1 + 0.35f * std::sin(m_swellPhase * 3.14159265f);
    body->scale = {(1 + squeeze) * swellScale, (1 - squeeze) * swellScale};
  }

 private:
  void SetSprites(const Monster& monster) {
    m_poolPath = monster.PoolPath();
    const std::string name = MonsterPictureName(m_poolPath);
    const bool isOurs = monster.player->IsPlayerSelf();
    picture->sprite = name;
    picture->colour = isOurs ? kWhite : Colour::FromBytes(0xD8, 0xCE, 0xEE);
    flash->sprite = name + "_flash";
    const GameMode mode = monster.player->battle.gameMode;
    if (spawnSideBadge)
      spawnSideBadge->Object().SetActive(mode == GameMode::Battle || mode == GameMode::Mirror);
    if (spawnSideBadge)
      spawnSideBadge->colour = monster.initPlayer == Owner::Player ? kOwnColour : kOpponentColour;
    m_textColour = isOurs ? Colour::FromBytes(0xDC, 0xE4, 0xF4) : Colour::FromBytes(0xCD, 0xC2, 0xE2);
  }

  void SetFlashVisible(bool isOn) {
    flash->Object().SetActive(isOn);
    light->Object().SetActive(isOn);
  }

  void UpdateHpView(const Monster& monster) {
    hpText->SetNumber(monster.HP);
    const auto left = static_cast<float>(static_cast<double>(monster.HP) /
                                         static_cast<double>(std::max(monster.fullHP, std::int64_t{1})));
    targetGaugeRate = std::clamp(left, 0.0f, 1.0f);
    if (targetGaugeRate < 1) m_hpTextPhase = 1;
  }
  void AnimateHitPoints(float part) {
    part = std::min(1.0f, part);
    m_hpTextPhase -= m_hpTextPhase * part;
    hpText->Object().scale = {1 + 0.1f * m_hpTextPhase, 1 + 0.4f * m_hpTextPhase};
    hpText->colour = Mix(m_textColour, kWhite, m_hpTextPhase);
    currentGaugeRate += (targetGaugeRate - currentGaugeRate) * part;
    greenSprite->Object().scale.x = currentGaugeRate;
    const float missing = (1 - currentGaugeRate) * greenSprite->sprite.Size().x / 2;
    greenSprite->Object().SetLocalPosition({-missing, 0});
  }

  void ShowDebuffs(const MonsterDebuff& marks) {
    if (std::exchange(m_shownDebuffs, marks) == marks) return;
    using enum DebuffEffectType;
    const int ice = marks.IsShown(Ice3) ? 3 : marks.IsShown(Ice2) ? 2 : marks.IsShown(Ice1) ? 1 : 0;
    iceCover->Object().SetActive(ice > 0);
    if (ice > 0) iceCover->sprite = "debuff/ice" + std::to_string(ice);
    virus->SetActive(marks.IsShown(Virus));
    std::size_t next = 0;
    for (const DebuffEffectType type : {Stun, Paralysis, Poison, Virus, Weak, Dead}) {
      if (next == debuffIcons.size() || !marks.IsShown(type)) continue;
      debuffIcons[next]->sprite = PictureNames::InFolder("debuff", type);
      debuffIcons[next++]->Object().SetActive(true);
    }
    for (; next < debuffIcons.size(); ++next) debuffIcons[next]->Object().SetActive(false);
  }

  Ref<SceneObject> body, virus;
  Ref<SpriteRenderer> picture, flash, light, iceCover;
  Ref<BossHitFlash> bossFlash;      // null if the monster isn't a boss
  Ref<SpriteRenderer> greenSprite;  // the filled part of the gauge
  std::vector<Ref<SpriteRenderer>> debuffIcons;
  Ref<WorldNumber> hpText;
  /// Colour of the side where the monster first appeared; bosses have none.
  Ref<SpriteRenderer> spawnSideBadge;
  static constexpr float kPauseInFlashDurations = 2;  // a flash takes 1
  static constexpr Colour kOwnColour = Colour::FromBytes(0x4F, 0xC3, 0xFF),
                          kOpponentColour = Colour::FromBytes(0xFF, 0x4D, 0x6D);

  std::string_view m_poolPath;
  std::int64_t m_shownHp = -1;
  MonsterDebuff m_shownDebuffs;
  float m_growth = 1, m_walkSqueeze = 0;
  // Animations of the flash, the squeezing, the swelling and the hit points. Each value is set to 1 when its
  // animation starts, and then falls.
  float m_flashPhase = 0, m_squeezePhase = 0, m_swellPhase = 0, m_hpTextPhase = 0;
  float currentGaugeRate = 1, targetGaugeRate = 1;
  Colour m_textColour;
  COMPONENT(MonsterView, Component, body, virus, picture, flash, light, bossFlash, greenSprite, iceCover,
            debuffIcons, hpText, spawnSideBadge)
};
REGISTER_COMPONENT(MonsterView);

}  // namespace Viza
