#pragma once
#include "core/scenes/base_scene.h"

namespace Viza {

class IMatchCommand;
class ILobbyCommand;

/// Finds the current scene: whoever wants to open a popup or show rewards asks here.
class Spotlight {
 public:
  /// The controller of the current scene; none before the first.
  static BaseScene* sceneCommand() { return s_scene.Get().Get(); }
  static void SetSceneCommand(BaseScene* scene) { s_scene = scene; }

  /// Only while the lobby is the current scene.
  static IMatchCommand* matchCommand() { return s_match.Get().Get(); }
  static ILobbyCommand* lobbyCommand() { return s_lobby.Get().Get(); }
  static void SetLobby(const Ref<IMatchCommand>& match, const Ref<ILobbyCommand>& lobby) {
    s_match = match;
    s_lobby = lobby;
  }

 private:
  static inline PerWorld<Ref<BaseScene>> s_scene;
  static inline PerWorld<Ref<IMatchCommand>> s_match;
  static inline PerWorld<Ref<ILobbyCommand>> s_lobby;
};

}  // namespace Viza
