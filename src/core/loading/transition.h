#pragma once
#include <memory>
#include <string_view>

#include "engine/component_type.h"
#include "engine/draw/colour.h"

namespace Engine {
struct SceneLoad;
}

namespace Viza {

/// Fades to a colour, changes the scene and fades in again. A new transition replaces one that is still
/// running. `duration` is the time for both fades, in seconds.
class Transition : public Component {
 public:
  static void LoadLevel(std::string_view sceneName, float duration, Colour colour);
  /// Starts to load the scene in the background. The fade begins when the scene is nearly loaded.
  static std::shared_ptr<SceneLoad> LoadLevelAsync(std::string_view sceneName, float duration, Colour colour);

 private:
  static Transition& Create();
  Routine Fade(std::string sceneName, float duration, Colour colour, std::shared_ptr<SceneLoad> load);
};

}  // namespace Viza
