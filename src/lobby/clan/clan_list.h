#pragma once
#include "engine/ui/recycling_list.h"
#include "engine/ui/text_field.h"
#include "player/backend/clan_component.h"

namespace Viza {

class ClanScrollList : public RecyclingList {
 public:
  ListItems<ClanLeafletInfo> Data{*this};
  void UpdateViewsHolder(ViewsHolder& holder) override;
  COMPONENT(ClanScrollList, RecyclingList)
};

/// For a player without a clan: those that are recommended, and a search by name.
class ClanList : public Component {
 public:
  /// Lists the recommended clans.
  void Populate();
  void OnSearchClicked();
  void OnCreateClicked();
  void OnCreated() override;
  void Preview();

 private:
  void Show(const std::string& searched);
  void FetchNextPage();

  Ref<TextField> inputField;
  Ref<ClanScrollList> scrollList;
  Ref<SceneObject> nothingFound;
  COMPONENT(ClanList, Component, inputField, scrollList, nothingFound, OnSearchClicked, OnCreateClicked, Preview)
};

}  // namespace Viza
