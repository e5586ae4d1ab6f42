#pragma once
#include "core/components/clan_badge.h"
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "player/clans/clan_data.h"

namespace Viza {

class ClanSettingsForm;

/// Changes a clan's settings, except for its name and badge.
class EditClanPopup : public Popup {
 public:
  void Bind(const ClanData& clan);
  void OnFrame() override;
  void Preview();

 private:
  void OnEditButtonClicked();

  Ref<Label> titleText;
  Ref<ClanBadge> badge;
  Ref<ClanSettingsForm> settingsForm;
  Ref<Button> editButton;
  EntityKey m_groupKey;
  COMPONENT(EditClanPopup, Popup, titleText, badge, settingsForm, editButton, OnEditButtonClicked, Preview)
};

}  // namespace Viza
