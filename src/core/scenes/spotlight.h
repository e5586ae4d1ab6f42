#pragma once
#include "core/scenes/base_scene.h"
#include "engine/world_ref.h"

namespace Viza {

class IMatchCommand;
class ILobbyCommand;

/// Gives access to the current scene, for example to open a popup.
class Spotlight {
 public:
  /// The controller of the current scene; null if there is none.
  static BaseScene* sceneCommand() { return s_scene; }
  static void SetSceneCommand(BaseScene* scene) { s_scene = scene; }

  /// Null unless the lobby is the current scene.
  static IMatchCommand* matchCommand() { return s_match; }
  static ILobbyCommand* lobbyCommand() { return s_lobby; }
  static void SetLobby(const Ref<IMatchCommand>& match, const Ref<ILobbyCommand>& lobby) {
    s_match = match;
    s_lobby = lobby;
  }

 private:
  static inline WorldRef<BaseScene> s_scene;
  static inline WorldRef<IMatchCommand> s_match;
  static inline WorldRef<ILobbyCommand> s_lobby;
};

}  // namespace Viza
