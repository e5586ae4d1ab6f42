#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "popups/rewards/collected_rewards.h"

namespace Viza {

class ResultCard;

/// Shows chests one after another with what lay in them. Their coins and diamonds fly to the counters when it
/// closes.
class ChestUnboxingPopup : public FullPopup {
 public:
  void SetContent(ChestType chestType, const AddedResult& added);
  void SetContents(std::vector<ChestUnboxingContentParam> contents);
  /// Where they fly from; kept until the next call.
  void SetEffectPosition(Vec2 position) { m_effectPosition = position; }
  void OnCreated() override;
  /// The next chest; after the last one the popup closes.
  void OnNextPressed();
  void Preview();

 private:
  void ShowChest();
  ResultCard& NextCard();
  void PlaceCards();
  void AddToCounters();

  Ref<Image> chestImage, lid, openLid;
  Ref<Animator> chestAnimator;
  Ref<Label> titleText;
  Ref<SceneObject> cardList;
  std::vector<Ref<ResultCard>> m_cards;  // one for each thing in the chest, and those of larger ones
  std::vector<ChestUnboxingContentParam> m_contents;
  std::size_t m_shown = 0, m_filled = 0;  // chests and cards
  Vec2 m_effectPosition;
  COMPONENT(ChestUnboxingPopup, FullPopup, chestImage, lid, openLid, chestAnimator, titleText, cardList,
            OnNextPressed, Preview)
};

}  // namespace Viza
