#pragma once

namespace Viza {

/// Keeps the screen awake while the home scene, the lobby or a battle is there.
class ScreenOffTimeController {
 public:
  enum class SceneType { HomeScene, MainScene, GameScene };
  static void OnSceneCreated(SceneType sceneType);
  /// The device's own setting holds again.
  static void OnSceneDestroyed(SceneType sceneType);
};

}  // namespace Viza
