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
static constexpr float kSpringRate = 14;  // how strongly the ends pull the content back
static constexpr float kGlideRate = 12;
// Releasing the content this far beyond an end raises onOverscrolled.
static constexpr float kMinPullDistance = 110;
static constexpr float kDistancePerWheelNotch = 260;
// Lower speeds and shorter distances count as zero.
static constexpr float kMinSpeed = 12, kMinDistance = 0.5f;

void ScrollView::OnCreated() {
  if (!content) content = Object().Child(0);
  if (!content) {
    content = &Object().AddChild("Content");
    content->GetOrAddRect().anchorMin = {0, 0};
    content->GetOrAddRect().anchorMax = {1, 1};
  }
  Object().GetOrAdd<ClipArea>();
  Object().GetOrAdd<TouchArea>();  // also receives touches between the rows
  Rect& rect = content->GetOrAddRect();
  if (horizontal) {
    rect.anchorMin.x = rect.anchorMax.x = rect.pivot.x = 0;
  } else {
    rect.anchorMin.y = rect.anchorMax.y = rect.pivot.y = 1;
  }
}

void ScrollView::OnDisabled() {
  m_isDragged = false;
  m_velocity = 0;
  m_glideTarget.reset();
  MoveContentTo(std::clamp(Position(), 0.0f, MaxPosition()));
}

float ScrollView::Position() const {
  const Vec2 at = content->GetOrAddRect().position;
  return horizontal ? -at.x : at.y;
}
float ScrollView::PositionOf(const SceneObject& object) const {
  const auto start = [](const Box& box) { return Vec2{box.x, box.y + box.height}; };
  const Vec2 at = content->ToWorld().Inverse() * (object.ToWorld() * start(object.LocalBox()));
  const Vec2 away = at - start(content->LocalBox());
  return horizontal ? away.x : -away.y;
}
void ScrollView::MoveContentTo(float position) {
  Vec2& at = content->GetOrAddRect().position;
  (horizontal ? at.x : at.y) = horizontal ? -position : position;
}
void ScrollView::SetPosition(float position) {
  MoveContentTo(position);
  m_lastPosition = position;
  m_velocity = 0;
  m_glideTarget.reset();
}
void ScrollView::GlideTo(float position) {
  m_velocity = 0;
  m_glideTarget = position;
}
void ScrollView::ShiftContent(float by) {
  MoveContentTo(Position() + by);
  m_lastPosition += by;
  if (m_glideTarget) *m_glideTarget += by;
}

float ScrollView::DistanceBeyondEnd() const {
  const float position = Position();
  return position < 0 ? position : std::max(0.0f, position - MaxPosition());
}

// ---- Fingers and the wheel

void ScrollView::OnDragPossible(PointerEvent&) {  // pressing stops the movement
  m_velocity = 0;
  m_glideTarget.reset();
}
bool ScrollView::WantsDrag(const PointerEvent& event) const {
  const Vec2 offset = event.position - event.pressPosition;
  return horizontal == (std::abs(offset.x) > std::abs(offset.y));
}
void ScrollView::OnDragBegin(PointerEvent&) {
  m_isDragged = true;
  m_lastPosition = Position();
}

void ScrollView::OnDragMove(PointerEvent& event) {
  if (!m_isDragged) return;
  const Camera& camera = Camera::Main();
  const Vec2 offset = camera.ScreenToObject(event.position, Object()) -
                      camera.ScreenToObject(event.position - event.delta, Object());
  float by = horizontal ? -offset.x : offset.y;
  // Beyond an end, the content follows the finger less and less.
  if (const float beyond = DistanceBeyondEnd(); beyond * by > 0)
    by *= 0.5f * std::max(0.0f, 1 - 2 * std::abs(beyond) / std::max(1.0f, ViewLength()));
  MoveContentTo(Position() + by);
}

void ScrollView::OnDragEnd(PointerEvent&) {
  if (!m_isDragged) return;
  m_isDragged = false;
  if (const float beyond = DistanceBeyondEnd(); std::abs(beyond) >= kMinPullDistance)
    onOverscrolled.Raise(beyond < 0 ? 1 : -1);
}

/// Scrolls the content. Turning the wheel further at an end counts as a pull, unless the whole content is
/// visible.
void ScrollView::OnWheelTurned(float notches) {
  if (m_isDragged) return;  // otherwise the content would move when the finger is lifted
  const float wanted = m_glideTarget.value_or(Position()) - notches * kDistancePerWheelNotch;
  const float goal = std::clamp(wanted, 0.0f, MaxPosition());
  const bool isAtEnd = goal != wanted && std::abs(goal - Position()) < kMinDistance;
  GlideTo(goal);
  if (isAtEnd && MaxPosition() > 0) onOverscrolled.Raise(notches > 0 ? 1 : -1);
}

// ---- Each frame

void ScrollView::OnLateFrame() {
  const float seconds = World::Current().GetClock().DeltaTime();
  if (seconds > 0) {
    if (m_isDragged) {
      UpdateDragVelocity(seconds);
    } else if (m_glideTarget) {
      const float goal = std::clamp(*m_glideTarget, 0.0f, MaxPosition()), remaining = goal - Position();
      const bool hasArrived = std::abs(remaining) < kMinDistance;
      MoveContentTo(hasArrived ? goal : goal - remaining * std::exp(-kGlideRate * seconds));
      if (hasArrived) m_glideTarget.reset();
    } else if (DistanceBeyondEnd() != 0) {
      SpringBack(seconds);
    } else if (m_velocity != 0) {
      ApplyMomentum(seconds);
    }
  }
  m_lastPosition = Position();
}

/// Measures the speed of the dragged content. After the release, the content continues at this speed. The
/// value is smoothed, because single frames vary.
void ScrollView::UpdateDragVelocity(float seconds) {
  const float now = (Position() - m_lastPosition) / seconds;
  m_velocity += (now - m_velocity) * std::min(1.0f, 14 * seconds);
}

void ScrollView::ApplyMomentum(float seconds) {
  m_velocity *= std::exp(-kFriction * seconds);
  if (std::abs(m_velocity) < kMinSpeed) m_velocity = 0;
  MoveContentTo(Position() + m_velocity * seconds);
}

/// Pulls the content back from beyond an end, like a spring without oscillation. The result is exact for any
/// length of a frame.
void ScrollView::SpringBack(float seconds) {
  const float beyond = DistanceBeyondEnd(), end = Position() - beyond;
  const float pull = m_velocity + kSpringRate * beyond, fade = std::exp(-kSpringRate * seconds);
  const float remaining = (beyond + pull * seconds) * fade;
  m_velocity = (m_velocity - kSpringRate * pull * seconds) * fade;
  const bool isOver =
      remaining * beyond <= 0 || (std::abs(remaining) < kMinDistance && std::abs(m_velocity) < kMinSpeed);
  if (isOver) m_velocity = 0;
  MoveContentTo(isOver ? end : end + remaining);
}

}  // namespace Engine
