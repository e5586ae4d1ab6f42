#pragma once
#include "core/components/clan_badge.h"
#include "core/popups/popup.h"
#include "engine/ui/recycling_list.h"

namespace Viza {

class BadgeColorPicker;

/// A list of all emblems, one of which is selected.
class ClanEmblemScrollList : public RecyclingList {
 public:
  Event<int> Selected;

  int SelectedEmblemIndex() const { return m_selectedIndex; }
  void Select(int emblemIndex);
  void OnCreated() override;
  void UpdateViewsHolder(ViewsHolder& holder) override;

 private:
  int m_selectedIndex = 0;
  COMPONENT(ClanEmblemScrollList, RecyclingList)
};

class ClanEmblemView : public Component {
 public:
  void Bind(int index, ClanEmblemScrollList& list);
  void OnTapped() {
    if (m_list) m_list->Select(m_index);
  }

 private:
  Ref<Image> image;
  Ref<SceneObject> selectedIcon;
  Ref<ClanEmblemScrollList> m_list;
  int m_index = 0;
  COMPONENT(ClanEmblemView, Component, image, selectedIcon, OnTapped)
};

/// Lets the player choose the emblem and colour of a clan's badge. A few colours are offered as swatches.
class ClanBadgePopup : public Popup {
 public:
  Event<int, Colour> Saved;  // the emblem's index and colour; listeners are removed when the popup closes

  /// Selects the emblem and colour of the current badge.
  void SetPrevious(const ClanBadge& previous);

  void OnCreated() override;
  void CloseByManager() override;
  void Preview();

 private:
  void ShowBadge();
  void OnPreviewColorClicked(int swatch);
  void OnSavedButtonClicked();

  Ref<ClanBadge> badge;
  Ref<ClanEmblemScrollList> emblemScrollList;
  Ref<BadgeColorPicker> colorPicker;
  std::vector<Ref<Image>> swatches;
  std::vector<Ref<SceneObject>> swatchMarks;  // one for each swatch, visible if it is selected
  COMPONENT(ClanBadgePopup, Popup, badge, emblemScrollList, colorPicker, swatches, swatchMarks,
            OnPreviewColorClicked, OnSavedButtonClicked, Preview)
};

}  // namespace Viza
