#pragma once
#include "engine/draw/label.h"
#include "engine/ui/text_field.h"
#include "records/clans/clan_records.h"

namespace Viza {

class UIToggleSelector;

/// The settings of a clan, for creating or editing it.
class ClanSettingsForm : public Component {
 public:
  void Show(const ClanInfoObject& info);
  /// Whether the player has changed anything since Show().
  bool HasChanges() const;
  void WriteTo(CreateClanArgs& args) const;

  void OnCreated() override;
  void Preview() { Show({.notice = "We play every evening.", .requiredTrophies = 1'000}); }

 private:
  void OnNoticeFieldValueChanged();

  Ref<TextField> noticeField;
  Ref<Label> noticeCharCountLabel;
  Ref<UIToggleSelector> typeToggle, requiredTrophiesToggle, languageToggle;
  CreateClanArgs m_initialSettings;
  COMPONENT(ClanSettingsForm, Component, noticeField, noticeCharCountLabel, typeToggle,
            requiredTrophiesToggle, languageToggle, OnNoticeFieldValueChanged, Preview)
};

/// Shows the length of a field's text and its limit, such as "(7/20)".
void ShowLength(const TextField& field, Label& label);

}  // namespace Viza
