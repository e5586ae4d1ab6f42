#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/label.h"
#include "engine/ui/button.h"

namespace Viza {

/// Lets the player choose one of several texts, with an arrow on either side.
class UIToggleSelector : public Component {
 public:
  /// Ignores an empty list.
  void SetData(std::vector<std::string> texts, int defaultIndex = 0);
  void SetIndex(int index);
  /// Selects the text, or the first one if it isn't in the list. Returns the selected index.
  int SetIndexFromValue(std::string_view value);

  int SelectedIndex() const { return m_selectedIndex; }
  std::string Caption() const { return text->text.GetDisplayedText(); }

 private:
  void OnLeft() { SetIndex(m_selectedIndex - 1); }
  void OnRight() { SetIndex(m_selectedIndex + 1); }
  void Preview() { SetData({"1", "2", "3"}); }

  Ref<Label> text;
  Ref<Button> leftButton, rightButton;
  std::vector<std::string> m_data;
  int m_selectedIndex = -1;
  COMPONENT(UIToggleSelector, Component, text, leftButton, rightButton, OnLeft, OnRight, Preview)
};

}  // namespace Viza
