#pragma once
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "popups/quests/remembered_order.h"
#include "rules/quests/quest_types.h"

namespace Viza {

class QuestBasicItem;
class QuestLargeAdBoxItem;
class TabGroup;

class QuestMainPopup : public Popup {
 public:
  /// `tabIndex` is 0 for daily quests and 1 for weekly ones.
  void OpenWithSetup(int tabIndex);
  void SelectTab(int tabIndex);

  void OnCreated() override;
  void OnFrame() override;
  void Preview();
  void PreviewWeekly();
  void PreviewDone();

 private:
  void ShowQuests();
  void SetupTabBadge();

  TemplateName questBasicItemTemplate;
  Ref<SceneObject> questList;
  Ref<TabGroup> tabGroup;
  Ref<QuestLargeAdBoxItem> questLargeAdBoxItem;
  Ref<Label> countText, dailyQuestTabBadgeLabel, weeklyQuestTabBadgeLabel;
  std::vector<Ref<QuestBasicItem>> m_items;
  NewQuestFrequencyType m_tab{};
  RememberedOrder m_order;
  bool m_isOutdated = false;
  COMPONENT(QuestMainPopup, Popup, questBasicItemTemplate, questList, tabGroup, questLargeAdBoxItem,
            countText, dailyQuestTabBadgeLabel, weeklyQuestTabBadgeLabel, Preview, PreviewWeekly, PreviewDone)
};

}  // namespace Viza
