#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

class RoomMember;

/// Who a player of the room is: name, clan, trophies and flag.
class UIPlayerInfo : public Component {
 public:
  void Bind(const RoomMember& member, bool asOpponent);

 private:
  Ref<Label> nameText, clanText, trophyText;
  Ref<Image> flag;
  Ref<SceneObject> disconnectedMark;
  COMPONENT(UIPlayerInfo, Component, nameText, clanText, trophyText, flag, disconnectedMark)
};

}  // namespace Viza
