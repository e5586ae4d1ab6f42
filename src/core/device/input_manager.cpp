#include "core/device/input_manager.h"

#include <algorithm>

#include "core/scenes/spotlight.h"
#include "engine/log.h"
#include "engine/ui/input.h"
#include "engine/ui/selection.h"
#include "engine/world.h"

namespace Viza {

static PerWorld<int> s_lastBindingId = 0;

int InputManager::BindAction(InputType inputType, InputEvent inputEvent, Handler handler) {
  const int id = ++s_lastBindingId;
  inputBindingActions.push_back({id, inputType, inputEvent, std::move(handler)});
  return id;
}
void InputManager::UnbindAction(int id) {
  std::erase_if(inputBindingActions,
                [=](const InputBindingAction& action) { return action.BindingID == id; });
}

bool InputManager::IsUIElementSelected() const { return Selection::Current() != nullptr; }

void InputManager::Update() {
  const Input& input = CurrentInput();
  const bool wasTouched = std::exchange(m_wasTouched, !input.touches.empty());
  if (m_wasTouched) {
    Dispatch(InputEvent::OnStarted, input.touches.front().position);
  } else if (wasTouched) {
    Dispatch(InputEvent::OnFinished, {});
  } else if (!input.usesTouch) {  // the player uses the mouse instead of fingers
    if (input.primaryPressed) Dispatch(InputEvent::OnStarted, input.mouse);
    if (input.primaryReleased) Dispatch(InputEvent::OnFinished, input.mouse);
  }
  if (BaseScene* scene = Spotlight::sceneCommand(); scene && input.escapeReleased)
    scene->OnEscapeButtonClicked();
}

/// Calls the event's handlers. Skips those that an earlier handler has unbound, for example by closing a
/// popup.
void InputManager::Dispatch(InputEvent inputEvent, Vec2 position) {
  for (const InputBindingAction& action : std::vector(inputBindingActions)) {
    const auto hasSameId = [&](const InputBindingAction& other) {
      return other.BindingID == action.BindingID;
    };
    if (action.Event != inputEvent || !action.OnPointAction) continue;
    if (std::none_of(inputBindingActions.begin(), inputBindingActions.end(), hasSameId)) continue;
    CatchAndLog("touch handler", [&] { action.OnPointAction(position); });
  }
}

}  // namespace Viza
