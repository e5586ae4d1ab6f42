/*
 * Shows the season's header and a row for each tier, and keeps them in step with the player's
 * record. Bind() builds everything; Refresh() then runs on a timer and updates only the countdown
 * and the state of the rows. While a claim or a purchase runs, the rows drive the popup:
 * SetPending() covers it, OnRewardGranted() switches the WaitingCover off, and UnblockAndRefresh()
 * removes the cover and updates header and rows.
 */
#include "popups/season/season_popup.h"

#include "core/app_service.h"
#include "core/content/example_content.h"
#include "core/platform/tracking_manager.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "engine/ui/layout.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/session/waiting_cover.h"
#include "popups/season/season_pass_quori_popup.h"
#include "popups/season/season_reward_button.h"
#include "popups/season/season_tier_item.h"
#include "popups/season/speech_bubble.h"
#include "rules/title_data.h"
#include "texts/localization_manager.h"
#include "texts/season.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(SeasonPopup);

static const Season& CurrentSeason() { return TitleData::instance().season(); }
// Computed afresh on each call from the player's crowns and season record, so callers see a claim
// or a purchase as soon as the record has changed.
static SeasonTierInformation CurrentTierInformation() {
  const PlayerData& player = PlayerData::instance();
  return GetTierInformation(CurrentSeason(), player.SeasonCrowns(), &player.season);
}

void SeasonPopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
  m_bannerBinder = std::make_unique<CloudSpriteBinder>(this, banner.Get());
  m_crownPanelBinder = std::make_unique<CloudSpriteBinder>(this, crownPanelTexture.Get());
}

void SeasonPopup::Bind() {
  SetPending(false);
  speechBubble->Hide();
  BindHeader();
  BindTierItems();
  // Must follow BindTierItems(), which creates and activates the rows: Refresh() skips inactive
  // rows, and the scrolling below needs a row to measure. The popup opens at the next claimable
  // reward, or else at the tier of ongoingEarnIndex, the last one whose road is drawn as reached.
  Refresh();
  if (!TryScrollingEarnable(true)) ScrollTo(CurrentTierInformation().ongoingEarnIndex, true);
}

void SeasonPopup::BindHeader() {
  const Season& season = CurrentSeason();
  const PlayerData& player = PlayerData::instance();
  const int next = season.GetEarnableIndex(player.SeasonCrowns()) + 1;
  const int last = std::max(static_cast<int>(season.tiers.size()) - 1, 0);
  const int crowns = season.GetRemainsCrowns(player.SeasonCrowns());
  // A crownsPerReward of 0 counts as all gathered too, which keeps it out of the division for the
  // slider. With 11 tiers, last is 10: an earnable index of 9 gives next = 10 and normal progress,
  // while an index of 10 gives next = 11, a full slider and a tier label that stays at 10.
  const bool allGathered = next > last || season.crownsPerReward == 0;
  numberLabel->text = Format(Texts::seasonTitleFormat(), season.displayNumber);
  titleLabel->text = LocalizationManager::GetLocalizedText(player.Language(), season.titles, season.name);
  nextTierLabel->text = ToText(std::min(next, last));
  crownLabel->text = allGathered ? std::string(Texts::seasonAllGathered())
                                 : Format("{0}/{1}", crowns, season.crownsPerReward);
  crownSlider->SetSilently(
      allGathered ? 1 : static_cast<float>(crowns) / static_cast<float>(season.crownsPerReward));
  purchasePassButton->SetActive(!player.season.PassQuori);
  purchasedPassQuori->SetActive(player.season.PassQuori);
  m_bannerBinder->Bind(season.banner.popupTitle);
  crownPanelTexture->Object().SetActive(!season.banner.crownPanelTexture.empty());
  m_crownPanelBinder->Bind(season.banner.crownPanelTexture);
}

void SeasonPopup::BindTierItems() {
  const auto& tiers = CurrentSeason().tiers;
  // Rows are reused: the list grows when needed but never shrinks, and surplus rows are hidden.
  // With 12 rows and a season of 10 tiers, rows 10 and 11 are deactivated and the others are bound
  // again.
  while (m_items.size() < tiers.size())
    m_items.emplace_back(Instantiate(tierItemSource.name, scroll->content.Get()).Get<SeasonTierItem>());
  for (std::size_t i = 0; i < m_items.size(); ++i) {
    m_items[i]->Object().SetActive(i < tiers.size());
    if (i < tiers.size()) m_items[i]->Bind(tiers[i], *this);
  }
}

