#pragma once
#include "core/components/clan_badge.h"
#include "engine/draw/label.h"

namespace Viza {

struct ClanLeafletInfo;

/// A clan in the list of those that a player can join.
class ClanView : public Component {
 public:
  void Bind(const ClanLeafletInfo& info);
  void OnViewClicked();
  void Preview();

 private:
  Ref<ClanBadge> clanBadge;
  Ref<SceneObject> publicApply;  // the clan decides who may join
  Ref<Label> nameLabel, memberCountLabel, trophyLabel;
  COMPONENT(ClanView, Component, clanBadge, publicApply, nameLabel, memberCountLabel, trophyLabel, OnViewClicked,
            Preview)
};

}  // namespace Viza
