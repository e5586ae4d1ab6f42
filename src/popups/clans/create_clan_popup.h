#pragma once
#include "core/components/clan_badge.h"
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/text_field.h"

namespace Viza {

class ClanChoices;

/// Founds a clan. Nothing needs to be set when it opens.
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
  Ref<ClanChoices> choices;
  bool m_setupBadge = false;  // the player has looked at the badges, if only to keep the first
  COMPONENT(CreateClanPopup, Popup, nameField, nameCharCountLabel, coinCostLabel, badge, choices,
            OnNameFieldValueChanged, OnEditBadgeButtonClicked, OnCreateButtonClicked, Preview)
};

}  // namespace Viza
