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
  void PreviewWithoutServer();

 private:
  void UpdateCreateClanText();
  void SearchClans(const std::string& searchText);
  Routine LoadClans(std::string searchText);
  void FetchNextPage();
  Routine AddRecommendedClans();

  Ref<TextField> inputField;
  Ref<ClanScrollList> scrollList;
  Ref<SceneObject> noClansNotice;  // shown when no clan was found; suggests founding a clan
  Ref<Label> noClansText, createClanText;
  Ref<SceneObject> loadingIndicator;  // shown while clans are loading
  RoutineHandle m_searchRoutine, m_nextPageRoutine;
  COMPONENT(ClanList, Component, inputField, scrollList, loadingIndicator, noClansNotice, noClansText,
            createClanText, OnSearchClicked, OnCreateClicked, Preview, PreviewEmpty, PreviewWithoutServer)
};

}  // namespace Viza
