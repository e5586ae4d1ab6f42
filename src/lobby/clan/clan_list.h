#pragma once
#include "engine/draw/label.h"
#include "engine/ui/recycling_list.h"
#include "engine/ui/text_field.h"
#include "popups/clans/clan_information_popup.h"
#include "records/clans/clan_records.h"

namespace Viza {

class ClanScrollList : public RecyclingList {
 public:
  ListItems<ClanLeafletInfo> Data{*this};
  Ref<IJoinClanHandlers> m_joinClanHandlers;
  void UpdateViewsHolder(ViewsHolder& holder) override;
  COMPONENT(ClanScrollList, RecyclingList)
};

/// For players without a clan: a list of recommended clans, and a search by name.
class ClanList : public Component, public IJoinClanHandlers {
 public:
  /// Lists the recommended clans.
  void Populate();
  void OnSearchClicked();
  void OnCreateClicked();
  /// Joined() and Applied() do nothing, because GuildPanel shows the clan when the player has become a
  /// member.
  void Joined() override {}
  void Applied() override {}
  void OnCreated() override;
  void Preview();
  void PreviewEmpty();
  void PreviewAlone();

 private:
  void ShowFounding();
  void Show(const std::string& searched);
  Routine LoadClans(std::string searched);
  void FetchNextPage();
  Routine AddNextPage();

  Ref<TextField> inputField;
  Ref<ClanScrollList> scrollList;
  Ref<SceneObject> nothingFound;  // shown when no clan was found; suggests founding a clan
  Ref<Label> nothingText, foundText;
  Ref<SceneObject> waiting;  // shown while clans are loading
  RoutineHandle m_asking, m_nextPage;
  COMPONENT(ClanList, Component, inputField, scrollList, waiting, nothingFound, nothingText, foundText,
            OnSearchClicked, OnCreateClicked, Preview, PreviewEmpty, PreviewAlone)
};

}  // namespace Viza
