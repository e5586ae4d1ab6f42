#include "popups/modes/dungeon_claim_popup.h"

#include "core/content/example_content.h"
#include "core/popups/spinner_popup.h"
#include "core/scenes/spotlight.h"
#include "player/backend/dungeon_component.h"
#include "player/player_progress.h"
#include "popups/modes/dungeon_rewards.h"
#include "popups/rewards/reward_queue.h"
#include "rules/dungeons/dungeon.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"
#include "texts/common.h"
#include "texts/modes.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(DungeonClaimPopup);

static void Claim(const DungeonEntry& entry, const Ref<SceneObject>& rewardButton) {
  const auto hideSpinner = ShowSpinner();
  const Vec2 from = rewardButton ? rewardButton->WorldPosition() : Vec2{};
  DungeonComponent::EarnDungeonReward(
      entry.rewardType, entry.id, entry.rewardLevel,
      [=](const std::vector<AddedResult>& added, const std::vector<AdditionalTowerInfo>& towers) {
        hideSpinner();
        OnAddedResults(added, towers, rewardButton.Get(), from, from);
      },
      hideSpinner);
}

void DungeonClaimPopup::Open(const DungeonEntry& entry, SceneObject& rewardButton) {
  const bool isFloor = entry.rewardType == EarnDungeonRewardType::Dungeon;
  const std::string title = isFloor ? TitleOfDungeon(entry.id, entry.rewardLevel) : entry.title;
  std::function<void()> claim;
  if (entry.IsClaimable())
    claim = [entry, target = Ref<SceneObject>(&rewardButton)] { Claim(entry, target); };
  Spotlight::sceneCommand()->OpenPopup<DungeonClaimPopup>([&](DungeonClaimPopup& popup) {
    popup.SetPopupReward(title, isFloor ? DungeonRewardType::Stage : DungeonRewardType::Chapter,
                         entry.rewards, claim);
  });
}

void DungeonClaimPopup::SetPopupReward(std::string_view title, DungeonRewardType type,
                                       std::span<const MailReward> shownRewards,
                                       std::function<void()> claim) {
  m_onClaim = std::move(claim);
  constexpr int kStageChest = 4, kChapterChest = 2;  // lower numbers are richer
  mainImage->sprite =
      UIPools::GetDungeonRankChestSprite(type == DungeonRewardType::Stage ? kStageChest : kChapterChest);
  titleText->text = title;
  confirmText->text = m_onClaim ? Texts::generalClaim() : Texts::confirm();
  rewards->Show(shownRewards);
}

/// Closes the popup first, so that it doesn't cover the rewards. Then claims them if they are claimable.
void DungeonClaimPopup::OnClaimButtonPressed() {
  const auto claim = std::exchange(m_onClaim, {});  // a double tap must not claim twice
  Close();
  if (claim) claim();
}

void DungeonClaimPopup::Preview() {
  LoadExampleContent();
  const Dungeon& content = TitleData::instance().dungeon();
  SetPopupReward(TitleOfDungeon("D005", 4), DungeonRewardType::Stage,
                 std::span(content.dungeons[4].levelRewards).subspan(4), [] {});
}
void DungeonClaimPopup::PreviewChapter() {
  using enum RewardType;
  const std::vector<MailReward> prizes{{.type = Coin, .amount = 12'000},
                                       {.type = Chest, .amount = 1, .chestId = "kingsLegacy"},
                                       {.type = Tower, .amount = 3, .towerType = VizaType::SolarWind}};
  SetPopupReward(Texts::weeklyDungeon(), DungeonRewardType::Chapter, prizes, {});
}

}  // namespace Viza
