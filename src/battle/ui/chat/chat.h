#pragma once
#include <vector>

#include "battle/ui/battle_panel.h"
#include "battle/ui/battle_widget.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

class ChatBubble;
class ChatEmoticon;
class ChatPhotonView;

/// The chat board of a battle, with six phrases in the player's language and the equipped emoticons. Choosing
/// one sends it to the other player, shows it on this screen too, and closes the board.
class Chat : public BattleWidget, public IBattlePanel {
 public:
  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;
  void Close() override { animator->SetBool("Open", false); }

  void ToggleChatBoard() { animator->SetBool("Open", !IsOpen()); }
  void OnPhraseClicked(int index);
  void OnEmoticonClicked(int index);
  void OnSurrenderClicked();
  void Preview();

 private:
  bool IsOpen() const { return animator->GetBool("Open"); }
  void SetupEmoticons();

  Ref<SceneObject> board, toggleButton;
  std::vector<Ref<Button>> emoticons;
  Ref<ChatBubble> chatBubble, oppChatBubble;
  Ref<ChatEmoticon> chatEmoticon, oppChatEmoticon;
  Ref<ChatPhotonView> chatPhotonView;
  Ref<Animator> animator;
  std::vector<Emoticon::Types> m_emoticonTypes;
  COMPONENT(Chat, BattleWidget, board, toggleButton, emoticons, chatBubble, oppChatBubble, chatEmoticon,
            oppChatEmoticon, chatPhotonView, animator, ToggleChatBoard, OnPhraseClicked, OnEmoticonClicked,
            OnSurrenderClicked, Preview)
};

}  // namespace Viza
