#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/label.h"
#include "engine/ui/button.h"

namespace Viza {

/// Chooses one of several texts, with an arrow to either side. Without texts its arrows do nothing.
class UIToggleSelector : public Component {
 public:
  /// An empty list leaves it as it is.
  void SetData(std::vector<std::string> texts, int defaultIndex = 0);
  void SetIndex(int index);
  /// Chooses the text, or the first when it isn't there; tells which it chose.
  int SetIndexFromValue(std::string_view value);

  int SelectedIndex() const { return m_selectedIndex; }
  std::string Caption() const { return text->text.Shown(); }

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
