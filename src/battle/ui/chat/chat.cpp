#include "battle/ui/chat/chat.h"

#include "battle/scene/game_scene.h"
#include "battle/ui/chat/chat_bubble.h"
#include "battle/ui/chat/chat_emoticon.h"
#include "battle/ui/chat/chat_photon_view.h"
#include "core/images/picture_names.h"
#include "core/sound/play_sound.h"
#include "engine/ui/input.h"
#include "player/player_data.h"
#include "texts/battle.h"
#include "texts/text_getter.h"

namespace Viza {

REGISTER_COMPONENT(Chat);

static constexpr Texts::TextGetter kPhrases[]{&Texts::battlePresetChat1, &Texts::battlePresetChat2,
                                              &Texts::battlePresetChat3, &Texts::battlePresetChat4,
                                              &Texts::battlePresetChat5, &Texts::battlePresetChat6};

void Chat::OnCreated() {
  chatPhotonView->ChatMessage.Add(oppChatBubble.Get(), &ChatBubble::ShowBubble);
  chatPhotonView->ChatEmoticon.Add(oppChatEmoticon.Get(), &ChatEmoticon::ShowEmoticon);
}

void Chat::OnStarted() { SetupEmoticons(); }

void Chat::SetupEmoticons() {
  m_emoticonTypes = PlayerData::instance().EmoticonDeck();
  for (std::size_t i = 0; i < emoticons.size(); ++i) {
    emoticons[i]->Object().SetActive(i < m_emoticonTypes.size());
    if (i < m_emoticonTypes.size()) emoticons[i]->sprite = PictureNames::Emoticon(m_emoticonTypes[i]);
  }
}

/// Closes the chat board when the player touches the screen anywhere except on the board's buttons and
/// `toggleButton`. A button touched elsewhere still works.
void Chat::OnFrame() {
  if (!IsOpen() || !CurrentInput().HasTouchBegan()) return;
  for (const SceneObject* touched = Selection::Current(); touched; touched = touched->Parent())
    if (touched == board.Get() || touched == toggleButton.Get()) return;
  Close();
  PlaySound("PopupClose");
}

void Chat::OnPhraseClicked(int index) {
  const std::string phrase(kPhrases[index]());
  chatPhotonView->SendChat(phrase);
  chatBubble->ShowBubble(phrase);
  Close();
}

void Chat::OnEmoticonClicked(int index) {
  if (index >= static_cast<int>(m_emoticonTypes.size())) return;
  const Emoticon::Types type = m_emoticonTypes[static_cast<std::size_t>(index)];
  chatPhotonView->SendEmoticon(type);
  chatEmoticon->ShowEmoticon(type);
  Close();
}

void Chat::OnSurrenderClicked() {
  Close();
  if (GameScene* scene = GameScene::Instance()) scene->ShowSurrenderPopup();
}

void Chat::Preview() { animator->SetBool("Open", true); }

}  // namespace Viza
