#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/chest_types.h"
#include "rules/rewards/reward_amounts.h"
#include "widgets/rewards/reading_time.h"

namespace Viza {

class ChestUnboxingProgress;
class EffectLegendBack;
class FScrollRect;
class ResultCard;
class TempDirectionItem;
class UIPageController;

/// Opens chests one after another: the player goes through what lay in each, box by box, and at the end sees
/// everything together.
class ChestUnboxingPopup : public FullPopup {
 public:
  /// Sorted, the most precious comes last.
  void SetContent(ChestType chestType, AddedResult added, bool sorting = true);
  void SetContents(std::vector<AddedResult> contents, bool sorting = true);

  /// The next box, the next chest, all together, and then it closes.
  void OnNextPressed();
  /// On to the next legend, or past what is left in the chest.
  void OnSkipPressed();
  void OnCreated() override;
  void OnEscapeButtonClicked() override { OnNextPressed(); }
  void Preview();
  void PreviewResult();

 private:
  Routine OpenChest();
  void Deal(const AddedResult& chest);
  int OwnedBefore(const RewardAmount& reward) const;
  TempDirectionItem& NextBox();
  void ShowRemaining();
  void OnBoxReached();
  void LeaveChest();
  void ShowResult();
  ResultCard& NextCard();
  void PlaceCards();

  Ref<Image> chestMain, chestLid, chestLidOpen;
  Ref<Animator> chestAnimator;
  Ref<Label> titleText, nextText, remainingText;
  Ref<FScrollRect> boxList;
  Ref<SceneObject> stage, nextButton, skipButton, remainingCard, effectRadialShine;
  Ref<UIPageController> cardPages;
  Ref<ChestUnboxingProgress> progress;
  Ref<EffectLegendBack> effectLegendBack;  // the next box holds a legend
  std::vector<Ref<TempDirectionItem>> m_boxes;
  std::vector<Ref<ResultCard>> m_cards;  // pooled, as the popup is
  std::vector<AddedResult> m_contents;
  std::size_t m_chest = 0, m_filled = 0;  // the one that is open, and cards in use
  bool m_isResult = false, m_isSorted = true;
  ReadingTime m_reading;  // of all together
  RoutineHandle m_opening;
  COMPONENT(ChestUnboxingPopup, FullPopup, chestMain, chestLid, chestLidOpen, chestAnimator, titleText,
            nextText, remainingText, boxList, stage, nextButton, skipButton, remainingCard, effectRadialShine,
            cardPages, progress, effectLegendBack, OnNextPressed, OnSkipPressed, Preview, PreviewResult)
};

}  // namespace Viza
