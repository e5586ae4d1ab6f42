#pragma once

namespace Viza {

/// Keeps the screen awake while the player uses the home scene, the lobby or a battle.
class ScreenOffTimeController {
 public:
  enum class SceneType { HomeScene, MainScene, GameScene };
  static void OnSceneCreated(SceneType sceneType);
  /// Restores the setting that applied before the scene opened.
  static void OnSceneDestroyed(SceneType sceneType);
};

}  // namespace Viza
