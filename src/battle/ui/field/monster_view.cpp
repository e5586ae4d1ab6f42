#include <limits>
#include <ranges>

#include "battle/core/battle.h"
#include "battle/core/monsters/monster.h"
#include "battle/ui/field/boss_hit_flash.h"
#include "battle/ui/field/monster_picture.h"
#include "battle/ui/field/pooled_views.h"
#include "core/components/world_text.h"
#include "core/images/picture_names.h"
#include "engine/clock.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/world.h"
#include "rules/constants/battle.h"

namespace Viza {

/// Whether there is enough space to show the monster's hit points. In a crowd the numbers would cover each
/// other, so monsters that are further along the path have priority. A boss only gives way to other bosses.
static bool HasRoomForNumber(const Monster& monster) {
  constexpr float kWide = 0.42f, kHigh = 0.3f;  // space for a number and for the head of the next monster
  constexpr float kLarger = 1.5f;               // factor for bosses, whose numbers are larger
  const bool isBoss = monster.monsterType == MonsterType::Boss;
  const bool isAcross = std::abs(monster.Direction().x) > std::abs(monster.Direction().y);
  const float room = (isAcross ? kWide : kHigh) * (isBoss ? kLarger : 1);
  const Player& gate = monster.PathOwner();
  float taken = std::numeric_limits<float>::max();
  for (const Monster* other :
       std::views::reverse(monster.player->MonsterManager.OrderedMonstersByDistance())) {
    if (other == &monster || other->distance < monster.distance) break;
    if (taken - other->distance < room || !other->IsActive()) continue;
    if (isBoss && other->monsterType != MonsterType::Boss) continue;
    if (other->IsOnPathOf(gate, monster.distance)) taken = other->distance;
  }
  return taken - monster.distance >= room;
}

/// Shows a monster with its hit points on the body and a gauge at its feet. The monster flashes when it is
/// hit. Except for bosses, there are pauses between the flashes, so that players can still recognise the
/// monster.
class MonsterView : public ViewOf<Monster> {
 public:
  void OnEnabled() override {
    m_size = 0.1f;
    m_hit = -kRest;
    m_blow = m_deed = 0;
    m_shown = -1;
    m_answer = 0;
    currentGaugeRate = 1;
    m_path = {};
    if (bossFlash) bossFlash->SetNormal();
    if (!bossFlash) ShowFlash(false);
  }

  void Show(const Monster& monster) override {
    if (m_path != monster.PoolPath()) Dress(monster);
    Object().SetLocalPosition(Pixels(monster.Position()));
    Object().depth = -monster.distance;  // monsters that are ahead cover the others
    Object().scale = Vec2{1, 1} * (monster.bodySize * m_size);
    // Depends on the distance, so that a monster that is held doesn't sway.
    m_sway = 0.05f * std::sin(monster.distance * 16);
    if (std::exchange(m_shown, monster.HP) != monster.HP) UpdateHpView(monster);
    hpText->SetEnabled(HasRoomForNumber(monster));
    ShowMarks(monster.Marks());
  }

  void Play(const Cue& cue) override {
    const std::string_view what = cue.name;
    if (what == "Damaged" && bossFlash) bossFlash->Hit();
    if (what == "Damaged" && !bossFlash && m_hit <= -kRest) m_hit = 1;
    if (what == "Hit") m_blow = 1;
    if (what == "attack" || what == "Heal") m_deed = 1;
  }

  void OnFrame() override {
    const float seconds = World::Current().GetClock().FrameTime();
    m_size += (1 - m_size) * std::min(1.0f, seconds / Constants::monsterScaleRecoverTime);
    if (m_size > 0.99f) m_size = 1;
    m_hit = std::max(-kRest, m_hit - seconds / 0.12f);
    m_blow = std::max(0.0f, m_blow - seconds / 0.2f);
    if (!bossFlash) ShowFlash(m_hit > 0);
    RecoverFromHit(seconds / Constants::monsterAttackedRecoverTime);
    m_deed = std::max(0.0f, m_deed - seconds / 0.5f);
    const float squeezed = 0.2f * m_blow + m_sway, swollen = 1 + 0.35f * std::sin(m_deed * 3.14159265f);
    body->scale = {(1 + squeezed) * swollen, (1 - squeezed) * swollen};
  }

