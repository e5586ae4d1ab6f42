#include "popups/modes/quorin_popup.h"

#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "popups/modes/pre_matching_popup.h"
#include "records/dungeons/dungeon_access.h"
#include "records/dungeons/dungeon_progress.h"
#include "rules/title_data.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(QuorinPopup);

static DungeonFacts Facts() {
  return {TitleData::instance().dungeon(), PlayerData::instance().dungeon, TimeHelper::UtcNow()};
}

/// The first level that the player hasn't cleared, or the last.
static int LevelToPlay(const std::string& dungeonId) {
  const Dungeon_Dungeon* dungeon = DungeonHelper::GetDungeon(Facts().content, dungeonId);
  return std::min(DungeonHelper::GetCompletedDungeonLevel(Facts().player, dungeon) + 1,
                  DungeonHelper::GetMaxDungeonLevel(dungeon));
}

void QuorinPopup::SetFlow(const QuorinPopupFlow& flow) {
  const bool hasLast = DungeonHelper::GetDungeon(Facts().content, flow.LastPlayedDungeonId) != nullptr;
  m_dungeonId = hasLast ? flow.LastPlayedDungeonId : DungeonHelper::GetDungeonIdToPlayNext(Facts());
  dungeonName->text = DungeonHelper::GetDungeonName(m_dungeonId, LevelToPlay(m_dungeonId), Facts());
  titleText->text = Texts::RemoveLineFeed(Texts::quorinButtonText());
  mirrorTickets->text =
      Format("{0}: {1}", Texts::tooltip_mirrorTicket_name(), PlayerData::instance().MirrorTickets());
}

/// Only the lobby can begin a game.
static void Play(const std::function<void(IMatchCommand&)>& begin) {
  if (IMatchCommand* lobby = Spotlight::matchCommand()) begin(*lobby);
}

/// Asks with whom to play.
static void OpenPreMatching(GameMode mode, const std::string& dungeonId, int level) {
  Spotlight::sceneCommand()->OpenPopup<PreMatchingPopup>([&](PreMatchingPopup& popup) {
    const auto by = [=](void (IMatchCommand::*open)(GameMode, std::string_view, int)) {
      return [=] { Play([&](IMatchCommand& lobby) { (lobby.*open)(mode, dungeonId, level); }); };
    };
    popup.SetPopup(mode, dungeonId, by(&IMatchCommand::OpenPlayInClan), by(&IMatchCommand::OpenFriendMatchUI),
                   by(&IMatchCommand::OpenQuickMatchUI));
  });
}

void QuorinPopup::OnCoop() { OpenPreMatching(GameMode::Coop, "", 0); }
void QuorinPopup::OnDungeon() { OpenPreMatching(GameMode::Dungeon, m_dungeonId, LevelToPlay(m_dungeonId)); }
void QuorinPopup::OnMirror() {
  Play([](IMatchCommand& lobby) { lobby.PlayEvent(GameMode::Mirror); });
}
void QuorinPopup::OnFriend() {
  Play([](IMatchCommand& lobby) { lobby.OpenFriendMatchUI(GameMode::Battle); });
}

}  // namespace Viza
