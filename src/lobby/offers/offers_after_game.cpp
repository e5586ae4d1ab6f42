#include "lobby/offers/offers_after_game.h"

#include "core/device/prefs.h"
#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/scenes/spotlight.h"
#include "engine/outcome.h"
#include "lobby/frame/scene_sub_jobs.h"
#include "lobby/offers/offer_conditions.h"
#include "lobby/offers/shop_shortcut_button.h"
#include "player/backend/lobby_component.h"
#include "player/backend/shop_component.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "popups/rewards/earn_reward.h"
#include "popups/shop/package_popup.h"
#include "popups/shop/support_package_legend_popup.h"
#include "popups/shop/support_popup.h"
#include "rules/rewards/garage.h"
#include "rules/title_data.h"
#include "texts/texts.h"
#include "widgets/goods/package_offer.h"

namespace Viza {

// ---- How each is shown. Until its turn has come the offer may have ended.

static void ShowPackage(const PackageOffer& offer) {
  Spotlight::sceneCommand()->OpenPopup<PackagePopup>([&](PackagePopup& popup) { popup.SetPackage(offer); });
}

static void ShowTierPackage() {
  const PlayerData& player = PlayerData::instance();
  if (player.IsTierPackageActive()) ShowPackage(OfferOf(player.specialDeal->tierPackageDeals.front()));
}

static void ShowStarterPack() {
  const PlayerData& player = PlayerData::instance();
  if (player.StarterPackageAvailable()) ShowPackage(OfferOf(player.specialDeal->oncePackageDeals.front()));
}

/// Not again for some hours.
static void ShowSupportPackageLegend1(VizaType tower) {
  const std::string& product = TitleData::instance().garage().supportPackages.front().productId;
  Prefs::SupportPackageLegend1::ClearAndReset();
  Spotlight::sceneCommand()->OpenPopup<SupportPackageLegendPopup>(
      [&](SupportPackageLegendPopup& popup) { popup.SetData(tower, product); });
}

static void EarnSupport(SupportPopup& popup) {
  const Vec2 from = popup.EffectPosition();
  popup.Close();
  const auto stopWaiting = ShowSpinner();
  LobbyComponent::EarnSupportDeal(
      [=](const std::vector<AddedResult>& results) {
        stopWaiting();
        for (const AddedResult& added : results)
          EarnReward(RewardType::Chest, added, {}, {.place = from, .chest = ChestType::Support});
      },
      [=] {
        stopWaiting();
        AlertPopup::Open(Texts::GetChestName(ChestType::Support), Texts::alertPopupFailedWithUnknown());
      });
}

static void ShowSupport() {
  const auto& deal = PlayerData::instance().supportDeal;
  if (!deal || !deal->activated || deal->rewards.empty()) return;
  Spotlight::sceneCommand()->OpenPopup<SupportPopup>([&](SupportPopup& popup) {
    popup.SetPopup(deal->rewards.front().chest, [&popup] { EarnSupport(popup); });
  });
}

// ---- Which it is

static Routine Show(std::function<void()> open) {
  open();
  co_await EndOfFrame{};
}
static void Add(SceneSubJobs& jobs, std::string name, std::function<void()> open) {
  jobs.Add(SubJob{std::move(name), Show(std::move(open))});
}

void OffersAfterGame::Check(BaseScene& scene, SceneSubJobs& jobs) {
  const auto& game = PlayerCache::instance().lastHistory;
  if (!game) return;
  if (OfferConditions::ForStarterPack(*game)) return Add(jobs, "showStarterPack", ShowStarterPack);
  if (OfferConditions::ForTierPackage(*game)) return Add(jobs, "showTierPackage", ShowTierPackage);

  // The jobs live as long as the scene, and the server may answer later.
  const auto add = [scene = Ref<BaseScene>(&scene), &jobs](std::string name, std::function<void()> open) {
    if (scene) Add(jobs, std::move(name), std::move(open));
  };
  if (const VizaType legend = OfferConditions::LegendToRecommend(*game); legend != VizaType::None) {
    ShopComponent::CheckSupportPackageLegend1(
        legend, TitleData::instance().garage().supportPackages.front().productId, [=](const JsonObject&) {
          add("showSupportPackageLegend1", [legend] { ShowSupportPackageLegend1(legend); });
        });
  } else if (OfferConditions::ForSupport(*game)) {
    const auto onCheck = [=](bool isNew) {
      if (isNew) add("showSupport", ShowSupport);
    };
    scene.Start(ShopComponent::CheckSupportDeal(onCheck, {}));
  }
}

// ---- The starter pack

/// The server makes it once the player has come so far.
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
