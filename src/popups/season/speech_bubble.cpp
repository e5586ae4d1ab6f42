/*
 * Fills a bubble with a text or a chest's contents and keeps it beside a target in the scene.
 * Toggle stores the target, activates the bubble, binds the contents, rebuilds the layout and then
 * places the bubble. The placing runs again on each late frame, so the bubble moves with its
 * target and hides once the target is gone or inactive. The chest helpers are static and depend
 * only on the lists passed to them.
 */
#include "popups/season/speech_bubble.h"

#include <algorithm>

#include "core/images/picture_names.h"
#include "engine/format.h"
#include "engine/ui/layout.h"
#include "rules/rewards/shop.h"
#include "texts/rarity_texts.h"
#include "texts/text_formats.h"
#include "texts/towers.h"

namespace Viza {

REGISTER_COMPONENT(SpeechBubble);

static bool IsGuaranteed(const auto& row) { return row.chance >= 100; }

template <class Row>
static const Row* FindRarestGuaranteed(const std::vector<Row>& rows) {
  // Stays null if no row is guaranteed. On equal rarity the first row wins, because only a
  // strictly higher one replaces it.
  const Row* rarest = nullptr;
  for (const Row& row : rows)
    if (IsGuaranteed(row) && (!rarest || row.rarity > rarest->rarity)) rarest = &row;
  return rarest;
}

const ChestViza* SpeechBubble::GetMustTower(const std::vector<ChestViza>& towers) {
  return FindRarestGuaranteed(towers);
}
const ChestKingTower* SpeechBubble::GetMustKingTower(const std::vector<ChestKingTower>& kingTowers) {
  return FindRarestGuaranteed(kingTowers);
}

// Guaranteed rows count towards both ends of the range, the others only towards the maximum. An
// amount of 3 at 100% and one of 2 at 40% give "x3 ~ 5"; if both are guaranteed, the result is
// "x5".
std::string SpeechBubble::GetTowerRangeCount(const std::vector<ChestViza>& towers) {
  int minimum = 0, maximum = 0;
  for (const ChestViza& row : towers) {
    maximum += row.amount;
    if (IsGuaranteed(row)) minimum += row.amount;
  }
  // Without this, an empty list would give "x0".
  if (towers.empty()) return "";
  return minimum == maximum ? Format("x{0}", minimum) : Format("x{0} ~ {1}", minimum, maximum);
}

void SpeechBubble::Toggle(const SceneObject& target, const SpeechBubbleArguments& arguments) {
  // The target is compared too, so a tap on another reward moves an open bubble instead of closing
  // it.
  const bool isOpen = Object().IsSelfActive() && m_target == Ref<const SceneObject>(&target);
  if (isOpen || arguments.type == SpeechBubbleType::None) return Hide();
  m_target = &target;
  Object().SetActive(true);
  Bind(arguments);
  // The new contents can change the balloon's size, which FollowTarget reads, so this has to come
  // between the two calls.
  RebuildLayout(*balloon);
  FollowTarget();
}

void SpeechBubble::Hide() { Object().SetActive(false); }

void SpeechBubble::Bind(const SpeechBubbleArguments& arguments) {
  // ChestInfo without a chest falls back to the description.
  const bool isChest = arguments.type == SpeechBubbleType::ChestInfo && arguments.chestReward;
  descriptionText->Object().SetActive(!isChest);
  descriptionText->text = arguments.description;
  chestInfoObject->SetActive(isChest);
  // Has to be switched on for each chest, because BindChest only switches it off.
  mustObject->SetActive(isChest);
  if (isChest) BindChest(*arguments.chestReward);
}

/// Shows the contents of a chest. If both a king and a tower are guaranteed, only the king is shown as
/// guaranteed.
void SpeechBubble::BindChest(const ChestReward& chest) {
  coinObject->SetActive(chest.coin > 0);
  coinValue->text = Texts::GetCommonInt(chest.coin);
  // A lone tower row is enough if there are king towers too; otherwise it takes at least two rows.
  towerObject->SetActive(chest.towers.size() > (chest.kingTowers.empty() ? 1 : 0));
  towerCount->text = GetTowerRangeCount(chest.towers);
  if (const ChestKingTower* king = GetMustKingTower(chest.kingTowers)) {
    mustTowerIcon->sprite = "currency/crown";
    mustTowerCount->text = Format("x{0}", king->amount);
    mustTowerLabel->text = Texts::kingTowerText();
  } else if (const ChestViza* tower = GetMustTower(chest.towers)) {
    mustTowerIcon->sprite = PictureNames::InFolder("frame", tower->rarity);
    mustTowerCount->text = Format("x{0}", tower->amount);
    mustTowerLabel->text = Texts::GetRarityTower(tower->rarity);
  } else {
    mustObject->SetActive(false);
  }
}

void SpeechBubble::FollowTarget() {
  constexpr float kTargetDistance = 92;  // distance from the target's centre to the tip of the tail
  constexpr float kTailGap = 9;          // distance from the tip of the tail to `balloon`
  // minimum distance between the balloon and the parent's left or right edge
  constexpr float kEdgeMargin = 12;
  if (!m_target || !m_target->IsActiveInScene()) return Hide();
  const SceneObject& parent = *Object().Parent();
  const Box box = parent.LocalBox();
  const Vec2 target = parent.ToWorld().Inverse() * m_target->WorldPosition(), size = balloon->Size();
  // For a balloon 200 high, the space needed above the target's centre is 92 + 9 + 200 = 301. With
  // less than that, the bubble goes below.
  const bool isBelow = target.y + kTargetDistance + kTailGap + size.y > box.y + box.height;
  // A parent 1080 wide and a balloon 600 wide allow (1080 - 600) / 2 - 12 = 228 to either side of
  // the centre. For a balloon too wide to fit, the maximum with 0 keeps the bounds of std::clamp
  // in order and centres the balloon.
  const float side = isBelow ? -1 : 1, maxOffset = std::max(0.0f, (box.width - size.x) / 2 - kEdgeMargin),
              centreX = std::clamp(target.x, box.Centre().x - maxOffset, box.Centre().x + maxOffset);
  // The bubble's own origin lies at the height of the tail's tip; the balloon and the tail are
  // placed relative to it.
  Object().SetLocalPosition({centreX, target.y + side * kTargetDistance});
  balloon->SetLocalPosition({0, side * (kTailGap + size.y / 2)});
  for (const Ref<Image>& tip : {up, down}) {
    tip->Object().SetActive((tip == up) == isBelow);
    // Undoes the clamping, so the tail still points at the target: with the target at 900 and the
    // balloon's centre held at 768, it moves by 132.
    tip->Object().SetLocalPosition({target.x - centreX, side * up->Object().Size().y / 2});
  }
}

}  // namespace Viza
