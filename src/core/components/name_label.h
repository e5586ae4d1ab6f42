#pragma once
#include "engine/draw/label.h"

namespace Viza {

/// Shows a player's or clan's name on one line. A long name gets a smaller font, and is shortened if that
/// isn't enough.
class NameLabel : public Label {
 public:
  NameLabel() { wrap = false; }
  void OnCreated() override;
  void Draw(Painter& painter) override;

 private:
  void Shorten();

  LabelText m_fullText, m_shortenedText;
  Vec2 m_fittedSize;
  COMPONENT(NameLabel, Label)
};

}  // namespace Viza
