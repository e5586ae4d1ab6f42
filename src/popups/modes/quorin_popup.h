#pragma once
#include "core/popups/popup.h"
#include "core/scenes/quorin_popup_flow.h"
#include "engine/draw/label.h"

namespace Viza {

/// The other game modes: co-op games, dungeons, mirror duels, and games with a friend.
class QuorinPopup : public Popup {
 public:
  /// The dungeon that was played or left last is offered; after another visit, the next one to play.
  void SetFlow(const QuorinPopupFlow& flow);
  void OnEscapeButtonClicked() override { Close(); }
  void Preview() { SetFlow({}); }

 private:
  void OnCoop();
  void OnDungeon();
  void OnMirror();
  void OnFriend();

  Ref<Label> titleText, dungeonName, mirrorTickets;
  std::string m_dungeonId;
  COMPONENT(QuorinPopup, Popup, titleText, dungeonName, mirrorTickets, OnCoop, OnDungeon, OnMirror, OnFriend, Preview)
};

}  // namespace Viza