void SeasonPopup::Preview() {
  LoadExampleContent();
  PlayerData::instance().season = {.Crowns = 45, .EarnedFreeRewards = {0, 1}};
  Bind();
}
void SeasonPopup::PreviewBubble() {
  Preview();
  std::vector<SeasonRewardButton*> rewards;
  Object().CollectHereAndBelow(rewards);
  // The twelfth button in the order of collection; at() throws if there are fewer.
  rewards.at(11)->OnTapped();
}
void SeasonPopup::PreviewPass() {
  LoadExampleContent();
  PlayerData::instance().season = {
      .PassQuori = true, .Crowns = 57, .EarnedQuoriRewards = {0, 1, 2}, .EarnedFreeRewards = {0, 1, 2, 3}};
  Bind();
}
void SeasonPopup::PreviewAllEarned() {
  LoadExampleContent();
  PlayerData_Season& player = PlayerData::instance().season = {.PassQuori = true, .Crowns = 1'000};
  for (const SeasonTier& tier : CurrentSeason().tiers)
    for (const bool isQuori : {true, false}) player.EarnedReward(tier.index, isQuori);
  Bind();
}

void SeasonPopup::OnFrame() {
  // When the season is over, open pass popups are closed together with this one, since their offer
  // belongs to that season.
  if (!CurrentSeason().ongoing()) {
    for (SeasonPassQuoriPopup* pass : Spotlight::sceneCommand()->GetPoups<SeasonPassQuoriPopup>())
      pass->Close();
    return Close();
  }
  if (m_updateTimer.TryTick()) Refresh();
}

void SeasonPopup::Refresh() {
  remainTimeLabel->text = std::string(Texts::seasonPopupSeasonEndsIn()) + " " +
                          TimeHelper::ToString(TimeHelper::LeftTicks(CurrentSeason().EndDate()));
  const SeasonTierInformation information = CurrentTierInformation();
  // Inactive rows are beyond the season's tiers and may still hold a tier of an earlier binding,
  // so they are left alone.
  for (const Ref<SeasonTierItem>& item : m_items)
    if (item->Object().IsSelfActive()) item->Refresh(information);
}

void SeasonPopup::SetPending(bool pending) {
  // Enabled again on each call, because OnRewardGranted() may have disabled it during the previous
  // request.
  pendingObject->Get<WaitingCover>()->SetEnabled(true);
  pendingObject->SetActive(pending);
}

void SeasonPopup::OnRewardGranted() { pendingObject->Get<WaitingCover>()->SetEnabled(false); }

void SeasonPopup::UnblockAndRefresh() {
  SetPending(false);
  // Published even if the popup was closed in the meantime; only the display updates after the
  // check need it to be open.
  PlayerDataManager::instance().PublishClaimableSeasonReward();
  if (!IsOpen()) return;
  BindHeader();
  Refresh();
  TryScrollingEarnable(false);
}

void SeasonPopup::OnPurchasePassClicked() {
  AppService::Tracking().Event("act_season_openPassQuori");
  Spotlight::sceneCommand()->OpenPopup<SeasonPassQuoriPopup>([this](SeasonPassQuoriPopup& popup) {
    popup.onClose.Add(this, [this] {
      // Gaining the pass changes the header's buttons and the state of the pass rewards, so
      // everything is bound again. Without the pass, nothing has changed and the scroll position
      // is kept.
      if (PlayerData::instance().season.PassQuori) Bind();
    });
  });
}

// ---- Scrolling

bool SeasonPopup::TryScrollingEarnable(bool immediately) {
  const bool hasPass = PlayerData::instance().season.PassQuori;
  const SeasonTierInformation information = CurrentTierInformation();
  if (!information.CheckEarnable(hasPass)) return false;
  // GetMinEarnedIndex() is one below the next tier to claim, so a result of 3 scrolls to tier 4.
  ScrollTo(information.GetMinEarnedIndex(hasPass) + 1, immediately);
  return true;
}

void SeasonPopup::ScrollTo(int tierIndex, bool immediately) {
  if (m_items.empty()) return;  // a season without tiers
  // Rows may have been created just before, so the layout is rebuilt before a row's height is
  // read.
  RebuildLayout(*scroll->content);
  // Relies on rows of equal height without gaps: if the first one is 200 high, tier 4 starts at
  // 800.
  const float position = m_items.front()->Object().Size().y * static_cast<float>(tierIndex);
  immediately ? scroll->SetPosition(position) : scroll->GlideTo(position);
}

}  // namespace Viza
