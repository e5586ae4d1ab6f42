#pragma once
#include "engine/draw/label.h"

namespace Viza {

/// A player's or a clan's name. Whatever it is made of, it keeps to its room: on one line, with smaller
/// letters, and in the end with fewer.
class NameLabel : public Label {
 public:
  NameLabel() { wrap = false; }
  void OnCreated() override;
  void Draw(Painter& painter) override;

 private:
  void Shorten();

  LabelText m_whole, m_shown;
  Vec2 m_room;
  COMPONENT(NameLabel, Label)
};

}  // namespace Viza
