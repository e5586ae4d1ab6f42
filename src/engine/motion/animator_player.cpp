/*
 * Plays the states of a controller for one animator. The controller's data is shared and stays
 * unchanged, while the position in each layer and the parameter values are kept here. Advance()
 * moves a layer on in time, follows transitions and collects the due actions without running them,
 * and ApplyValues() then writes the animated values to the scene. Clips can set parameters that
 * transitions read, so one state can influence the next or another layer.
 */
#include "engine/motion/animator_player.h"

#include <algorithm>
#include <set>

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/world.h"

namespace Engine {

using Data = AnimatorData;

// Allows for rounding errors in the sum of frame times.
static constexpr float kTimeToleranceSeconds = 1e-4f;

// The layers, properties and parameter values are parallel to the lists in `data`, so the same
// index is valid in both.
AnimatorPlayer::AnimatorPlayer(std::shared_ptr<const Data> controller)
    : data(std::move(controller)), m_layers(data->layers.size()), m_properties(data->properties.size()) {
  for (const Data::Parameter& parameter : data->parameters) m_parameterValues.push_back(parameter.value);
}

static void WarnUnknownParameter(std::string_view name) {
  static const PerWorld<std::set<std::string, std::less<>>> s_warnedNames;
  // emplace() succeeds only for a new name, so each name is logged once and not in every frame.
  if (s_warnedNames->emplace(name).second) LogWarning("Unknown animation parameter " + std::string(name));
}

bool AnimatorPlayer::SetParameter(std::string_view name, Data::ParameterKind kind, double value) {
  const auto found = data->FindParameter(name, kind);
  // Returns whether the value has changed, so that the animator is only updated if there is a
  // reason.
  if (found != Data::kNone) return std::exchange(m_parameterValues[found], value) != value;
  WarnUnknownParameter(name);
  return false;
}
double AnimatorPlayer::GetParameter(std::string_view name, Data::ParameterKind kind) const {
  const auto found = data->FindParameter(name, kind);
  return found == Data::kNone ? 0 : m_parameterValues[found];
}

float AnimatorPlayer::ProgressOf(std::size_t layer) const {
  const float length = StateOf(layer).length;
  // With a length of 2, one repetition and a time of 0.5, the result is 1.25. A state without
  // length counts as complete.
  return length == 0 ? 1 : static_cast<float>(m_layers[layer].repetitions) + m_layers[layer].time / length;
}

// ---- Entering and leaving states

void AnimatorPlayer::Begin() {
  if (std::exchange(m_hasBegun, true)) return;
  for (std::size_t i = 0; i < m_layers.size(); ++i) EnterState(i, 0, 0);
}
void AnimatorPlayer::End() {
  // The layers keep their states until the next Begin() resets them, and no leave actions are
  // collected.
  m_hasBegun = false;
  for (std::size_t i = 0; i < m_parameterValues.size(); ++i)
    if (data->parameters[i].kind == Data::ParameterKind::Trigger) m_parameterValues[i] = 0;
}

void AnimatorPlayer::Play(std::size_t layer, std::size_t state, float fraction, Actions& dueActions) {
  // Before playback has begun, no state is active that could be left.
  if (m_hasBegun)
    for (const AnimatorAction& action : StateOf(layer).leaveActions) dueActions.push_back(&action);
  // Must come before EnterState(), because it would put this layer back into its first state.
  Begin();
  EnterState(layer, state, fraction);
}

void AnimatorPlayer::EnterState(std::size_t layer, std::size_t state, float fraction) {
  Layer& playback = m_layers[layer];
  // Resets the whole layer, including repetitions and the next action. With the current time in
  // lastAdvancedAt, an Advance() in the same frame adds no time to the new state.
  playback = {.state = state, .lastAdvancedAt = World::Current().GetClock().GameTime()};
  const Data::State& entered = StateOf(layer);
  playback.time = std::clamp(fraction, 0.0f, 1.0f) * entered.length;
  // Actions before the starting point are skipped. With a length of 2 and a fraction of 0.5, an
  // action at 0.8 never runs in this round, but one at 1 does.
  while (playback.nextAction < entered.actions.size() &&
         entered.actions[playback.nextAction].at < playback.time)
    ++playback.nextAction;
  m_hasStateChanged = true;
}

bool AnimatorPlayer::IsMet(const Data::Condition& condition) const {
  const double value = m_parameterValues[condition.parameter];
  switch (condition.comparison) {
    case '=':
      return value == condition.value;
    case '!':
      return value != condition.value;
    case '<':
      return value < condition.value;
    default:
      return value > condition.value;
  }
}
bool AnimatorPlayer::IsTrigger(const Data::Condition& condition) const {
  return data->parameters[condition.parameter].kind == Data::ParameterKind::Trigger;
}

/// Returns the first transition whose conditions are met, or null. If `isAtEnd` is set, considers only
/// transitions that wait for the end of the clip, otherwise only the others.
const Data::Transition* AnimatorPlayer::FindTransition(std::size_t layer, bool isAtEnd) const {
  const auto isReady = [&](const Data::Transition& one) {
    return one.waitsForClipEnd == isAtEnd &&
           std::ranges::all_of(one.conditions, [&](const auto& condition) { return IsMet(condition); });
  };
  // These are checked before the state's own transitions and so take precedence over them.
  for (const Data::Transition& one : data->layers[layer].anyStateTransitions) {
    // A transition to the current state needs a trigger. Otherwise it would enter the state again and again.
    const bool isAllowed =
        one.targetState != m_layers[layer].state ||
        std::ranges::any_of(one.conditions, [&](const auto& condition) { return IsTrigger(condition); });
    if (isAllowed && isReady(one)) return &one;
  }
  for (const Data::Transition& one : StateOf(layer).transitions)
    if (isReady(one)) return &one;
  return nullptr;
}

bool AnimatorPlayer::TryLeaveState(std::size_t layer, bool isAtEnd, Actions& dueActions) {
  const Data::Transition* next = FindTransition(layer, isAtEnd);
  if (!next) return false;
  // Only the triggers of this transition are used up. Others stay set until a transition needs
  // them or they are reset.
  for (const Data::Condition& condition : next->conditions)
    if (IsTrigger(condition)) m_parameterValues[condition.parameter] = 0;
  // Must come before EnterState(), after which StateOf() returns the new state.
  for (const AnimatorAction& action : StateOf(layer).leaveActions) dueActions.push_back(&action);
  EnterState(layer, next->targetState, 0);
  return true;
}

// ---- Playing a state's clip

void AnimatorPlayer::CollectDueActions(std::size_t layer, Actions& dueActions) {
  const auto& actions = StateOf(layer).actions;
  Layer& playback = m_layers[layer];
  // nextAction only moves forward, so each action is collected once per round, even if the time
  // stands still.
  for (; playback.nextAction < actions.size() &&
         actions[playback.nextAction].at <= playback.time + kTimeToleranceSeconds;
       ++playback.nextAction)
    dueActions.push_back(&actions[playback.nextAction]);
}

void AnimatorPlayer::Advance(std::size_t layer, float seconds, Actions& dueActions) {
  Layer& playback = m_layers[layer];
  const double now = World::Current().GetClock().GameTime();
  // Transitions that don't wait for the clip's end are tried once per call. A state that is
  // entered in the loop below has to wait for the next call.
  TryLeaveState(layer, false, dueActions);
  // The time of a frame counts only once. A further call at the same game time, or one that has
  // just entered a state, only looks for due actions and ended clips.
  if (std::exchange(playback.lastAdvancedAt, now) == now) seconds = 0;
  for (;;) {
    const Data::State& state = StateOf(layer);
    const double factor = state.speedParameter == Data::kNone ? 1 : m_parameterValues[state.speedParameter];
    const float speed = std::max(0.0f, state.speed * static_cast<float>(factor));
    playback.time += seconds * speed;
    if (playback.time + kTimeToleranceSeconds < state.length) return CollectDueActions(layer, dueActions);

    // A finished clip stays at its end, so time that passes there must not be handed on to the
    // next state.
    const float excessSeconds = playback.isFinished ? 0 : std::max(0.0f, playback.time - state.length);
    playback.time = state.length;
    CollectDueActions(layer, dueActions);
    // Set the parameters to the clip's final values now, because the next state may begin in this frame.
    AnimateParameters(layer);
    if (TryLeaveState(layer, true, dueActions)) {
      if (excessSeconds == 0 || StateOf(layer).length == 0) return;  // empty states may form an endless loop
      // The excess is clip time, and dividing by the old state's speed gives real time. At speed
      // 2, an excess of 0.5 leaves 0.25 seconds for the next state.
      seconds = excessSeconds / speed;
    } else if (state.repeats) {
      // The excess can span several rounds. With a length of 0.5, a time of 1.7 becomes 1.2, 0.7
      // and 0.2, which counts three repetitions and collects the actions of each. `seconds` is
      // cleared because the excess already contains it.
      playback.time = excessSeconds;
      playback.nextAction = 0;
      ++playback.repetitions;
      seconds = 0;
    } else {
      return;
    }
  }
}

void AnimatorPlayer::AnimateParameters(std::size_t layer) {
  const float time = m_layers[layer].time;
  for (const Data::Track& track : StateOf(layer).tracks) {
    const Data::Property& property = data->properties[track.property];
    if (property.target != Data::Property::Target::Parameter) continue;
    // Parameters belong to the player and not to the scene, so they are written here, and
    // AnimatedProperty::Apply() skips them.
    m_parameterValues[property.parameter] =
        track.steps.empty() ? track.curves[0](time) : StepTextAt(track, time) == "true";
  }
}

void AnimatorPlayer::ApplyValues(const SceneObject& root) {
  // Targets are only looked up or restored after a state change. A property is restored only if no
  // layer's current state animates it.
  if (std::exchange(m_hasStateChanged, false)) {
    std::vector<bool> isAnimated(m_properties.size());
    for (std::size_t i = 0; i < m_layers.size(); ++i)
      for (const Data::Track& track : StateOf(i).tracks) isAnimated[track.property] = true;
    for (std::size_t i = 0; i < m_properties.size(); ++i) {
      if (isAnimated[i]) {
        m_properties[i].ResolveTarget(data->properties[i], root);
      } else {
        m_properties[i].Restore(data->properties[i]);
      }
    }
  }
  for (std::size_t i = 0; i < m_layers.size(); ++i) {
    // The final values have been written already. Leaving them alone from now on lets other code
    // change them.
    if (m_layers[i].isFinished) continue;
    const Data::State& state = StateOf(i);
    const float time = m_layers[i].time;
    m_layers[i].isFinished = !state.repeats && time >= state.length;
    AnimateParameters(i);
    // If several layers animate the same property, the last one that isn't finished wins, because
    // Apply() starts from the original value each time.
    for (const Data::Track& track : state.tracks)
      m_properties[track.property].Apply(data->properties[track.property], track, time);
  }
}

void AnimatorPlayer::Restore() {
  for (std::size_t i = 0; i < m_properties.size(); ++i) m_properties[i].Restore(data->properties[i]);
}

}  // namespace Engine
