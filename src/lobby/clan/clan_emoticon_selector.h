#pragma once
#include <functional>
#include <vector>

#include "core/popups/ui_component.h"
#include "engine/ui/button.h"
#include "widgets/emoticons/ui_emoticon.h"

namespace Viza {

/// Shows pages of emoticons that the player can send. Those equipped for battles come first.
class ClanEmoticonSelector : public UIComponent {
 public:
  std::function<void(Emoticon::Types)> OnEmojiClicked;

  void SetActive(bool active);
  bool IsOpen() const { return root->IsSelfActive(); }
  void Toggle() { SetActive(!IsOpen()); }
  /// Shows a page. Does nothing if there are no emoticons on it.
  void SetPage(int page);

  void OnCreated() override;
  void OnFrame() override;
  void OnDisabled() override { SetActive(false); }
  void Preview() { SetActive(true); }

 private:
  void OnPrevButtonClicked() { SetPage(m_page - 1); }
  void OnNextButtonClicked() { SetPage(m_page + 1); }

  Ref<SceneObject> root;
  std::vector<Ref<UIEmoticon>> uiEmoticons;
  Ref<Button> prevButton, nextButton;
  std::vector<Emoticon::Types> m_emoticons;
  int m_page = 0;
  COMPONENT(ClanEmoticonSelector, UIComponent, root, uiEmoticons, prevButton, nextButton, Toggle,
            OnPrevButtonClicked, OnNextButtonClicked, Preview)
};

}  // namespace Viza
