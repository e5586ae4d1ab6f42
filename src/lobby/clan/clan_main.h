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

/// The clan's page for its members, with the chat and the button for a game with another member.
class ClanMain : public Component {
 public:
  void Bind(const SharedClan& clan);
  /// Marks the chat as read when the player opens the page. Ends their input when they leave it.
  void Focused(bool active);

  /// Opens a room where another member can join a duel, a co-op game or the clan's dungeon. If `lostRoomId`
  /// is set, reopens this lost room, because a member may be joining it.
  void PlayInClan(GameMode gameMode, const std::string& lostRoomId = {});
  void OnCancelButtonClicked() { m_createRoomRoutine.Stop(); }
  /// Closes the open menus. If none is open, closes the room that the player has opened for other members.
  /// Returns false if there was nothing to close.
  bool TryCloseMenuOrCancel();

  void OnCreated() override;
  void OnEnabled() override { StartRoutine(UpdateChatStatus()); }
  void OnFrame() override;
  void Preview();
  void PreviewGames();
  void PreviewEmpty();

 private:
  void OpenInformationPopup();
  Routine UpdateChatStatus();
  void SendText();
  void OnEndEdit();
  void OpenDungeonRoom(const std::string& lostRoomId);
  void OpenRoom(GameMode gameMode, std::string dungeonId, std::string lostRoomId);
  Routine HostRoom(GameMode gameMode, std::string dungeonId, std::string lostRoomId);

  SharedClan m_clan;
  Ref<ClanBadge> badge;
  Ref<Label> nameLabel, onlineStatusLabel;
  Ref<ChatMessageScrollList> chatList;
  Ref<CanvasGroup> inputGroup;  // the widgets that need a connection to the chat
  Ref<TextField> inputField;
  // Width of inputField with and without createClanRoomButton.
  float narrowInputWidth = 0, wideInputWidth = 0;
  Ref<SceneObject> sendButton;
  Ref<ClanEmoticonSelector> emojiSelector;

  Ref<CreateClanRoomButton> createClanRoomButton;
  Ref<SceneObject> shareCoverLeaflet;  // shown while a room exists or is being opened
  Ref<SceneObject> sharePendingPanel;  // shown while a room is being opened
  Ref<Label> shareText;
  RoutineHandle m_createRoomRoutine;
  COMPONENT(ClanMain, Component, badge, nameLabel, onlineStatusLabel, chatList, inputGroup, inputField,
            narrowInputWidth, wideInputWidth, sendButton, emojiSelector, createClanRoomButton,
            shareCoverLeaflet, sharePendingPanel, shareText, OnCancelButtonClicked, OpenInformationPopup,
            SendText, Preview, PreviewGames, PreviewEmpty)
};

}  // namespace Viza
