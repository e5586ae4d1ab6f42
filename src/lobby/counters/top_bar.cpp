#include "lobby/counters/top_bar.h"

#include <algorithm>
#include <cmath>

#include "core/popups/popup.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "player/backend/clan_component.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/play_fab_auth_service.h"
#include "popups/account/profile_popup.h"
#include "popups/trophies/trophy_road_popup.h"
#include "rules/ranks/exp_rule.h"

namespace Viza {

REGISTER_COMPONENT(TopBar);
REGISTER_COMPONENT(TopBarActivationComponent);

static constexpr int minFlyingCount = 1, maxFlyingCount = 20;
static constexpr Gradient kPassOwnerGradient{
    {1, 0.95f, 0.69f}, {1, 0.95f, 0.69f}, {1, 0.6f, 0.12f}, {1, 0.6f, 0.12f}};

// ---- Contents

void TopBar::OnCreated() {
  m_animator = Object().Get<Animator>();
  trophyUnit->targetUnitText = trophyLabel;
  if (!Object().GetHereOrAbove<Popup>()) return;
  m_type = TopBarTypes::Viewer;
  std::vector<Button*> buttons;
  Object().CollectHereAndBelow(buttons);
  for (Button* button : buttons) button->takesTouches = false;
}

void TopBar::OnStarted() {
  ISubscribePlayerData::OnStarted();
  if (m_type == TopBarTypes::LobbyMain) StartRoutine(ShowLastDisplayedValues());
  SubscribeToClanChanges();
}

void TopBar::OnEnabled() {
  if (m_type == TopBarTypes::Viewer) StartRoutine(ShowLastDisplayedValues());
}

/// Whether the bar's popup is closed. The bar is updated when the popup opens again.
bool TopBar::IsInClosedPopup() const { return m_type == TopBarTypes::Viewer && !Object().IsActiveInScene(); }

void TopBarActivationComponent::OnStarted() {
  Object().SetActive(Object().GetHereOrAbove<TopBar>()->Type() == activationType);
}

/// Updates the clan's badge when the clan's data changes, or when the player leaves the clan.
void TopBar::SubscribeToClanChanges() {
  BaseScene* scene = Spotlight::sceneCommand();
  if (!scene) return;
  const auto show = [self = Ref<TopBar>(this)] {
    if (self) self->SetClanInfo();
  };
  scene->EventBus().Subscribe(EventSourceTypes::UpdatedClan, [show](const std::any&) { show(); });
  scene->EventBus().Subscribe(EventSourceTypes::LeftClan, show);
}

/// Shows the numbers that the lobby showed last. Later changes are animated.
Routine TopBar::ShowLastDisplayedValues() {
  while (!isPlayerDataReady) co_await Seconds{0.1f};
  BindInfo();
  const ManagedPlayerData shown = PlayerDataManager::instance().InitialPlayerData();
  // Cancels animations that are left from the last use of the pooled popup.
  for (const auto& label : {coinText, diamondText}) CancelTweens(label->Object());
  Flying::ShowNumber(*coinText, shown.coins);
  Flying::ShowNumber(*diamondText, shown.diamonds);
  Flying::ShowNumber(*trophyLabel, shown.battleTrophy);
  OnExpChanged({.finalAmount = shown.exp});
}

void TopBar::OnPlayerDataChanged() {
  BindInfo();
  ISubscribePlayerData::OnPlayerDataChanged();
}

void TopBar::BindInfo() {
  const PlayerData& player = PlayerData::instance();
  nicknameLabel->text = player.player.nickname;
  nicknameLabel->gradient = player.season.PassQuori ? kPassOwnerGradient : Gradient{};
  devPlaycountLabel->text = Format("PlayCount:{0}", player.GamePlayed());
  SetClanInfo();
}

void TopBar::SetClanInfo() {
  const SharedClan& clan = ClanComponent::Data;
  clan ? clanBadge->Bind(clan->Info.emblemIndex, clan->Info.emblemColor) : clanBadge->SetNoClan();
}

// ---- Coins and diamonds

void TopBar::OnCounterChanged(const PlayerDataChangeArgument& change) {
  if (IsInClosedPopup()) return;
  if (change.counter == AddAmountType::Coin) OnCoinsChanged(change);
  if (change.counter == AddAmountType::Diamond) OnDiamondsChanged(change);
}
void TopBar::OnCoinsChanged(const PlayerDataChangeArgument& change) {
  static const Flying::IconStyle style{"currency/coin", "FlyCoinStart", "FlyCoinEnd", 0.06f, 0.04f};
  AnimateChange(change, 2, style, {coinIcon, coinText});
}
void TopBar::OnDiamondsChanged(const PlayerDataChangeArgument& change) {
  static const Flying::IconStyle style{"currency/diamond", "FlyDiamondStart", "FlyDiamondEnd", 0.07f, 0.06f};
  AnimateChange(change, 3, style, {diamondIcon, diamondText});
}

void TopBar::AnimateChange(const PlayerDataChangeArgument& change, float iconCountFactor,
                           const Flying::IconStyle& style, const Flying::CounterWidgets& counter) {
  const int add = change.addAmount;
  if (m_type == TopBarTypes::Viewer) {      // the icons fly to the lobby's bar, which this bar covers
    constexpr float kFlightSeconds = 1.1f;  // seconds until the icons arrive
    CancelTweens(counter.label->Object());
    return Flying::AnimateLabel(counter.label, add, change.finalAmount, 0.5f, add > 0 ? kFlightSeconds : 0);
  }
  if (add == 0) return Flying::ShowNumber(*counter.label, change.finalAmount);
  const auto finish = [this, onFinal = change.onFinal] {
    queuePlaying = false;
    if (onFinal) onFinal();
  };
  flyingQueue.emplace(change, [=, this] {
    if (add < 0) return Flying::AnimateLabel(counter.label, add, change.finalAmount, 0.5f, 0, finish);
    const int count = std::clamp(static_cast<int>(iconCountFactor * std::log(static_cast<float>(add))),
                                 minFlyingCount, maxFlyingCount);
    Flying::ShowAddAmountEffect(change.from, add);
    Flying::FlyIconsToCounter(*this, change, count, style, counter, finish);
  });
}

void TopBar::OnFrame() {
  if (queuePlaying || flyingQueue.empty() || Flying::MustWaitForPopup(*this, flyingQueue.front().first))
    return;
  queuePlaying = true;
  const std::function<void()> next = std::move(flyingQueue.front().second);
  flyingQueue.pop();
  next();
}

// ---- Trophies and experience

void TopBar::OnTrophiesChanged(const PlayerDataChangeArgument& change) {
  if (IsInClosedPopup()) return;
  // If `trophyUnit` is the active counter, it animates the change.
  if (FlyingUnit::FindActive(AddAmountType::Trophy) != trophyUnit.Get())
    Flying::ShowNumber(*trophyLabel, change.finalAmount);
}

static float LevelProgressOf(int exp) { return std::clamp(ExpRule::GetNextLevelRate(exp), 0.0f, 1.0f); }

void TopBar::OnExpChanged(const PlayerDataChangeArgument& change) {
  if (IsInClosedPopup()) return;
  const int exp = change.finalAmount, before = exp - change.addAmount;
  const int level = ExpRule::GetLevel(exp), levelBefore = ExpRule::GetLevel(before);
  const auto showLevel = [this](int shown) { levelLabel->text = std::to_string(shown); };
  if (change.addAmount == 0 || level < levelBefore) {
    showLevel(level);
    return expSlider->SetSilently(LevelProgressOf(exp));
  }
  showLevel(levelBefore);
  if (level == levelBefore) return AnimateExpSlider(LevelProgressOf(before), LevelProgressOf(exp), 0);
  AnimateExpSlider(LevelProgressOf(before), 1, 0, [=, this] {
    showLevel(level);
    if (Animator* bump = levelLabel->Object().Get<Animator>()) bump->SetTrigger("Bump");
    AnimateExpSlider(0, LevelProgressOf(exp), 1);
  });
}

void TopBar::AnimateExpSlider(float from, float to, float delay, std::function<void()> onFinal) {
  expSlider->SetSilently(from);
  TweenSlider(*expSlider, to, {.seconds = 2, .delay = delay, .onEnd = std::move(onFinal)});
}

// ---- Buttons

void TopBar::OnClickProfile() {
  OpenProfile(PlayFabAuthService::PlayFabId, {ProfilePopupCaller::Types::TopBar});
}
void TopBar::OnClickTrophy() {
  Spotlight::sceneCommand()->OpenPopup<TrophyRoadPopup>([](TrophyRoadPopup& popup) {
    popup.Bind(-1);
    popup.onClose.Add(&popup, [] { PlayerDataManager::instance().OnTrophyRoadChanged.Raise(); });
  });
}
void TopBar::OnClickAddCoin() {
  if (OnClickFocusEvent) OnClickFocusEvent(PanelContentType::ShopCoin);
}
void TopBar::OnClickAddDiamond() {
  if (OnClickFocusEvent) OnClickFocusEvent(PanelContentType::ShopDiamond);
}

}  // namespace Viza
