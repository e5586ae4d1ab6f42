#pragma once
#include "core/components/clan_badge.h"
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/text_field.h"

namespace Viza {

class ClanSettingsForm;

class CreateClanPopup : public Popup {
 public:
  void OnCreated() override;
  void OpenByManager() override;
  void Preview() { OpenByManager(); }

 private:
  void OnNameFieldValueChanged();
  void OnEditBadgeButtonClicked();
  void OnCreateButtonClicked();

  Ref<TextField> nameField;
  Ref<Label> nameCharCountLabel, coinCostLabel;
  Ref<ClanBadge> badge;
  Ref<ClanSettingsForm> settingsForm;
  bool m_setupBadge = false;  // whether the player has opened the badge selection
  COMPONENT(CreateClanPopup, Popup, nameField, nameCharCountLabel, coinCostLabel, badge, settingsForm,
            OnNameFieldValueChanged, OnEditBadgeButtonClicked, OnCreateButtonClicked, Preview)
};

}  // namespace Viza
