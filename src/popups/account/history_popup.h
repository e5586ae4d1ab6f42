#pragma once
#include <vector>

#include "core/popups/popup.h"
#include "engine/ui/recycling_list.h"
#include "records/player_history.h"

namespace Viza {

class HistoryList : public RecyclingList {
 public:
  ListItems<PlayerData_History> Data{*this};
  void UpdateViewsHolder(ViewsHolder& holder) override;
  COMPONENT(HistoryList, RecyclingList)
};

/// The player's latest games, the newest first.
class HistoryPopup : public Popup {
 public:
  void SetPopup(std::vector<PlayerData_History> histories);
  void Preview();
  void PreviewEmpty() { SetPopup({}); }

 private:
  Ref<HistoryList> items;
  Ref<SceneObject> emptyMessage;  // shown if there are no games
  COMPONENT(HistoryPopup, Popup, items, emptyMessage, Preview, PreviewEmpty)
};

}  // namespace Viza
