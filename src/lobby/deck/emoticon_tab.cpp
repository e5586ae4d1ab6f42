#include "lobby/deck/emoticon_tab.h"

#include <algorithm>

#include "core/popups/toast_message.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "engine/motion/tween.h"
#include "player/player_data.h"
#include "rules/rewards/emoticon_types.h"
#include "texts/towers.h"
#include "widgets/emoticons/ui_equipped_emoticon_bundle.h"

namespace Viza {

REGISTER_COMPONENT(EmoticonTab);

void EmoticonTab::OnCreated() {
  equipped->Clicked = [this](UIEmoticon& slot) { OnEquippedEmoticonClicked(slot); };
  CancelSelection();
}

void EmoticonTab::Refresh() {
  const PlayerData& player = PlayerData::instance();
  const std::vector<Emoticon::Types> equippedTypes = player.EmoticonDeck();
  std::vector<Emoticon::Types> collected, missing;
  int owned = 0;
  for (const auto& [type, _] : kValues<Emoticon::Types>) {
    if (EmoticonExtensions::IsBuiltin(type) || std::ranges::count(player.emoticons, type)) {
      ++owned;
      if (!std::ranges::count(equippedTypes, type)) collected.push_back(type);
    } else if (!EmoticonExtensions::IsNonSales(type)) {
      missing.push_back(type);
    }
  }
  equipped->Bind(equippedTypes);
  FillCells(m_collectedCells, *collectedRoot, collected,
            [this](UIEmoticon& cell) { OnInvenEmoticonClicked(cell); });
  FillCells(m_lockedCells, *lockedRoot, missing, [](UIEmoticon&) {
    ToastMessage::instance()->ShowMessageWithSound(Texts::toastGotoEmoticonDeal());
  });
  lockedTitle->SetActive(!missing.empty());
  collectedText->text =
      Format(Texts::deckPanel_emoticon_collected(), owned, owned + static_cast<int>(missing.size()));
}

void EmoticonTab::FillCells(std::vector<Ref<UIEmoticon>>& cells, SceneObject& root,
                            const std::vector<Emoticon::Types>& types,
                            std::function<void(UIEmoticon&)> onClicked) {
  const char* cell = &root == lockedRoot.Get() ? "cards/LockedEmoticon" : "cards/Emoticon";
  while (cells.size() < types.size()) cells.emplace_back(Instantiate(cell, &root).Get<UIEmoticon>());
  for (std::size_t i = 0; i < cells.size(); ++i) {
    cells[i]->Object().SetActive(i < types.size());
    if (i < types.size()) cells[i]->Bind(types[i]);
    cells[i]->Clicked = onClicked;
  }
}

void EmoticonTab::OnInvenEmoticonClicked(UIEmoticon& emoticon) {
  PlaySound("ClickTower");
  selectedEmoticon->Bind(emoticon.Type());
  SetState(State::Chosen);
  m_selectedCell = &emoticon.Object();
  selectionOverlay->SetWorldPosition(m_selectedCell->WorldPosition());
}

void EmoticonTab::OnLateFrame() {
  if (m_state != State::Chosen || !m_selectedCell) return;
  const Vec2 position = m_selectedCell->WorldPosition();
  selectionOverlay->SetWorldPosition(position);
  if (!list->LocalBox().Contains(list->ToWorld().Inverse() * position)) CancelSelection();
}

void EmoticonTab::OnUsePressed() {
  SetState(State::Placing);
  TweenPosition(*selectionOverlay, {}, {.seconds = 0.12f, .ease = Ease::QuadOut});
}

void EmoticonTab::OnEquippedEmoticonClicked(UIEmoticon& slot) {
  if (m_state != State::Placing || slot.Type() == selectedEmoticon->Type()) return;
  if (PlayerData::instance().EquipEmoticon(slot.Type(), selectedEmoticon->Type())) {
    PlaySound("EquipTowerToBag");
    if (BaseScene* scene = Spotlight::sceneCommand())
      scene->EventBus().Input(EventSourceTypes::EquippedEmoticon);
  }
  CancelSelection();
  Refresh();
}

void EmoticonTab::SetState(State state) {
  m_state = state;
  list->SetActive(state != State::Placing);
  selectionOverlay->SetActive(state != State::Browsing);
  useButton->SetActive(state == State::Chosen);
  guide->SetActive(state == State::Placing);
  equipped->SetUseMode(state == State::Placing);
}

}  // namespace Viza
