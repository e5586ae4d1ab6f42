#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// Lets the player choose a partner or opponent for a game mode: from the clan, a friend, or any player.
class PreMatchingPopup : public Popup {
 public:
  using Action = std::function<void()>;  // may be empty
  /// Opens the popup. The lobby then carries out the player's choice.
  static void Open(GameMode mode, const std::string& dungeonId = {}, int dungeonLevel = 0);
  void SetPopup(GameMode gameMode, std::string_view dungeonId, Action playInClan, Action friendMatch,
                Action quickMatch);
  void Preview();

 private:
  void OnPlayInClanClicked() { CloseAndRun(onPlayInClanClick); }
  void OnFriendMatchClicked() { CloseAndRun(onFriendMatchClick); }
  void OnQuickMatchClicked();
  void CloseAndRun(const Action& action);

  Ref<Label> titleText, bodyText, extraText;
  Ref<SceneObject> battleIcon, coopIcon, dungeonIcon;
  Action onPlayInClanClick, onFriendMatchClick, onQuickMatchClick;
  GameMode setupGameMode{};
  COMPONENT(PreMatchingPopup, Popup, titleText, bodyText, extraText, battleIcon, coopIcon, dungeonIcon,
            OnPlayInClanClicked, OnFriendMatchClicked, OnQuickMatchClicked, Preview)
};

}  // namespace Viza
