#pragma once
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

class ResultCard;

/// Shows towers, coins and diamonds that the player has received. The towers appear one after the other.
class ChestResultPopup : public Popup {
 public:
  void SetTitle(std::string_view text) { titleText->text = text; }
  void SetContent(const AddedResult& added);
  void Preview();

 private:
  Ref<Label> titleText, coinAmountText, diamondAmountText;
  Ref<SceneObject> moneyPanel, coinObject, diamondObject, cards;
  std::vector<Ref<ResultCard>> dices;  // reused, as the popup is pooled
  COMPONENT(ChestResultPopup, Popup, titleText, coinAmountText, diamondAmountText, moneyPanel, coinObject,
            diamondObject, cards, Preview)
};

}  // namespace Viza
