#include "popups/quests/quest_main_popup.h"

#include "core/content/example_content.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "popups/quests/quest_basic_item.h"
#include "popups/quests/quest_large_ad_box_item.h"
#include "records/quests/new_quest_helper.h"
#include "rules/quests/quest_kinds.h"
#include "texts/quests.h"
#include "texts/time_texts.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {

REGISTER_COMPONENT(QuestMainPopup);

namespace {

/// Returns the quest's rank for sorting: claimable quests come first, and quests whose reward was already
/// claimed come last.
int RankOf(const IQuestData& quest) {
  const PlayerData& player = PlayerData::instance();
  if (quest.isDone) return 2;
  return NewQuestHelper::IsClaimable(quest, player.gameProgress, player.MaxBattleTrophy()) ? 0 : 1;
}

}  // namespace

void QuestMainPopup::OnCreated() {
  Popup::OnCreated();
  tabGroup->onTabSelected.Add(this, &QuestMainPopup::SelectTab);
  // Several events can come at once, so OnFrame updates the list.
  const auto markOutdated = [this] { m_isOutdated = true; };
  PlayerData& player = PlayerData::instance();
  player.GameProgressChanged.Add(this, [=](ProgressType) { markOutdated(); });
  player.QuestStatusChanged.Add(this, [=](NewQuestFrequencyType) { markOutdated(); });
  player.QuestDailyChanged.Add(this, markOutdated);
  player.QuestWeeklyChanged.Add(this, markOutdated);
}

void QuestMainPopup::OpenWithSetup(int tabIndex) { tabGroup->SetTabs(tabIndex); }

void QuestMainPopup::SelectTab(int tabIndex) {
  m_tab = static_cast<NewQuestFrequencyType>(tabIndex);
  m_order.Reset();
  ShowQuests();
}

void QuestMainPopup::ShowQuests() {
  m_isOutdated = false;
  const PlayerData& player = PlayerData::instance();
  const bool isDaily = m_tab == NewQuestFrequencyType::Daily;
  const std::optional<QuestSet>& questSet = isDaily ? player.quest_daily : player.quest_weekly;
  const std::vector<IQuestData> quests = m_order.SortRowsOnce(questSet.value_or(QuestSet()).quests, RankOf);
  questLargeAdBoxItem->Object().SetActive(isDaily);
  if (isDaily) questLargeAdBoxItem->Setup();
  while (m_items.size() < quests.size())
    m_items.emplace_back(Instantiate(questBasicItemTemplate.name, questList.Get()).Get<QuestBasicItem>());
  for (std::size_t i = 0; i < m_items.size(); ++i) {
    m_items[i]->Object().SetActive(i < quests.size());
    if (i < quests.size()) m_items[i]->Setup(m_tab, quests[i]);
  }
  SetupTabBadge();
}

void QuestMainPopup::SetupTabBadge() {
  const auto show = [](Label& badge, const std::optional<QuestSet>& quests) {
    const int done = QuestSetExtension::GetDoneCount(quests), all = QuestSetExtension::GetQuestCount(quests);
    badge.Object().SetActive(done < all);
    badge.text = Format("{0}/{1}", done, all);
  };
  show(*dailyQuestTabBadgeLabel, PlayerData::instance().quest_daily);
  show(*weeklyQuestTabBadgeLabel, PlayerData::instance().quest_weekly);
}

/// Updates the list if it is outdated, and the time until the next quests. Closes the popup when new quests
/// are due or the player has none.
void QuestMainPopup::OnFrame() {
  const PlayerData& player = PlayerData::instance();
  const bool isDaily = m_tab == NewQuestFrequencyType::Daily;
  const std::optional<QuestSet>& questSet = isDaily ? player.quest_daily : player.quest_weekly;
  const Ticks left = TimeHelper::LeftTicks(questSet ? questSet->nextRefreshTimestamp : 0);
  if (left <= Ticks(0) || (isDaily && !player.quest_largeAdBox)) return Close();
  if (m_isOutdated) ShowQuests();
  countText->text = Format(Texts::questRefreshAtTime(), TimeHelper::ToString(left));
}

/// Returns example quests, one of them done and one locked. `seconds` is the time until the next quests.
static QuestSet ExampleQuests(int seconds) {
  const auto quest = [](std::string_view type, int maxValue) {
    IQuestData data;
    data.type = type;
    data.maxValue = maxValue;
    data.rewardId = 1102;
    data.refreshCount = 2;
    return data;
  };
  QuestSet set{.nextRefreshTimestamp = TimeHelper::NowTimestamp() + seconds,
               .quests = {quest("MonsterKill", 500), quest("MergeTower", 200), quest("WinBattleMode", 3),
                          quest("OpenAnyChest", 2), quest("PlayDungeonMode", 1)}};
  set.quests[1].isDone = true;
  set.quests[3].reqTrophy = 400;
  return set;
}

void QuestMainPopup::Preview() {
  LoadExampleContent();
  PlayerData& player = PlayerData::instance();
  player.gameProgress.Set(ProgressType::KillMonstersCount, 730);
  player.quest_daily = ExampleQuests(45'000);
  player.quest_weekly = ExampleQuests(400'000);
  player.quest_largeAdBox = {.maxValue = 5, .rewardId = 4003, .dayLimitCount = 1};
  OpenWithSetup(0);
}
void QuestMainPopup::PreviewWeekly() {
  Preview();
  OpenWithSetup(1);
}
void QuestMainPopup::PreviewDone() {
  Preview();
  PlayerData& player = PlayerData::instance();
  for (IQuestData& quest : player.quest_daily->quests) {
    quest.isDone = true;
    quest.reqTrophy = 0;
  }
  player.quest_largeAdBox->dayLimitCount = 0;
  ShowQuests();
}

}  // namespace Viza
