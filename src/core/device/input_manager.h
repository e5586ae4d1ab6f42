#pragma once
#include <functional>
#include <vector>

#include "engine/describe.h"
#include "engine/geometry.h"

namespace Viza {

DEFINE_ENUM(InputType, Touch)
/// OnStarted is sent in every frame while a finger is down, and once when the mouse button is pressed.
/// OnFinished is sent when the last finger is lifted or the button released.
DEFINE_ENUM(InputEvent, OnStarted, OnFinished)

/// Reports touches anywhere on the screen, even on buttons, and passes the Escape key to the current scene.
class InputManager {
 public:
  using Handler = std::function<void(Vec2 position)>;

  /// Returns the id of the binding, for UnbindAction.
  int BindAction(InputType inputType, InputEvent inputEvent, Handler handler);
  void UnbindAction(int id);
  void ResetAction() { inputBindingActions.clear(); }
  bool IsUIElementSelected() const;

  /// Call this once per frame.
  void Update();

 private:
  struct InputBindingAction {
    int BindingID;
    InputType Type;
    InputEvent Event;
    Handler OnPointAction;
  };
  void Dispatch(InputEvent inputEvent, Vec2 position);

  std::vector<InputBindingAction> inputBindingActions;
  bool m_wasTouched = false;
};

}  // namespace Viza
