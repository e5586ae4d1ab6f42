#include "engine/motion/animator.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/motion/animated_property.h"
#include "engine/motion/animator_data.h"
#include "engine/world.h"

namespace Engine {

REGISTER_COMPONENT(Animator);

using Data = AnimatorData;

static constexpr float kRounding = 1e-4f;  // seconds, of many added frames

/// Where an animator stands in its controller.
struct Animator::Player {
  struct Layer {
    std::size_t state = 0;
    float time = 0;  // within the clip
    int rounds = 0;  // of a repeated clip
    std::size_t nextAction = 0;
    float enteredAt = 0;     // in game time: what of this frame had passed before does not count
    bool isResting = false;  // at the clip's end, and everything is written
  };
  using Actions = std::vector<const Data::Action*>;

  explicit Player(std::shared_ptr<const Data> controller)
      : data(std::move(controller)), layers(data->layers.size()), properties(data->properties.size()) {
    for (const Data::Parameter& parameter : data->parameters) values.push_back(parameter.value);
  }

  const Data::State& StateOf(std::size_t layer) const {
    return data->layers[layer].states[layers[layer].state];
  }
  void Set(std::string_view name, Data::Kind kind, double value) {
    if (const auto found = data->FindParameter(name, kind); found != Data::kNone) values[found] = value;
  }
  double Get(std::string_view name, Data::Kind kind) const {
    const auto found = data->FindParameter(name, kind);
    return found == Data::kNone ? 0 : values[found];
  }
  void DropTriggers() {
    for (std::size_t i = 0; i < values.size(); ++i)
      if (data->parameters[i].kind == Data::Kind::Trigger) values[i] = 0;
  }

  void Enter(std::size_t layer, std::size_t state, float share) {
    Layer& at = layers[layer];
    at = {.state = state, .enteredAt = World::Current().GetClock().GameTime()};
    const Data::State& entered = StateOf(layer);
    at.time = std::clamp(share, 0.0f, 1.0f) * entered.length;
    while (at.nextAction < entered.actions.size() && entered.actions[at.nextAction].at < at.time)
      ++at.nextAction;
    hasChanged = true;
  }

