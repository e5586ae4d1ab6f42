#include "lobby/deck/ui_deck_menu_button.h"

#include "core/scenes/spotlight.h"
#include "player/player_data.h"
#include "rules/clipboard.h"
#include "widgets/has_touch_begun_outside.h"

namespace Viza {

REGISTER_COMPONENT(UIDeckMenuButton);

void UIDeckMenuButton::OnCreated() {
  Close();
  UpdatePasteButton();
  if (BaseScene* scene = Spotlight::sceneCommand())
    m_subscribeKey =
        scene->EventBus().Subscribe(EventSourceTypes::CopiedDeck, [this] { UpdatePasteButton(); });
}

void UIDeckMenuButton::OnDestroyed() {
  if (BaseScene* scene = Spotlight::sceneCommand()) scene->EventBus().Unsubscribe(m_subscribeKey);
}

void UIDeckMenuButton::UpdatePasteButton() {
  pasteButton->SetAbleState(Clipboard::Instance().IsPastable<Deck>());
}

void UIDeckMenuButton::OnFrame() {
  if (IsOpen() && HasTouchBegunOutside(Object())) Close();
}

void UIDeckMenuButton::Copy() {
  if (const Deck* deck = PlayerData::instance().CurrentDeck()) Clipboard::Instance().SetData(*deck);
  if (BaseScene* scene = Spotlight::sceneCommand()) scene->EventBus().Input(EventSourceTypes::CopiedDeck);
  Close();
}

void UIDeckMenuButton::Paste() {
  Close();
  PlayerData& player = PlayerData::instance();
  const Deck* copied = std::any_cast<Deck>(&Clipboard::Instance().Data());
  const Deck* current = player.CurrentDeck();
  if (!copied || !current || *copied == *current) return;
  const Deck deck = *copied;
  // The copied deck may contain a king and towers that the player doesn't have. These are skipped.
  if (player.HasKing(deck.KingTower)) player.UpdateKingTower(deck.KingTower);
  // Repeats until nothing changes, because UpdateDeck refuses a tower while another slot still contains it.
  for (bool hasPlacedTower = true; std::exchange(hasPlacedTower, false);)
    for (std::size_t slot = 0; slot < deck.Dices.size(); ++slot)
      if (player.GetViza(deck.Dices[slot]))
        hasPlacedTower |= player.UpdateDeck(static_cast<int>(slot), deck.Dices[slot]);
}

}  // namespace Viza
