#pragma once
#include "core/components/clan_badge.h"
#include "engine/draw/label.h"
#include "records/clans/clan_records.h"

namespace Viza {

struct IJoinClanHandlers;

/// A row in the list of clans.
class ClanView : public Component {
 public:
  void Bind(const ClanLeafletInfo& info, const Ref<IJoinClanHandlers>& handlers);
  void OnViewClicked();
  void Preview();

 private:
  Ref<ClanBadge> clanBadge;
  Ref<SceneObject> publicApply;  // shown if players must apply and the clan decides
  Ref<Label> nameLabel, memberCountLabel, trophyLabel;
  ClanLeafletInfo m_info;
  Ref<IJoinClanHandlers> m_joinClanHandlers;
  COMPONENT(ClanView, Component, clanBadge, publicApply, nameLabel, memberCountLabel, trophyLabel,
            OnViewClicked, Preview)
};

}  // namespace Viza
