#include "popups/modes/matching_popup.h"

#include <algorithm>

#include "core/sound/play_sound.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "engine/random_index.h"
#include "player/guidance/guidance.h"
#include "player/player_data.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/random_number_gen.h"
#include "texts/loading_hints.h"
#include "texts/modes.h"
#include "texts/text_getter.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(MatchingPopup);

static double CappedRealTime() { return World::Current().GetClock().CappedRealTime(); }

void MatchingPopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
  lastUpdateDotTime = CappedRealTime();
}

void MatchingPopup::OpenByManager() {
  Popup::OpenByManager();
  _openedTime = CappedRealTime();
  closeButtonObject->SetActive(!GuidanceHelper::HideQuickMatchCloseButton());
}

void MatchingPopup::SetupText(GameMode mode) {
  versus->sprite = GameModeHelper::IsCoopLike(mode) ? "art/together" : "art/versus";
  leftTimeSec = 5;
  m_notice.clear();
  if (const Deck* deck = PlayerData::instance().CurrentDeck())
    kingImage->sprite = UIPools::GetKingHeroSprite(deck->KingTower);
  ShowTitle();
  tipTitleText->text = Texts::tipTitleText();
  std::vector<std::pair<double, Texts::TextGetter>> shuffled;
  for (const Texts::TextGetter tip : Texts::loadingHints())
    shuffled.emplace_back(RandomNumberGen::NextDouble(), tip);
  std::ranges::stable_sort(shuffled, {}, [](const auto& each) { return each.first; });
  tips.clear();
  for (const auto& [key, tip] : shuffled) tips.push_back(tip);
  tipIndex = RandomIndex(tips.size());
  ChangeTip(false);
}

void MatchingPopup::SetEstimatedTime(int seconds) {
  leftTimeSec = seconds;
  prevTimeSec = static_cast<int>(CappedRealTime()) + 1;
  ShowSubtitle();
}

/// Shows the close button after a while if it is hidden. During the first guide, the popup opens without the
/// button, so that the player doesn't cancel the search.
void MatchingPopup::UpdateCloseButton() {
  if (closeButtonObject->IsSelfActive() || CappedRealTime() - _openedTime < _hideCloseButtonTime) return;
  closeButtonObject->SetActive(true);
  Guidance::Throw(GuidanceException::NoMatchingStartingMainQuest);
}

void MatchingPopup::OnFrame() {
  UpdateCloseButton();
  if (CappedRealTime() - lastUpdateDotTime >= 1) {
    lastUpdateDotTime = CappedRealTime();
    ShowTitle();
    dotCount = (dotCount + 1) % (MaxDotCount + 1);
  }
  const int now = static_cast<int>(CappedRealTime());
  if (now <= prevTimeSec) return;
  leftTimeSec = std::max(leftTimeSec - 1, 0);
  prevTimeSec = now;
  ShowSubtitle();
}

void MatchingPopup::ShowTitle() {
  SetTitle(Format(Texts::popupMatchingSearching(), std::string(static_cast<std::size_t>(dotCount), '.')));
}
void MatchingPopup::SetNotice(std::string_view text) {
  m_notice = text;
  ShowSubtitle();
}

void MatchingPopup::ShowSubtitle() {
  if (!m_notice.empty()) {
    subtitleText->text = m_notice;
  } else if (leftTimeSec > 0) {
    subtitleText->text = Format(Texts::popupMatchingEstimatedTime(), leftTimeSec);
  } else {
    // A constant "0 seconds" would look as if the game hangs.
    subtitleText->text = Texts::popupMatchingSoon();
  }
}

void MatchingPopup::ChangeTip(bool playSFX) {
  if (tips.empty()) return;
  tipText->text = tips[tipIndex]();
  tipIndex = (tipIndex + 1) % tips.size();
  if (playSFX) PlaySound("Button");
}

void MatchingPopup::OnTouchDown(PointerEvent& touch) {
  Popup::OnTouchDown(touch);
  ChangeTip(true);
}

void MatchingPopup::Preview() {
  SetupText(GameMode::Coop);
  SetEstimatedTime(5);
}
void MatchingPopup::PreviewLate() {
  SetupText(GameMode::Battle);
  SetEstimatedTime(0);
}

}  // namespace Viza
