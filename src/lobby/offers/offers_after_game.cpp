#include "lobby/offers/offers_after_game.h"

#include "core/device/prefs.h"
#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/scenes/spotlight.h"
#include "engine/outcome.h"
#include "lobby/offers/package_popup_helpers.h"
#include "lobby/offers/shop_shortcut_button.h"
#include "lobby/scene/scene_sub_jobs.h"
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

/// Claims the deal. Resets SeenSupportDealActivatedAt before the request, so that the deal is offered again
/// if the request fails.
static void ClaimSupportDeal(SupportPopup& popup) {
  const Vec2 from = popup.EffectPosition();
  popup.Close();
  Prefs::SeenSupportDealActivatedAt = 0;
  const auto hideSpinner = ShowSpinner();
  LobbyComponent::EarnSupportDeal(
      [=](const std::vector<AddedResult>& results) {
        hideSpinner();
        QueueRewards(results, from);
      },
      [=](const std::string& reason) {
        hideSpinner();
        AlertPopup::Open(Texts::GetChestName(ChestType::Support), FailureText(reason));
      });
}

static bool ShouldOfferSupportDeal() {
  const auto& deal = PlayerData::instance().supportDeal;
  return deal && deal->activated && !deal->rewards.empty() &&
         deal->activatedAt != Prefs::SeenSupportDealActivatedAt;
}
static void ShowSupportPopup() {
  if (!ShouldOfferSupportDeal()) return;
  const auto& deal = PlayerData::instance().supportDeal;
  Spotlight::sceneCommand()->OpenPopup<SupportPopup>([&](SupportPopup& popup) {
    popup.SetPopup(deal->rewards.front().chest, [&popup] { ClaimSupportDeal(popup); });
    popup.onClose.Add(&popup, [seen = deal->activatedAt] { Prefs::SeenSupportDealActivatedAt = seen; });
  });
}

// ---- Offers after a game

static Routine ToRoutine(std::function<void()> open) {
  open();
  co_await EndOfFrame{};
}
static void AddJob(SceneSubJobs& jobs, std::string name, std::function<void()> open) {
  jobs.Add(SubJob{std::move(name), ToRoutine(std::move(open))});
}

// Whether this kind of package has been offered before. CheckDeals offers each kind only once, because there
// is no app store in which players could buy it.
static bool HasBeenOffered(OfferedPackage offer) {
  return PlayerData::instance().guidance.AlreadyOffered(offer);
}

static std::function<void()> MakeOfferAction(OfferedPackage offer, std::function<void()> open) {
  return [=] {
    QuestComponent::MarkPackageOffered(offer);
    open();
  };
}

void OffersAfterGame::AddShowTierPackage(SceneSubJobs& jobs) {
  AddJob(jobs, "showTierPackage",
         MakeOfferAction(OfferedPackage::TierPackage, TierPackagePopupHelper::ShowPopup));
}
void OffersAfterGame::AddShowSupportPackageLegend1(SceneSubJobs& jobs, VizaType legend) {
  AddJob(jobs, "showSupportPackageLegend1", MakeOfferAction(OfferedPackage::SupportPackageLegend1, [legend] {
           SupportPackageLegend1PopupHelper::ShowPopup(legend);
         }));
}

void OffersAfterGame::CheckDeals(BaseScene& scene, SceneSubJobs& jobs) {
  using enum OfferedPackage;
  const auto& game = PlayerCache::instance().lastHistory;
  if (!game) return;
  if (!HasBeenOffered(StarterPack) && StarterPackPopupHelper::CheckConditionForDungeonMode(*game))
    return AddJob(jobs, "showStarterPack", MakeOfferAction(StarterPack, StarterPackPopupHelper::ShowPopup));
  if (!HasBeenOffered(TierPackage) && (TierPackagePopupHelper::CheckConditionForDungeonMode(*game) ||
                                       TierPackagePopupHelper::CheckConditionForBattleMode(*game)))
    return AddShowTierPackage(jobs);

  // The server may reply after the scene has ended, and `jobs` ends with the scene.
  const Ref<BaseScene> sceneRef(&scene);
  using namespace SupportPackageLegend1PopupHelper;
  if (const VizaType legend = HasBeenOffered(SupportPackageLegend1) ? VizaType::None : CheckCondition(*game);
      legend != VizaType::None) {
    CheckServer(legend, [=, &jobs] {
      if (sceneRef) AddShowSupportPackageLegend1(jobs, legend);
    });
  } else if (IsLostDuel(*game)) {
    const auto onCheck = [=, &jobs](bool) {
      if (ShouldOfferSupportDeal() && sceneRef) AddJob(jobs, "showSupport", ShowSupportPopup);
    };
    scene.StartRoutine(ShopComponent::CheckSupportDeal(onCheck, {}));
  }
}

// ---- The starter pack

/// Requests the special deals, which include the starter pack once it is unlocked. Then shows the pack,
/// unless the player is busy.
static Routine OpenStarterPack(Ref<ShopShortcutButton> button) {
  const Outcome reply;
  ShopComponent::CheckSpecialDeal([done = reply.SuccessCallback()](bool) { done(); }, reply.FailureCallback(),
                                  "Unsealed");
  co_await reply;
  if (button && Spotlight::sceneCommand()->IsIdle()) button->StarterPackButtonClick();
}

void OffersAfterGame::AddShowStarterPack(SceneSubJobs& jobs, ShopShortcutButton& button) {
  jobs.Add(SubJob{"openStarterPack", OpenStarterPack(&button)});
}

}  // namespace Viza
