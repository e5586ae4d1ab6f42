#include "popups/modes/pre_matching_popup.h"

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "texts/modes.h"

namespace Viza {

REGISTER_COMPONENT(PreMatchingPopup);

void PreMatchingPopup::Open(GameMode mode, const std::string& dungeonId, int dungeonLevel) {
  const auto makeAction = [=](void (IMatchCommand::*open)(GameMode, std::string_view, int)) {
    return [=] {
      if (IMatchCommand* lobby = Spotlight::matchCommand()) (lobby->*open)(mode, dungeonId, dungeonLevel);
    };
  };
  Spotlight::sceneCommand()->OpenPopup<PreMatchingPopup>([&](PreMatchingPopup& popup) {
    popup.SetPopup(mode, dungeonId, makeAction(&IMatchCommand::OpenPlayInClan),
                   makeAction(&IMatchCommand::OpenFriendMatchUI),
                   makeAction(&IMatchCommand::OpenQuickMatchUI));
  });
}

void PreMatchingPopup::SetPopup(GameMode gameMode, std::string_view dungeonId, Action playInClan,
                                Action friendMatch, Action quickMatch) {
  setupGameMode = gameMode;
  onPlayInClanClick = std::move(playInClan);
  onFriendMatchClick = std::move(friendMatch);
  onQuickMatchClick = std::move(quickMatch);
  battleIcon->SetActive(gameMode == GameMode::Battle);
  coopIcon->SetActive(gameMode == GameMode::Coop);
  dungeonIcon->SetActive(gameMode == GameMode::Dungeon);
  titleText->text = bodyText->text = extraText->text = "";
  if (gameMode == GameMode::Battle) {
    titleText->text = Texts::popupPreMatchingTitleBattleMode();
    bodyText->text = Texts::popupPreMatchingBodyBattleMode();
  } else if (gameMode == GameMode::Coop) {
    titleText->text = Texts::popupPreMatchingTitleCoopMode();
    bodyText->text = Texts::popupPreMatchingBodyCoopMode();
  } else if (gameMode == GameMode::Dungeon) {
    titleText->text = Texts::dungeonMode();
    bodyText->text = Texts::popupPreMatchingBodyDungeonMode();
    extraText->text = TitleOfDungeon(dungeonId);
  }
}

void PreMatchingPopup::OnQuickMatchClicked() {
  AppService::Tracking().EventJoinButton(setupGameMode);
  CloseAndRun(onQuickMatchClick);
}

void PreMatchingPopup::CloseAndRun(const Action& action) {
  const Action chosen = action;
  Close();
  if (chosen) chosen();
}

void PreMatchingPopup::Preview() { SetPopup(GameMode::Coop, "", {}, {}, {}); }

}  // namespace Viza