  bool Holds(const Data::Condition& condition) const {
    const double value = values[condition.parameter];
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
  bool UsesTrigger(const Data::Transition& transition) const {
    return std::ranges::any_of(transition.conditions, [&](const Data::Condition& condition) {
      return data->parameters[condition.parameter].kind == Data::Kind::Trigger;
    });
  }

  /// Takes the first transition whose conditions hold.
  bool Leave(std::size_t layer, bool isAtEnd, Actions& due) {
    const auto isReady = [&](const Data::Transition& transition) {
      return transition.atEnd == isAtEnd &&
             std::ranges::all_of(transition.conditions, [&](const auto& one) { return Holds(one); });
    };
    const Data::State& state = StateOf(layer);
    const Data::Transition* taken = nullptr;
    for (const Data::Transition& one : data->layers[layer].fromAny)
      // Without a trigger it would begin the state it leads to again and again.
      if (!taken && isReady(one) && (one.to != layers[layer].state || UsesTrigger(one))) taken = &one;
    for (const Data::Transition& one : state.transitions)
      if (!taken && isReady(one)) taken = &one;
    if (!taken) return false;

    for (const Data::Condition& condition : taken->conditions)
      if (data->parameters[condition.parameter].kind == Data::Kind::Trigger) values[condition.parameter] = 0;
    for (const Data::Action& action : state.onLeave) due.push_back(&action);
    Enter(layer, taken->to, 0);
    return true;
  }

  void CollectUntil(std::size_t layer, float time, Actions& due) {
    const auto& actions = StateOf(layer).actions;
    std::size_t& next = layers[layer].nextAction;
    for (; next < actions.size() && actions[next].at <= time + kRounding; ++next)
      due.push_back(&actions[next]);
  }

  /// Lets time pass, through as many rounds and states as it takes.
  void Advance(std::size_t layer, float seconds, Actions& due) {
    Layer& at = layers[layer];
    Leave(layer, false, due);
    if (at.enteredAt == World::Current().GetClock().GameTime()) seconds = 0;
    for (;;) {
      const Data::State& state = StateOf(layer);
      const float factor =
          state.speedParameter == Data::kNone ? 1 : static_cast<float>(values[state.speedParameter]);
      const float speed = std::max(0.0f, state.speed * factor);
      const bool wasOver = at.isResting;
      at.time += seconds * speed;
      if (at.time + kRounding < state.length) return CollectUntil(layer, at.time, due);

      CollectUntil(layer, state.length, due);
      const float over = std::max(0.0f, at.time - state.length);
      if (Leave(layer, true, due)) {
        if (wasOver || speed == 0 || StateOf(layer).length == 0) return;
        seconds = over / speed;
      } else if (state.repeats) {
        at.time = over;
        at.nextAction = 0;
        ++at.rounds;
        seconds = 0;
      } else {
        at.time = state.length;
        return;
      }
    }
  }

  /// Brings everything that the clips move to where it belongs now.
  void Write(const SceneObject& root) {
    if (std::exchange(hasChanged, false)) {
      std::vector<bool> isDriven(properties.size());
      for (std::size_t i = 0; i < layers.size(); ++i)
        for (const Data::Track& track : StateOf(i).tracks) isDriven[track.property] = true;
      for (std::size_t i = 0; i < properties.size(); ++i)
        isDriven[i] ? properties[i].Find(data->properties[i], root)
                    : properties[i].Restore(data->properties[i]);
    }
    for (std::size_t i = 0; i < layers.size(); ++i) {
      if (layers[i].isResting) continue;
      const Data::State& state = StateOf(i);
      const float time = layers[i].time;
      layers[i].isResting = !state.repeats && time >= state.length;
      for (const Data::Track& track : state.tracks) {
        const Data::Property& property = data->properties[track.property];
        if (property.of != Data::Property::Of::Parameter) {
          properties[track.property].Write(property, track, time);
        } else {
          values[property.parameter] =
              track.steps.empty() ? track.numbers[0](time) : StepAt(track, time) == "true";
        }
      }
    }
  }

  std::shared_ptr<const Data> data;
  std::vector<double> values;  // of the parameters
  std::vector<Layer> layers;
  std::vector<AnimatedProperty> properties;
  bool isNew = true;  // it begins at the next activation
  bool hasChanged = false;
};

Animator::Animator() = default;
Animator::~Animator() = default;

/// None without a controller.
Animator::Player* Animator::GetPlayer() const {
  if (!m_player && controller.data) m_player = std::make_shared<Player>(controller.data);
  return m_player.get();
}

void Animator::SetController(std::string_view name) {
  if (m_player)
    for (std::size_t i = 0; i < m_player->properties.size(); ++i)
      m_player->properties[i].Restore(m_player->data->properties[i]);
  m_player.reset();
  controller = AnimatorController::FromText(name);
  if (IsActiveAndEnabled()) OnEnabled();
}

// ---- Parameters

void Animator::SetTrigger(std::string_view name) {
  if (Player* player = GetPlayer(); player && Object().ActiveInScene())
    player->Set(name, Data::Kind::Trigger, 1);
}
void Animator::ResetTrigger(std::string_view name) {
  if (Player* player = GetPlayer()) player->Set(name, Data::Kind::Trigger, 0);
}
void Animator::SetBool(std::string_view name, bool value) {
  if (Player* player = GetPlayer()) player->Set(name, Data::Kind::Bool, value);
}
void Animator::SetInteger(std::string_view name, int value) {
  if (Player* player = GetPlayer()) player->Set(name, Data::Kind::Integer, value);
}
void Animator::SetFloat(std::string_view name, float value) {
  if (Player* player = GetPlayer()) player->Set(name, Data::Kind::Float, value);
}
bool Animator::GetBool(std::string_view name) const {
  const Player* player = GetPlayer();
  return player && player->Get(name, Data::Kind::Bool) != 0;
}
int Animator::GetInteger(std::string_view name) const {
  const Player* player = GetPlayer();
  return player ? static_cast<int>(player->Get(name, Data::Kind::Integer)) : 0;
}
float Animator::GetFloat(std::string_view name) const {
  const Player* player = GetPlayer();
  return player ? static_cast<float>(player->Get(name, Data::Kind::Float)) : 0;
}

// ---- States

bool Animator::HasState(std::string_view name, int layer) const {
  return controller.data && controller.data->FindState(static_cast<std::size_t>(layer), name) != Data::kNone;
}

void Animator::Play(std::string_view state, int layer, float share) {
  if (!HasState(state, layer) || !Object().ActiveInScene()) return;
  const auto player = (GetPlayer(), m_player);  // a call may replace it
  const auto at = static_cast<std::size_t>(layer);
  Player::Actions due;
  for (const Data::Action& action : player->StateOf(at).onLeave) due.push_back(&action);
  player->Enter(at, player->data->FindState(at, state), share);
  player->Write(Object());
  Run(due);
}

std::string_view Animator::CurrentState(int layer) const {
  const Player* player = GetPlayer();
  if (!player || static_cast<std::size_t>(layer) >= player->layers.size()) return {};
  return player->StateOf(static_cast<std::size_t>(layer)).name;
}
float Animator::CurrentShare(int layer) const {
  const Player* player = GetPlayer();
  if (!player || static_cast<std::size_t>(layer) >= player->layers.size()) return 0;
  const auto& at = player->layers[static_cast<std::size_t>(layer)];
  const float length = player->StateOf(static_cast<std::size_t>(layer)).length;
  return length == 0 ? 1 : static_cast<float>(at.rounds) + at.time / length;
}

bool Animator::Calls(std::string_view operation) const {
  if (!controller.data) return false;
  const auto isIt = [&](const Data::Action& action) { return action.operation == operation; };
  for (const Data::Layer& layer : controller.data->layers)
    for (const Data::State& state : layer.states)
      if (std::ranges::any_of(state.actions, isIt) || std::ranges::any_of(state.onLeave, isIt)) return true;
  return false;
}

// ---- The frame

void Animator::OnEnabled() {
  if (!GetPlayer() || !m_player->isNew) return;  // it was only disabled: it goes on
  const auto player = m_player;
  player->isNew = false;
  for (std::size_t i = 0; i < player->layers.size(); ++i) player->Enter(i, 0, 0);
  player->Write(Object());
}

void Animator::OnDisabled() {
  if (!m_player || Object().ActiveInScene()) return;
  m_player->isNew = true;
  m_player->DropTriggers();
}

void Animator::OnAnimate() {
  if (!m_player) return;
  const auto player = m_player;
  Player::Actions due;
  const float seconds = World::Current().GetClock().FrameTime() * std::max(0.0f, speed);
  for (std::size_t i = 0; i < player->layers.size(); ++i) player->Advance(i, seconds, due);
  player->Write(Object());
  Run(due);
}

void Animator::Run(const std::vector<const AnimatorAction*>& due) {
  for (const Data::Action* action : due) {
    switch (action->what) {
      case Data::Action::What::Deactivate:
        Object().SetActive(false);
        break;
      case Data::Action::What::Destroy:
        Destroy(&Object());
        break;
      case Data::Action::What::Call:
        Call(action->operation, action->argument);
        break;
    }
  }
}

/// Speaks to the first component of the object that knows the operation.
void Animator::Call(const std::string& operation, const std::string& argument) {
  try {
    for (Component* component : std::vector(Object().Components()))
      if (CallOperation(*component, operation, argument)) return;
    LogWarning("animation of " + Object().name + ": no operation " + operation);
  } catch (...) {
    LogException("animation of " + Object().name + ", " + operation);
  }
}

}  // namespace Engine
