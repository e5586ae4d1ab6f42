#include "lobby/chat/contents_message_component.h"

#include "engine/format.h"
#include "lobby/chat/shared_game.h"
#include "player/player_data.h"
#include "rules/constants/lobby.h"
#include "rules/title_data.h"
#include "texts/clans.h"
#include "texts/modes.h"
#include "widgets/decks/share_game_player_deck.h"

namespace Viza {

REGISTER_COMPONENT(ContentsMessageComponent);

static Sprite ModeIconOf(GameMode mode) {
  return mode == GameMode::Coop      ? "currency/coop_ticket"
         : mode == GameMode::Dungeon ? "currency/dungeon_heart"
                                     : "art/swords";
}

void ContentsMessageComponent::Show(const ClanMessage& message) {
  m_invitation = static_cast<const ShareGameMessage&>(message);
  const bool isMine = IsMine(message), isDungeon = m_invitation.gameMode == GameMode::Dungeon;
  modeImage->sprite = ModeIconOf(m_invitation.gameMode);
  nicknameLabel->text = m_invitation.nickname;
  descText->text =
      Format(Texts::clanChatMessage_ShareGameTitle(), Texts::GetGameModeString(m_invitation.gameMode));
  deck->SetDeck(m_invitation.deck);
  joinText->text = isMine ? Texts::waitForFriendText() : Texts::clanChatMessage_ShareGameJoin();
  joinButton->interactable = !isMine;
  dungeonInfo->SetActive(isDungeon);
  if (isDungeon) UpdateDungeonInfo();
}

/// Shows the dungeon's number of waves and the player's hearts. Disables the button if no clan dungeon is
/// open any more.
void ContentsMessageComponent::UpdateDungeonInfo() {
  const Dungeon_ClanDungeon* dungeon = TitleData::instance().dungeon().GetOngoingClan();
  joinButton->interactable &= dungeon != nullptr;
  finalWaveText->text = dungeon ? Format("{0}<size=80%> WAVES</size>", dungeon->finalWave) : "";
  heartCountText->text =
      Format("{0}/{1}", PlayerData::instance().DungeonHearts(), Constants::MaxDungeonHeart);
}

/// Updates the dungeon's information every second, because the player's hearts may change.
void ContentsMessageComponent::OnFrame() {
  if (dungeonInfo->IsSelfActive() && m_updateTimer.TryTick()) UpdateDungeonInfo();
}

void ContentsMessageComponent::OnJoinClicked() { JoinSharedGame(m_invitation); }

}  // namespace Viza
