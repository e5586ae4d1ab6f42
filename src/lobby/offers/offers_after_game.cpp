#include "lobby/offers/offers_after_game.h"

#include "core/device/prefs.h"
#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/scenes/spotlight.h"
#include "engine/outcome.h"
#include "lobby/frame/scene_sub_jobs.h"
#include "lobby/offers/package_popup_helpers.h"
#include "lobby/offers/shop_shortcut_button.h"
#include "player/backend/failure_text.h"
#include "player/backend/lobby_component.h"
#include "player/backend/quest_component.h"
#include "player/backend/shop_component.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "popups/rewards/reward_queue.h"
#include "popups/shop/support_popup.h"
#include "rules/rewards/chest_types.h"
#include "rules/towers/viza_type.h"
#include "texts/enum_texts.h"

namespace Viza {

// ---- Support for players who lose many duels

/// Claims the deal. Resets SeenSupport before the request, so that the deal is offered again if the request
/// fails.
static void EarnSupport(SupportPopup& popup) {
  const Vec2 from = popup.EffectPosition();
  popup.Close();
  Prefs::SeenSupport = 0;
  const auto stopWaiting = ShowSpinner();
  LobbyComponent::EarnSupportDeal(
      [=](const std::vector<AddedResult>& results) {
        stopWaiting();
        QueueRewards(results, from);
      },
      [=](const std::string& reason) {
        stopWaiting();
        AlertPopup::Open(Texts::GetChestName(ChestType::Support), FailureText(reason));
      });
}

static bool IsSupportWaiting() {
  const auto& deal = PlayerData::instance().supportDeal;
  return deal && deal->activated && !deal->rewards.empty() && deal->activatedAt != Prefs::SeenSupport;
}
static void ShowSupport() {
  if (!IsSupportWaiting()) return;
  const auto& deal = PlayerData::instance().supportDeal;
  Spotlight::sceneCommand()->OpenPopup<SupportPopup>([&](SupportPopup& popup) {
    popup.SetPopup(deal->rewards.front().chest, [&popup] { EarnSupport(popup); });
    popup.onClose.Add(&popup, [seen = deal->activatedAt] { Prefs::SeenSupport = seen; });
  });
}

// ---- Offers after a game

static Routine Show(std::function<void()> open) {
  open();
  co_await EndOfFrame{};
}
static void Add(SceneSubJobs& jobs, std::string name, std::function<void()> open) {
  jobs.Add(SubJob{std::move(name), Show(std::move(open))});
}

// Whether this kind of package has been offered before. CheckDeals offers each kind only once, because there
// is no app store in which players could buy it.
static bool HasSeen(OfferedPackage offer) { return PlayerData::instance().guidance.AlreadyOffered(offer); }

static std::function<void()> Once(OfferedPackage offer, std::function<void()> open) {
  return [=] {
    QuestComponent::RequestDoneOffer(offer);
    open();
  };
}

void OffersAfterGame::AddShowTierPackage(SceneSubJobs& jobs) {
  Add(jobs, "showTierPackage", Once(OfferedPackage::TierPackage, TierPackagePopupHelper::ShowPopup));
}
void OffersAfterGame::AddShowSupportPackageLegend1(SceneSubJobs& jobs, VizaType legend) {
  Add(jobs, "showSupportPackageLegend1", Once(OfferedPackage::SupportPackageLegend1, [legend] {
        SupportPackageLegend1PopupHelper::ShowPopup(legend);
      }));
}

void OffersAfterGame::CheckDeals(BaseScene& scene, SceneSubJobs& jobs) {
  using enum OfferedPackage;
  const auto& game = PlayerCache::instance().lastHistory;
  if (!game) return;
  if (!HasSeen(StarterPack) && StarterPackPopupHelper::CheckConditionForDungeonMode(*game))
    return Add(jobs, "showStarterPack", Once(StarterPack, StarterPackPopupHelper::ShowPopup));
  if (!HasSeen(TierPackage) && (TierPackagePopupHelper::CheckConditionForBattleMode(*game) ||
                                TierPackagePopupHelper::CheckConditionForDungeonMode(*game)))
    return AddShowTierPackage(jobs);

  // The server may reply after the scene has ended, and `jobs` ends with the scene.
  const Ref<BaseScene> asker(&scene);
  using namespace SupportPackageLegend1PopupHelper;
  if (const VizaType legend = HasSeen(SupportPackageLegend1) ? VizaType::None : CheckCondition(*game);
      legend != VizaType::None) {
    CheckServer(legend, [=, &jobs] {
      if (asker) AddShowSupportPackageLegend1(jobs, legend);
    });
  } else if (IsLostDuel(*game)) {
    const auto onCheck = [=, &jobs](bool) {
      if (IsSupportWaiting() && asker) Add(jobs, "showSupport", ShowSupport);
    };
    scene.Start(ShopComponent::CheckSupportDeal(onCheck, {}));
  }
}

// ---- The starter pack

/// Requests the special deals, which include the starter pack once it is unlocked. Then shows the pack,
/// unless the player is busy.
static Routine OpenStarterPack(Ref<ShopShortcutButton> button) {
  const Outcome answer;
  ShopComponent::CheckSpecialDeal([done = answer.Success()](bool) { done(); }, answer.Failure(), "Unsealed");
  co_await answer;
  if (button && Spotlight::sceneCommand()->IsIdle()) button->StarterPackButtonClick();
}

void OffersAfterGame::AddShowStarterPack(SceneSubJobs& jobs, ShopShortcutButton& button) {
  jobs.Add(SubJob{"openStarterPack", OpenStarterPack(&button)});
}

}  // namespace Viza
