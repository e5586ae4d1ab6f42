#pragma once
#include <functional>
#include <vector>

#include "engine/describe.h"
#include "engine/geometry.h"

namespace Viza {

DEFINE_ENUM(InputType, Touch)
/// A touch is down in this frame; it was lifted.
DEFINE_ENUM(InputEvent, OnStarted, OnFinished)

/// Tells of touches anywhere on the screen, whatever lies there, and passes the back key to the scene.
class InputManager {
 public:
  using Handler = std::function<void(Vec2 position)>;

  /// The id of the binding, for UnbindAction.
  int BindAction(InputType inputType, InputEvent inputEvent, Handler handler);
  void UnbindAction(int id);
  void ResetAction() { inputBindingActions.clear(); }
  bool IsUIElementSelected() const;

  /// Once a frame, before anything else of the application.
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
