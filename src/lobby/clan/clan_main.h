#pragma once
#include "core/components/clan_badge.h"
#include "engine/draw/canvas_group.h"
#include "engine/draw/label.h"
#include "engine/ui/text_field.h"
#include "player/clans/clan_data.h"
#include "rules/battles/battle_types.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

class ChatMessageScrollList;
class ClanEmoticonSelector;
class CreateClanRoomButton;

/// The clan's page for its members: who is there, what is said, and the way into a battle with one of them.
class ClanMain : public Component {
 public:
  void Bind(const SharedClan& clan);
  /// The player looks at the page, or no longer does.
  void Focused(bool active);

  /// Opens a room for a member of the clan: for a duel, a co-op game or the clan's dungeon. `lostRoom`: the
  /// id of one that is to stand again, for whoever is on his way there.
  void PlayInClan(GameMode gameMode, const std::string& lostRoom = {});
  void OnCancelButtonClicked() { m_createRoomRoutine.Stop(); }
  /// Closes the open menu; without one it gives up the room that waits. False when there was neither.
  bool CancelWhatIsOpen();

  void OnCreated() override;
  void OnEnabled() override { Start(FollowChat()); }
  void OnFrame() override;
  void Preview();
  void PreviewGames();
  void PreviewEmpty();

 private:
  void OpenInformationPopup();
  Routine FollowChat();
  void SendText();
  void OnEndEdit();
  void PlayDungeon(const std::string& lostRoom);
  void OpenRoom(GameMode gameMode, std::string dungeonId, std::string lostRoom);
  Routine WaitForJoiner(GameMode gameMode, std::string dungeonId, std::string lostRoom);

  SharedClan m_clan;
  Ref<ClanBadge> badge;
  Ref<Label> nameLabel, onlineStatusLabel;
  Ref<ChatMessageScrollList> chatList;
  Ref<CanvasGroup> entry;  // all that needs the chat
  Ref<TextField> inputField;
  float shortEntry = 0, longEntry = 0;  // its widths
  Ref<SceneObject> sendButton;
  Ref<ClanEmoticonSelector> emojiSelector;

  Ref<CreateClanRoomButton> createClanRoomButton;
  Ref<SceneObject> shareCoverLeaflet;  // while a room is under way
  Ref<SceneObject> sharePendingPanel;  // while it is being opened
  Ref<Label> shareText;
  RoutineHandle m_createRoomRoutine;
  COMPONENT(ClanMain, Component, badge, nameLabel, onlineStatusLabel, chatList, entry, inputField, shortEntry,
            longEntry, sendButton, emojiSelector, createClanRoomButton, shareCoverLeaflet, sharePendingPanel,
            shareText, OnCancelButtonClicked, OpenInformationPopup, SendText, Preview, PreviewGames,
            PreviewEmpty)
};

}  // namespace Viza
