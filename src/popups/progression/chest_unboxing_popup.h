#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/chest_types.h"
#include "rules/rewards/reward_amounts.h"
#include "widgets/rewards/minimum_display_time.h"

namespace Viza {

class ChestUnboxingProgress;
class EffectLegendBack;
class FScrollRect;
class ResultCard;
class TempDirectionItem;
class UIPageController;

/// Opens chests one after another. The player sees the contents of each chest box by box, and finally the
/// contents of all chests together.
class ChestUnboxingPopup : public FullPopup {
 public:
  /// With `sortsByRarity`, the rarest towers come last.
  void SetContent(ChestType chestType, AddedResult added, bool sortsByRarity = true);
  void SetContents(std::vector<AddedResult> contents, bool sortsByRarity = true);

  /// Continues with the next box, the next chest or the result. After the result it closes the popup.
  void OnNextPressed();
  /// Skips to the next legend in the chest. If there is none, continues with the next chest or the result.
  void OnSkipPressed();
  void OnCreated() override;
  void OnEscapeButtonClicked() override { OnNextPressed(); }
  void Preview();
  void PreviewResult();

 private:
  Routine OpenChest();
  void AddBoxes(const AddedResult& chest);
  int CountOwnedBefore(const RewardAmountField& reward) const;
  TempDirectionItem& AddBox();
  void UpdateRemainingBoxes();
  void OnBoxReached();
  void ShowNextChestOrResult();
  void ShowResult();
  ResultCard& AddCard();
  void PlaceCards();

  Ref<Image> chestBody, chestLid, chestLidOpen;
  Ref<Animator> chestAnimator;
  Ref<Label> titleText, nextText, remainingText;
  Ref<FScrollRect> boxList;
  Ref<SceneObject> stage, nextButton, skipButton, remainingCard, effectRadialShine;
  Ref<UIPageController> cardPages;
  Ref<ChestUnboxingProgress> progress;
  Ref<EffectLegendBack> effectLegendBack;  // shown if the next box contains a legend
  std::vector<Ref<TempDirectionItem>> m_boxes;
  std::vector<Ref<ResultCard>> m_cards;  // reused, as the popup is pooled
  std::vector<AddedResult> m_contents;
  // The index of the open chest, and the number of cards in use.
  std::size_t m_chestIndex = 0, m_usedCardCount = 0;
  bool m_isShowingResult = false, m_sortsByRarity = true;
  MinimumDisplayTime m_readingTime;  // keeps the result visible for a moment
  RoutineHandle m_openingRoutine;
  COMPONENT(ChestUnboxingPopup, FullPopup, chestBody, chestLid, chestLidOpen, chestAnimator, titleText,
            nextText, remainingText, boxList, stage, nextButton, skipButton, remainingCard, effectRadialShine,
            cardPages, progress, effectLegendBack, OnNextPressed, OnSkipPressed, Preview, PreviewResult)
};

}  // namespace Viza
