#pragma once
#include <optional>
#include <vector>

#include "core/scenes/scene_event_bus.h"
#include "engine/component_type.h"
#include "engine/draw/label.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

class UIEmoticon;
class UIEquippedEmoticonBundle;

/// The tab where the player chooses the emoticons for battles. They tap an emoticon of the collection, then
/// "use", and then the slot for it.
class EmoticonTab : public Component {
 public:
  void Refresh();
  void OnUsePressed();
  void CancelSelection() { SetState(State::Browsing); }
  bool HasSelection() const {
    return m_state != State::Browsing;
  }  // an emoticon of the collection is selected

  void OnCreated() override;
  /// Keeps the selection on its cell while the list scrolls, and cancels it when the cell leaves the view.
  void OnLateFrame() override;
  void Preview() { Refresh(); }

 private:
  enum class State { Browsing, Chosen, Placing };
  void SetState(State state);
  void OnInvenEmoticonClicked(UIEmoticon& emoticon);
  void OnEquippedEmoticonClicked(UIEmoticon& slot);
  void FillCells(std::vector<Ref<UIEmoticon>>& cells, SceneObject& root,
                 const std::vector<Emoticon::Types>& types, std::function<void(UIEmoticon&)> onClicked);

  Ref<UIEquippedEmoticonBundle> equipped;
  Ref<SceneObject> list, collectedRoot, lockedRoot, lockedTitle, selectionOverlay, useButton, guide;
  Ref<Label> collectedText;
  Ref<UIEmoticon> selectedEmoticon;
  Ref<SceneObject> m_selectedCell;  // the cell of the selected emoticon
  std::vector<Ref<UIEmoticon>> m_collectedCells, m_lockedCells;
  State m_state{};
  COMPONENT(EmoticonTab, Component, equipped, list, collectedRoot, lockedRoot, lockedTitle, selectionOverlay,
            useButton, guide, collectedText, selectedEmoticon, OnUsePressed, CancelSelection, Preview)
};

}  // namespace Viza
