/*
 * Opens a balloon whose tail points at a target, and closes it again. Show fills in the texts,
 * measures the balloon and calls PointAt, which places the panel where Locate tells it. From then
 * on, OnFrame closes it on scrolling, on a touch outside or when the topmost popup changes, while
 * OnLateFrame points it anew at its target. Positions arrive as fractions of the viewport and
 * become canvas units in PointAt.
 */
#include "widgets/common_tooltip.h"

#include <algorithm>

#include "core/popups/popup_component.h"
#include "core/scenes/spotlight.h"
#include "engine/draw/camera.h"
#include "engine/stage.h"
#include "engine/ui/input.h"
#include "engine/ui/layout.h"
#include "rules/rewards/reward_type.h"
#include "texts/reward_type_extensions.h"

namespace Viza {

REGISTER_COMPONENT(CommonTooltip);

static constexpr float kTailLength = 66;  // includes the gap between its tip and the middle of the target

std::string SimpleCommonTooltipArgs::RewardName() const {
  return std::string(RewardTypeExtensions::ToName(_type));
}
std::string SimpleCommonTooltipArgs::RewardDescription() const {
  return std::string(RewardTypeExtensions::ToDesc(_type));
}

void CommonTooltip::OnCreated() {
  m_canvas = Object().Get<Canvas>();
  SetActive(false);
  World::Current().GetStage().activeSceneChanged.Add(this, [this] { SetActive(false); });
}

/// The id of the topmost popup, or 0.
static int TopPopupID() {
  const BaseScene* scene = Spotlight::sceneCommand();
  const Popup* popup = scene ? scene->GetCurrentPopup() : nullptr;
  return popup ? popup->ComponentID : 0;
}

void CommonTooltip::SetActive(bool show) {
  panel->SetActive(show);
  m_shown = show;
}

// Puts the canvas one step above the topmost popup or, if there is none, above the scene's own
// canvas. Without a scene, the order stays as it was.
void CommonTooltip::SetCanvasOrder() {
  const BaseScene* scene = Spotlight::sceneCommand();
  if (!scene) return;
  const Popup* popup = scene->GetCurrentPopup();
  SetCanvasOrder((popup ? popup->GetOrder() : scene->CanvasSortingOrder()) + 1);
}

static Vec2 GetViewportPosition(const SceneObject& target) {
  return Camera::Main().WorldToViewport(target.ToWorld() * target.LocalBox().Centre());
}

void CommonTooltip::Show(const SceneObject& target, const ICommonTooltipArgs& args,
                         std::optional<bool> isUp) {
  Show(GetViewportPosition(target), args, isUp);
  // The other overload clears m_target, so it must be set afterwards.
  m_target = &target;
}

void CommonTooltip::Show(Vec2 viewport, const ICommonTooltipArgs& args, std::optional<bool> isUp) {
  SetActive(false);  // restarts the animation if the tooltip is already open
  SetActive(true);
  SetCanvasOrder();
  m_popupID = TopPopupID();
  m_target.reset();
  m_tailPointsUp = isUp;
  titleLabel->text = args.RewardName();
  descLabel->text = args.RewardDescription();
  descLabel->Object().SetActive(!args.RewardDescription().empty());
  // The new texts change the balloon's size, so the layout must be rebuilt before the size is
  // read.
  RebuildLayout(*balloon);
  // Leaves room for a tail at both ends, so the size is the same whichever tail is shown. A
  // balloon 200 high gives a panel of 200 + 2 * 66 = 332.
  panel->SetSize(balloon->Size() + Vec2{0, 2 * kTailLength});
  PointAt(viewport);
}

void CommonTooltip::PointAt(Vec2 viewport) {
  const Vec2 screen = m_canvas->Object().Size();
  const PanelPosition place = Locate(viewport * screen, panel->Size(), screen, m_tailPointsUp);
  panel->GetOrAddRect().position = place.foot;
  for (const Ref<Image>& tail : {up, down}) tail->Object().GetOrAddRect().position.x = place.tailOffset;
  up->Object().SetActive(place.tailPointsUp);
  down->Object().SetActive(!place.tailPointsUp);
}

// Example with the default margins: on a screen of 1000 by 2000, a panel of 400 by 332 for a
// target at (100, 1000) gets its foot at (200, 1000). It moves right to stay inside, and is above
// the target because 1000 is less than 2000 - (332 + 150) = 1518. The tail is 100 from the left
// edge, still in line with the target.
CommonTooltip::PanelPosition CommonTooltip::Locate(Vec2 target, Vec2 balloon, Vec2 screen,
                                                   std::optional<bool> isUp) const {
  PanelPosition place;
  const float half = balloon.x / 2;
  // For a panel wider than the screen, std::max keeps the upper limit from falling below the lower
  // one, for which std::clamp is undefined.
  place.foot.x = std::clamp(target.x, half, std::max(half, screen.x - half));
  place.tailPointsUp = isUp.value_or(target.y >= screen.y - (balloon.y + screenMarginTop));
  const float foot = place.tailPointsUp ? target.y - balloon.y : target.y;
  // If `isUp` demands a side without enough space, this moves the panel back inside, even over the
  // target.
  place.foot.y = std::clamp(foot, 0.0f, std::max(0.0f, screen.y - balloon.y));
  place.tailOffset = std::clamp(target.x - place.foot.x + half, innerMargin, balloon.x - innerMargin);
  return place;
}

bool CommonTooltip::IsTouchedOutside() const {
  const Input& input = CurrentInput();
  const auto isOutside = [&](Vec2 at) {
    // Tests the balloon and not the panel, so the room left for the tails counts as outside.
    return !balloon->LocalBox().Contains(Camera::Main().ScreenToObject(at, *balloon));
  };
  if (!input.usesTouch) return input.primaryPressed && isOutside(input.mouse);
  return std::ranges::any_of(input.touches,
                             [&](const Touch& touch) { return touch.began && isOutside(touch.position); });
}

void CommonTooltip::OnFrame() {
  const bool isScrolling = CurrentInput().wheel != 0;
  if (m_shown && (isScrolling || IsTouchedOutside() || TopPopupID() != m_popupID)) SetActive(false);
}

/// Returns whether at least a part of the target is inside the window.
static bool IsPartlyInWindow(const SceneObject& target, Vec2 viewport) {
  const Vec2 nearest{std::clamp(viewport.x, 0.0f, 1.0f), std::clamp(viewport.y, 0.0f, 1.0f)};
  // A centre inside the window is unchanged by the clamping. Otherwise, the window's point nearest
  // to the centre must lie in the target's box.
  return nearest == viewport ||
         target.LocalBox().Contains(Camera::Main().ScreenToObject(nearest * ScreenSize(), target));
}

/// Follows the target, which moves when a list scrolls by itself or the window is resized.
void CommonTooltip::OnLateFrame() {
  if (!m_shown || !m_target) return;
  const Ref<const SceneObject>& target = *m_target;
  // A target that was set but is now null or inactive closes the tooltip, whereas one opened for a
  // position has no target and stays in place.
  if (!target || !target->IsActiveInScene()) return SetActive(false);
  const Vec2 viewport = GetViewportPosition(*target);
  IsPartlyInWindow(*target, viewport) ? PointAt(viewport) : SetActive(false);
}

void CommonTooltip::Preview() { Show({0.2f, 0.5f}, SimpleCommonTooltipArgs::Create(RewardType::Coin, 500)); }

}  // namespace Viza
