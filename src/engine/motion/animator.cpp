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
struct Behind {
  Ref<Animator> animator;
  std::shared_ptr<AnimatorPlayer> player;
};
static PerWorld<std::vector<Behind>> s_behind;

static void CatchUpSoon(Animator& animator, const std::shared_ptr<AnimatorPlayer>& player) {
  if (!std::exchange(player->isBehind, true)) s_behind->push_back({&animator, player});
}

/// Advances each animator in `s_behind` only once, so that two animators that keep changing each other can't
/// block the frame.
void UpdateChangedAnimators() {
  for (const Behind& one : std::exchange(*s_behind, {}))
    if (std::exchange(one.player->isBehind, false) && one.animator && one.animator->IsActiveAndEnabled())
      Guard("frame call", [&] { one.animator->OnAnimate(); });
}

Animator::Animator() = default;
Animator::~Animator() = default;

/// Returns the AnimatorPlayer, which is created at first use, or null if there is no controller.
AnimatorPlayer* Animator::GetPlayer() const {
  if (!m_player && controller.data) m_player = std::make_shared<AnimatorPlayer>(controller.data);
  return m_player.get();
}

void Animator::SetController(std::string_view name) {
  AnimatorController found = AnimatorController::FromText(name);
  if (m_player) m_player->Restore();
  m_player.reset();
  controller = std::move(found);
  if (IsActiveAndEnabled()) OnEnabled();
}

// ---- Parameters

void Animator::SetTrigger(std::string_view name) {
  AnimatorPlayer* player = GetPlayer();
  if (player && Object().ActiveInScene() && player->Set(name, Data::Kind::Trigger, 1))
    CatchUpSoon(*this, m_player);
}
void Animator::ResetTrigger(std::string_view name) {
  if (AnimatorPlayer* player = GetPlayer()) player->Set(name, Data::Kind::Trigger, 0);
}
void Animator::SetBool(std::string_view name, bool value) {
  AnimatorPlayer* player = GetPlayer();
  if (player && player->Set(name, Data::Kind::Bool, value)) CatchUpSoon(*this, m_player);
}
void Animator::SetFloat(std::string_view name, float value) {
  AnimatorPlayer* player = GetPlayer();
  if (player && player->Set(name, Data::Kind::Float, value)) CatchUpSoon(*this, m_player);
}
bool Animator::GetBool(std::string_view name) const {
  const AnimatorPlayer* player = GetPlayer();
  return player && player->Get(name, Data::Kind::Bool) != 0;
}
float Animator::GetFloat(std::string_view name) const {
  const AnimatorPlayer* player = GetPlayer();
  return player ? static_cast<float>(player->Get(name, Data::Kind::Float)) : 0;
}

// ---- States

bool Animator::HasState(std::string_view name, int layer) const {
  return controller.data && controller.data->FindState(static_cast<std::size_t>(layer), name) != Data::kNone;
}

void Animator::Play(std::string_view state, int layer, float share) {
  if (!HasState(state, layer) || !Object().ActiveInScene()) return;
  GetPlayer();
  const auto player = m_player;  // keeps the actions in `due` valid if one of them replaces m_player
  const auto at = static_cast<std::size_t>(layer);
  AnimatorPlayer::Actions due;
  player->Play(at, player->data->FindState(at, state), share, due);
  player->Write(Object());
  Run(due);
}

std::string_view Animator::CurrentState(int layer) const {
  const auto at = static_cast<std::size_t>(layer);
  const AnimatorPlayer* player = GetPlayer();
  return player && at < player->data->layers.size() ? player->StateOf(at).name : std::string_view();
}
float Animator::CurrentShare(int layer) const {
  const auto at = static_cast<std::size_t>(layer);
  const AnimatorPlayer* player = GetPlayer();
  return player && at < player->data->layers.size() ? player->ShareOf(at) : 0;
}

bool Animator::Calls(std::string_view operation) const {
  if (!controller.data) return false;
  const auto isIt = [&](const Data::Action& action) { return action.operation == operation; };
  for (const Data::Layer& layer : controller.data->layers)
    for (const Data::State& state : layer.states)
      if (std::ranges::any_of(state.actions, isIt) || std::ranges::any_of(state.onLeave, isIt)) return true;
  return false;
}

// ---- Playback

void Animator::OnEnabled() {
  if (!GetPlayer()) return;
  const auto player = m_player;
  player->Begin();
  // Writes the animated values at once, so that the object isn't drawn without them.
  player->Write(Object());
  CatchUpSoon(*this, m_player);
}

void Animator::OnDisabled() {
  if (m_player && !Object().ActiveInScene()) m_player->End();
}

void Animator::OnAnimate() {
  if (!m_player) return;
  const auto player = m_player;
  player->isBehind = false;
  AnimatorPlayer::Actions due;
  const float seconds = World::Current().GetClock().FrameTime() * std::max(0.0f, speed);
  for (std::size_t i = 0; i < player->data->layers.size(); ++i) player->Advance(i, seconds, due);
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

/// Calls the operation of the first component that has it.
void Animator::Call(const std::string& operation, const std::string& argument) {
  try {
    for (Component* component : std::vector(Object().Components()))
      if (CallOperation(*component, operation, argument)) return;
    if (!std::exchange(m_hasWarned, true))
      LogWarning("animation of " + Object().name + ": unknown operation " + operation);
  } catch (...) {
    LogException("animation of " + Object().name + ", " + operation);
  }
}

}  // namespace Engine
