/*
 * Connects the animator component to an AnimatorPlayer, which holds the playback state and the
 * parameter values. A changed parameter queues the animator, so that it can react without waiting
 * for its next regular update. OnAnimate() advances all layers, writes the values to the scene and
 * only then runs the due actions, because these can deactivate or destroy the object or replace
 * the controller. Methods that still need the player during such steps hold their own shared_ptr
 * to it.
 */
#include "engine/motion/animator.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/motion/animator_player.h"
#include "engine/world.h"

namespace Engine {

REGISTER_COMPONENT(Animator);

using Data = AnimatorData;

/// An animator that was enabled or whose parameters have changed. UpdateChangedAnimators() advances it.
struct ChangedAnimator {
  Ref<Animator> animator;
  // Stored next to the animator, so that its flag can be cleared even if the animator is gone or
  // has another player by now.
  std::shared_ptr<AnimatorPlayer> player;
};
static PerWorld<std::vector<ChangedAnimator>> s_changedAnimators;

static void ScheduleUpdate(Animator& animator, const std::shared_ptr<AnimatorPlayer>& player) {
  // A set `needsUpdate` means that the player is queued already, so several changes in a row add
  // only one entry.
  if (!std::exchange(player->needsUpdate, true)) s_changedAnimators->push_back({&animator, player});
}

/// Advances each animator in `s_changedAnimators` only once, so that two animators that keep changing each
/// other can't block the frame.
void UpdateChangedAnimators() {
  // The list is emptied before the loop. Animators that are queued while it runs go into the new
  // list and wait for the next call.
  for (const ChangedAnimator& one : std::exchange(*s_changedAnimators, {}))
    if (std::exchange(one.player->needsUpdate, false) && one.animator && one.animator->IsActiveAndEnabled())
      CatchAndLog("frame call", [&] { one.animator->OnAnimate(); });
}

Animator::Animator() = default;
Animator::~Animator() = default;

/// Returns the AnimatorPlayer, which is created at first use, or null if there is no controller.
AnimatorPlayer* Animator::GetOrCreatePlayer() const {
  if (!m_player && controller.data) m_player = std::make_shared<AnimatorPlayer>(controller.data);
  return m_player.get();
}

void Animator::SetController(std::string_view name) {
  // This can throw, so it comes before anything is changed.
  AnimatorController found = AnimatorController::FromText(name);
  // Only the old player knows which properties it has changed, so it must restore them before it
  // is dropped.
  if (m_player) m_player->Restore();
  m_player.reset();
  controller = std::move(found);
  // The component is enabled already, so the new player has to be started here.
  if (IsActiveAndEnabled()) OnEnabled();
}

// ---- Parameters

void Animator::SetTrigger(std::string_view name) {
  AnimatorPlayer* player = GetOrCreatePlayer();
  // SetParameter() comes last, so that an inactive object doesn't store the trigger. It returns
  // false for a trigger that is already set, which then needs no further update.
  if (player && Object().IsActiveInScene() && player->SetParameter(name, Data::ParameterKind::Trigger, 1))
    ScheduleUpdate(*this, m_player);
}
void Animator::ResetTrigger(std::string_view name) {
  // Needs no update: transitions only test whether a trigger is set, so resetting one can't make a
  // transition ready.
  if (AnimatorPlayer* player = GetOrCreatePlayer())
    player->SetParameter(name, Data::ParameterKind::Trigger, 0);
}
void Animator::SetBool(std::string_view name, bool value) {
  AnimatorPlayer* player = GetOrCreatePlayer();
  if (player && player->SetParameter(name, Data::ParameterKind::Bool, value)) ScheduleUpdate(*this, m_player);
}
void Animator::SetFloat(std::string_view name, float value) {
  AnimatorPlayer* player = GetOrCreatePlayer();
  if (player && player->SetParameter(name, Data::ParameterKind::Float, value))
    ScheduleUpdate(*this, m_player);
}
bool Animator::GetBool(std::string_view name) const {
  const AnimatorPlayer* player = GetOrCreatePlayer();
  return player && player->GetParameter(name, Data::ParameterKind::Bool) != 0;
}
float Animator::GetFloat(std::string_view name) const {
  const AnimatorPlayer* player = GetOrCreatePlayer();
  return player ? static_cast<float>(player->GetParameter(name, Data::ParameterKind::Float)) : 0;
}

// ---- States

bool Animator::HasState(std::string_view name, int layer) const {
  // A negative layer turns into a huge index, for which FindState() returns kNone.
  return controller.data && controller.data->FindState(static_cast<std::size_t>(layer), name) != Data::kNone;
}

void Animator::Play(std::string_view state, int layer, float fraction) {
  if (!HasState(state, layer) || !Object().IsActiveInScene()) return;
  GetOrCreatePlayer();
  const auto player = m_player;  // keeps the actions in `dueActions` valid if one of them replaces m_player
  const auto at = static_cast<std::size_t>(layer);
  AnimatorPlayer::Actions dueActions;
  player->Play(at, player->data->FindState(at, state), fraction, dueActions);
  player->ApplyValues(Object());
  RunActions(dueActions);
}

std::string_view Animator::CurrentState(int layer) const {
  const auto at = static_cast<std::size_t>(layer);
  const AnimatorPlayer* player = GetOrCreatePlayer();
  return player && at < player->data->layers.size() ? player->StateOf(at).name : std::string_view();
}
float Animator::CurrentProgress(int layer) const {
  const auto at = static_cast<std::size_t>(layer);
  const AnimatorPlayer* player = GetOrCreatePlayer();
  return player && at < player->data->layers.size() ? player->ProgressOf(at) : 0;
}

bool Animator::CallsOperation(std::string_view operation) const {
  if (!controller.data) return false;
  const auto isWanted = [&](const Data::Action& action) { return action.operation == operation; };
  for (const Data::Layer& layer : controller.data->layers)
    for (const Data::State& state : layer.states)
      if (std::ranges::any_of(state.actions, isWanted) || std::ranges::any_of(state.leaveActions, isWanted))
        return true;
  return false;
}

// ---- Playback

void Animator::OnEnabled() {
  if (!GetOrCreatePlayer()) return;
  const auto player = m_player;
  // Does nothing if playback has only been paused. After End() it enters the first state of each
  // layer.
  player->Begin();
  // Writes the animated values at once, so that the object isn't drawn without them.
  player->ApplyValues(Object());
  // Actions at time 0 and transitions that are ready already are left to this update, because the
  // calls above don't handle them.
  ScheduleUpdate(*this, m_player);
}

void Animator::OnDisabled() {
  if (m_player && !Object().IsActiveInScene()) m_player->End();
}

void Animator::OnAnimate() {
  if (!m_player) return;
  const auto player = m_player;
  // This update covers all changes so far, so an entry that is still queued is skipped. Changes
  // from here on, for example by the actions below, queue the player again.
  player->needsUpdate = false;
  AnimatorPlayer::Actions dueActions;
  const float seconds = World::Current().GetClock().DeltaTime() * std::max(0.0f, speed);
  for (std::size_t i = 0; i < player->data->layers.size(); ++i) player->Advance(i, seconds, dueActions);
  player->ApplyValues(Object());
  RunActions(dueActions);
}

// The actions run in the order in which they were collected, and a Deactivate doesn't stop those
// after it. The pointers lead into the controller's data, so the caller must keep the player
// alive.
void Animator::RunActions(const std::vector<const AnimatorAction*>& dueActions) {
  for (const Data::Action* action : dueActions) {
    switch (action->kind) {
      case Data::Action::Kind::Deactivate:
        Object().SetActive(false);
        break;
      case Data::Action::Kind::Destroy:
        Destroy(&Object());
        break;
      case Data::Action::Kind::Call:
        Call(action->operation, action->argument);
        break;
    }
  }
}

/// Calls the operation of the first component that has it.
void Animator::Call(const std::string& operation, const std::string& argument) {
  // An exception ends only this call. It is logged below, and RunActions() goes on with the next
  // action.
  try {
    // Loops over a copy of the list, because an operation may add or remove components.
    for (Component* component : std::vector(Object().Components()))
      if (CallOperation(*component, operation, argument)) return;
    // Warns once per animator, because a repeated clip would otherwise log the same message in
    // each round.
    if (!std::exchange(m_hasWarned, true))
      LogWarning("animation of " + Object().name + ": unknown operation " + operation);
  } catch (...) {
    LogException("animation of " + Object().name + ", " + operation);
  }
}

}  // namespace Engine
