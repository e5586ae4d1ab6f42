#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "engine/ui/text_field.h"
#include "player/clans/clan_invitation.h"
#include "rules/battles/battle_types.h"

namespace Viza {

class Tags;

/// Lets two friends meet in a room. One creates the room and sends its code to the other, who enters the
/// code. In the modes Battle and Coop, the creator can also invite their clan.
class MatchWithFriendPopup : public Popup {
 public:
  struct FailureHandlers {
    std::function<void()> onCreateFail, onJoinFail, onNetworkFail, onRoomFull;
  };
  void SetPopup(GameMode mode, std::string_view dungeon, int level, FailureHandlers failures);
  /// Creates the player's room again with the same code. Used if the battle with the friend didn't begin.
  void ReopenRoom(const std::string& code);

  void OnCreated() override;
  void OnFocused() override;
  void OnFrame() override;
  void CloseByManager() override;
  void Preview();
  void PreviewWaiting();
  void PreviewWithoutServer();

 private:
  static constexpr std::size_t kCodeLength = 4;
  enum class State {
    Choosing,      // neither hosting nor joining yet
    Opening,       // creating the player's room
    Hosting,       // the room exists, and the friend hasn't joined yet
    Joining,       // joining the friend's room
    AwaitingHost,  // waiting for the friend to come back to their room
  };
  bool IsWaiting() const { return m_state != State::Choosing; }
  bool IsHost() const { return m_state == State::Opening || m_state == State::Hosting; }
  void OnConfirm();
  void OnValueChanged(const std::string& text);
  void ResetText();
  Routine Join();
  void OpenRoom();
  void ResetAfterFailure(const std::function<void()>& showError);
  void OnSharedButtonClicked();
  bool CanInviteClanMembers() const;
  bool isValid() const { return roomId.size() == kCodeLength; }  // whether the code is complete
  bool isMirrorLock() const;
  bool IsLocked() const;

  Ref<TextField> inputField;
  Ref<Button> confirmButton, shareButton;
  Ref<Label> bodyText, confirmText;
  Ref<Tags> tags;      // labels such as the mode and the dungeon
  std::string roomId;  // the code in the field
  GameMode gameMode{};
  std::string dungeonId;
  int dungeonLevel = 0;
  State m_state{};
  std::unique_ptr<ClanInvitation> m_invitation;
  FailureHandlers m_failureHandlers;
  RoutineHandle m_joinRoutine;
  COMPONENT(MatchWithFriendPopup, Popup, inputField, confirmButton, shareButton, tags, bodyText, confirmText,
            OnConfirm, OnSharedButtonClicked, Preview, PreviewWaiting, PreviewWithoutServer)
};

}  // namespace Viza
