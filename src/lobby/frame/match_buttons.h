#pragma once
#include "engine/component_type.h"
#include "engine/ui/text_field.h"
#include "player/session/online_manager.h"

namespace Viza {

class MatchingPopup;

/// A button for each game mode until the lobby has its own ways into a game: each looks for an opponent.
class MatchButtons : public Component {
 public:
  void OnStarted() override;
  void OnFrame() override;

 private:
  void OnBattle() { Search(GameMode::Battle); }
  void OnCoop() { Search(GameMode::Coop); }
  void OnMirror() { Search(GameMode::Mirror); }
  void OnDungeon() { Search(GameMode::Dungeon); }
  /// With a code into the friend's room, without one into a new room.
  void OnFriend();

  void Search(GameMode mode);
  OnlineManager::Match MatchOf(GameMode mode);
  void OpenWaiting(bool hasBegun);
  void GiveUp();

  Ref<TextField> friendCode;
  Ref<MatchingPopup> m_waiting;
  COMPONENT(MatchButtons, Component, friendCode, OnBattle, OnCoop, OnMirror, OnDungeon, OnFriend)
};

}  // namespace Viza
