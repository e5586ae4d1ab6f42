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

/// Brings two friends into one room. One opens it and passes on its code, the other types the code in.
/// Whoever waits can also invite his clan.
class MatchWithFriendPopup : public Popup {
 public:
  struct Failures {
    std::function<void()> onCreateFail, onJoinFail, onNetworkFail, onTaken;
  };
  void SetPopup(GameMode mode, std::string_view dungeon, int level, Failures failures);
  /// Opens the player's room again: his friend, who has the code, was gone before the battle began.
  void OpenAgain(const std::string& code);

  void OnCreated() override;
  void OnFrame() override;
  void CloseByManager() override;
  void Preview();
  void PreviewWaiting();
  void PreviewAlone();

 private:
  static constexpr std::size_t kCodeLength = 4;
  enum class State {
    Choosing,  // between a code and a room of his own
    Opening,   // his room is being made, or made again after it was lost
    Hosting,   // it is there, his friend isn't
    Joining,   // his friend's room
    Awaiting,  // his friend, who is away from it
  };
  bool IsWaiting() const { return m_state != State::Choosing; }
  bool HasOwnRoom() const { return m_state == State::Opening || m_state == State::Hosting; }
  void OnConfirm();
  void OnValueChanged(const std::string& text);
  void ResetText();
  Routine Join();
  bool OpenRoom();
  Routine KeepRoom();
  bool IsRoomLost() const;
  void GiveUp(const std::function<void()>& tell);
  void OnSharedButtonClicked();
  bool CanBeShared() const;
  bool isValid() const { return roomId.size() == kCodeLength; }
  bool isMirrorLock() const;
  bool IsLocked() const;

  Ref<TextField> inputField;
  Ref<Button> confirmButton, shareButton;
  Ref<Label> bodyText, confirmText;
  Ref<Tags> tags;      // both must have chosen the same mode
  std::string roomId;  // the code in the field
  GameMode gameMode{};
  std::string dungeonId;
  int dungeonLevel = 0;
  State m_state{};
  std::unique_ptr<ClanInvitation> m_invitation;
  Failures m_failures;
  RoutineHandle m_room;  // holds the own room open
  RoutineHandle m_join;
  COMPONENT(MatchWithFriendPopup, Popup, inputField, confirmButton, shareButton, tags, bodyText, confirmText,
            OnConfirm, OnSharedButtonClicked, Preview, PreviewWaiting, PreviewAlone)
};

}  // namespace Viza