 private:
  void Dress(const Monster& monster) {
    m_path = monster.PoolPath();
    const std::string name = MonsterPicture(m_path);
    const bool isOurs = monster.player->IsPlayerSelf();
    picture->sprite = name;
    picture->colour = isOurs ? kWhite : Colour::Bytes(0xD8, 0xCE, 0xEE);
    flash->sprite = name + "_flash";
    const GameMode mode = monster.player->battle.gameMode;
    if (badge) badge->Object().SetActive(mode == GameMode::Battle || mode == GameMode::Mirror);
    if (badge) badge->colour = monster.initPlayer == Owner::Player ? kOurs : kTheirs;
    m_textColour = isOurs ? Colour::Bytes(0xDC, 0xE4, 0xF4) : Colour::Bytes(0xCD, 0xC2, 0xE2);
  }

  void ShowFlash(bool isOn) {
    flash->Object().SetActive(isOn);
    light->Object().SetActive(isOn);
  }

  void UpdateHpView(const Monster& monster) {
    hpText->SetNumber(monster.HP);
    const auto left = static_cast<float>(static_cast<double>(monster.HP) /
                                         static_cast<double>(std::max(monster.fullHP, std::int64_t{1})));
    targetGaugeRate = std::clamp(left, 0.0f, 1.0f);
    if (targetGaugeRate < 1) m_answer = 1;
  }
  void RecoverFromHit(float part) {
    part = std::min(1.0f, part);
    m_answer -= m_answer * part;
    hpText->Object().scale = {1 + 0.1f * m_answer, 1 + 0.4f * m_answer};
    hpText->colour = Mix(m_textColour, kWhite, m_answer);
    currentGaugeRate += (targetGaugeRate - currentGaugeRate) * part;
    greenSprite->Object().scale.x = currentGaugeRate;
    const float missing = (1 - currentGaugeRate) * greenSprite->sprite.Size().x / 2;
    greenSprite->Object().SetLocalPosition({-missing, 0});
  }

  void ShowMarks(const MonsterDebuff& marks) {
    if (std::exchange(m_marks, marks) == marks) return;
    using enum DebuffEffectType;
    const int ice = marks.IsShown(Ice3) ? 3 : marks.IsShown(Ice2) ? 2 : marks.IsShown(Ice1) ? 1 : 0;
    iceCover->Object().SetActive(ice > 0);
    if (ice > 0) iceCover->sprite = "debuff/ice" + std::to_string(ice);
    virus->SetActive(marks.IsShown(Virus));
    std::size_t next = 0;
    for (const DebuffEffectType type : {Stun, Paralysis, Poison, Virus, Weak, Dead}) {
      if (next == signs.size() || !marks.IsShown(type)) continue;
      signs[next]->sprite = PictureNames::Named("debuff", type);
      signs[next++]->Object().SetActive(true);
    }
    for (; next < signs.size(); ++next) signs[next]->Object().SetActive(false);
  }

  Ref<SceneObject> body, virus;
  Ref<SpriteRenderer> picture, flash, light, iceCover;
  Ref<BossHitFlash> bossFlash;             // null if the monster isn't a boss
  Ref<SpriteRenderer> greenSprite;         // the filled part of the gauge
  std::vector<Ref<SpriteRenderer>> signs;  // icons of its debuffs
  Ref<WorldText> hpText;

  Ref<SpriteRenderer> badge;  // colour of the side where the monster first appeared; bosses have none
  static constexpr float kRest = 2;
  static constexpr Colour kOurs = Colour::Bytes(0x4F, 0xC3, 0xFF), kTheirs = Colour::Bytes(0xFF, 0x4D, 0x6D);

  std::string_view m_path;
  std::int64_t m_shown = -1;
  MonsterDebuff m_marks;
  float m_size = 1, m_sway = 0;
  // Animations of the flash, the squeezing, the swelling and the hit points. Each value is set to 1 when its
  // animation starts, and then falls.
  float m_hit = 0, m_blow = 0, m_deed = 0, m_answer = 0;
  float currentGaugeRate = 1, targetGaugeRate = 1;
  Colour m_textColour;
  COMPONENT(MonsterView, Component, body, virus, picture, flash, light, bossFlash, greenSprite, iceCover,
            signs, hpText, badge)
};
REGISTER_COMPONENT(MonsterView);

}  // namespace Viza
