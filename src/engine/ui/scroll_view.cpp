#include "engine/ui/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/clock.h"
#include "engine/draw/camera.h"
#include "engine/draw/clip_area.h"
#include "engine/ui/touch_area.h"
#include "engine/world.h"

namespace Engine {

REGISTER_COMPONENT(ScrollView);

static constexpr float kFriction = 2.6f;  // per second, speed is multiplied by e^-kFriction
static constexpr float kSpring = 14;      // how strongly the ends pull the content back
static constexpr float kGoalPull = 12;
static constexpr float kPull = 110;  // releasing the content this far beyond an end raises onPullReleased
static constexpr float kNotch = 260;
static constexpr float kSlow = 12, kNear = 0.5f;  // lower speeds and shorter distances count as zero

void ScrollView::OnCreated() {
  if (!content) content = Object().Child(0);
  if (!content) {
    content = &Object().AddChild("Content");
    content->GetRect().anchorMin = {0, 0};
    content->GetRect().anchorMax = {1, 1};
  }
  Object().GetOrAdd<ClipArea>();
  Object().GetOrAdd<TouchArea>();  // also receives touches between the rows
  Rect& rect = content->GetRect();
  if (horizontal) {
    rect.anchorMin.x = rect.anchorMax.x = rect.pivot.x = 0;
  } else {
    rect.anchorMin.y = rect.anchorMax.y = rect.pivot.y = 1;
  }
}

void ScrollView::OnDisabled() {
  m_isDragged = false;
  m_velocity = 0;
  m_goal.reset();
  Place(std::clamp(Position(), 0.0f, Limit()));
}

float ScrollView::Position() const {
  const Vec2 at = content->GetRect().position;
  return horizontal ? -at.x : at.y;
}
float ScrollView::PositionOf(const SceneObject& object) const {
  const auto start = [](const Box& box) { return Vec2{box.x, box.y + box.height}; };
  const Vec2 at = content->ToWorld().Inverse() * (object.ToWorld() * start(object.LocalBox()));
  const Vec2 away = at - start(content->LocalBox());
  return horizontal ? away.x : -away.y;
}
void ScrollView::Place(float position) {
  Vec2& at = content->GetRect().position;
  (horizontal ? at.x : at.y) = horizontal ? -position : position;
}
void ScrollView::SetPosition(float position) {
  Place(position);
  m_before = position;
  m_velocity = 0;
  m_goal.reset();
}
void ScrollView::GlideTo(float position) {
  m_velocity = 0;
  m_goal = position;
}
void ScrollView::Shift(float by) {
  Place(Position() + by);
  m_before += by;
  if (m_goal) *m_goal += by;
}

float ScrollView::Beyond() const {
  const float position = Position();
  return position < 0 ? position : std::max(0.0f, position - Limit());
}

// ---- Fingers and the wheel

void ScrollView::OnDragPossible(PointerEvent&) {  // pressing stops the movement
  m_velocity = 0;
  m_goal.reset();
}
bool ScrollView::WantsDrag(const PointerEvent& event) const {
  const Vec2 way = event.position - event.pressPosition;
  return horizontal == (std::abs(way.x) > std::abs(way.y));
}
void ScrollView::OnDragBegin(PointerEvent&) {
  m_isDragged = true;
  m_before = Position();
}

void ScrollView::OnDragMove(PointerEvent& event) {
  if (!m_isDragged) return;
  const Camera& camera = Camera::Main();
  const Vec2 way = camera.ScreenToObject(event.position, Object()) -
                   camera.ScreenToObject(event.position - event.delta, Object());
  float by = horizontal ? -way.x : way.y;
  // Beyond an end, the content follows the finger less and less.
  if (const float beyond = Beyond(); beyond * by > 0)
    by *= 0.5f * std::max(0.0f, 1 - 2 * std::abs(beyond) / std::max(1.0f, ViewLength()));
  Place(Position() + by);
}

void ScrollView::OnDragEnd(PointerEvent&) {
  if (!m_isDragged) return;
  m_isDragged = false;
  if (const float beyond = Beyond(); std::abs(beyond) >= kPull) onPullReleased.Raise(beyond < 0 ? 1 : -1);
}

/// Scrolls the content. Turning the wheel further at an end counts as a pull, unless the whole content is
/// visible.
void ScrollView::OnWheelTurned(float notches) {
  if (m_isDragged) return;  // otherwise the content would move when the finger is lifted
  const float wanted = m_goal.value_or(Position()) - notches * kNotch;
  const float goal = std::clamp(wanted, 0.0f, Limit());
  const bool isAtEnd = goal != wanted && std::abs(goal - Position()) < kNear;
  GlideTo(goal);
  if (isAtEnd && Limit() > 0) onPullReleased.Raise(notches > 0 ? 1 : -1);
}

// ---- Each frame

void ScrollView::OnLateFrame() {
  const float seconds = World::Current().GetClock().FrameTime();
  if (seconds > 0) {
    if (m_isDragged) {
      Follow(seconds);
    } else if (m_goal) {
      const float goal = std::clamp(*m_goal, 0.0f, Limit()), left = goal - Position();
      const bool isThere = std::abs(left) < kNear;
      Place(isThere ? goal : goal - left * std::exp(-kGoalPull * seconds));
      if (isThere) m_goal.reset();
    } else if (Beyond() != 0) {
      SpringBack(seconds);
    } else if (m_velocity != 0) {
      Glide(seconds);
    }
  }
  m_before = Position();
}

/// Measures the speed of the dragged content. After the release, the content continues at this speed. The
/// value is smoothed, because single frames vary.
void ScrollView::Follow(float seconds) {
  const float now = (Position() - m_before) / seconds;
  m_velocity += (now - m_velocity) * std::min(1.0f, 14 * seconds);
}

void ScrollView::Glide(float seconds) {
  m_velocity *= std::exp(-kFriction * seconds);
  if (std::abs(m_velocity) < kSlow) m_velocity = 0;
  Place(Position() + m_velocity * seconds);
}

/// Pulls the content back from beyond an end, like a spring without oscillation. The result is exact for any
/// length of a frame.
void ScrollView::SpringBack(float seconds) {
  const float beyond = Beyond(), end = Position() - beyond;
  const float pull = m_velocity + kSpring * beyond, fade = std::exp(-kSpring * seconds);
  const float left = (beyond + pull * seconds) * fade;
  m_velocity = (m_velocity - kSpring * pull * seconds) * fade;
  const bool isOver = left * beyond <= 0 || (std::abs(left) < kNear && std::abs(m_velocity) < kSlow);
  if (isOver) m_velocity = 0;
  Place(isOver ? end : end + left);
}

}  // namespace Engine
