#include "lobby/clan/clan_list.h"

#include <algorithm>

#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "engine/string_utils.h"
#include "lobby/clan/clan_view.h"
#include "player/lobby/clan_cache.h"
#include "popups/clans/create_clan_popup.h"
#include "rules/constants/lobby.h"
#include "rules/global_common.h"
#include "texts/clans.h"
#include "texts/text_formats.h"

namespace Viza {

REGISTER_COMPONENT(ClanScrollList);
REGISTER_COMPONENT(ClanList);

void ClanScrollList::UpdateViewsHolder(ViewsHolder& holder) {
  holder.View<ClanView>().Bind(Data[holder.itemIndex], m_joinClanHandlers);
}

void ClanList::OnCreated() {
  scrollList->m_joinClanHandlers = this;
  inputField->onEndEdit.Add(this, [this](const std::string&) {
    if (inputField->GetEditState() == EditState::Done) OnSearchClicked();
  });
  scrollList->onOverscrolled.Add(this, [this](int end) {
    if (end < 0) FetchNextPage();
  });
}

void ClanList::UpdateCreateClanText() {
  createClanText->text =
      GlobalCommon::hasEmbeddedServer
          ? std::string(Texts::clanNeedsServices())
          : Format(Texts::clanList_found(), Texts::GetCommonInt(Constants::CreateClanCost));
}

void ClanList::Populate() {
  UpdateCreateClanText();
  inputField->SetSilently("");
  SearchClans("");
}

/// Searches for clans by the text. Clears the cache first, so that each search sends a request to the server.
void ClanList::OnSearchClicked() {
  ClanCache::instance()->Reset();
  SearchClans(std::string(Trim(inputField->Text())));
}

/// Lists the clans that match the text, or the recommended ones if it is empty. They are loaded in the
/// background, so that the player can go to another page meanwhile.
void ClanList::SearchClans(const std::string& searchText) {
  m_nextPageRoutine.Stop();  // the page that it loads belongs to the previous list
  loadingIndicator->SetActive(true);
  StartRoutine(LoadClans(searchText), m_searchRoutine);
}

Routine ClanList::LoadClans(std::string searchText) {
  co_await ClanCache::instance()->GetList(searchText);
  loadingIndicator->SetActive(false);
  ClanCache& cache = *ClanCache::instance();
  std::vector<ClanLeafletInfo> clans;
  for (const auto& [id, clan] : searchText.empty() ? cache.RecommenedCaches() : cache.LikeSearchCaches())
    clans.push_back(clan);
  noClansNotice->SetActive(clans.empty());
  noClansText->text = searchText.empty() ? std::string(Texts::clanList_guide1())
                                         : Format(Texts::clanList_nothingFound(), searchText);
  scrollList->SetPosition(0);
  scrollList->Data.ResetItems(std::move(clans));
}

void ClanList::FetchNextPage() {
  if (!m_nextPageRoutine.IsRunning() && !m_searchRoutine.IsRunning())
    StartRoutine(AddRecommendedClans(), m_nextPageRoutine);
}

/// Adds more recommended clans, even if the list shows search results. Skips clans that are already listed.
Routine ClanList::AddRecommendedClans() {
  loadingIndicator->SetActive(true);
  co_await ClanCache::instance()->GetAdditiveList("", [this](std::vector<ClanLeafletInfo> clans) {
    std::erase_if(clans, [this](const ClanLeafletInfo& clan) {
      return std::ranges::count(scrollList->Data.All(), clan.Id, &ClanLeafletInfo::Id) > 0;
    });
    if (!clans.empty()) noClansNotice->SetActive(false);
    scrollList->Data.InsertItems(scrollList->Data.Count(), std::move(clans));
  });
  loadingIndicator->SetActive(false);
}

void ClanList::OnCreateClicked() { Spotlight::sceneCommand()->OpenPopup<CreateClanPopup>(); }

void ClanList::Preview() {
  std::vector<ClanLeafletInfo> clans;
  for (const std::string_view name : {"Night Watch", "Les Dés Sont Jetés", "Würfelfreunde", "Ночной дозор"})
    clans.push_back({.Name = std::string(name),
                     .Type = clans.size() % 2 ? "Public" : "PublicApply",
                     .EmblemIndex = static_cast<int>(clans.size()) + 1,
                     .EmblemColor = clans.size() % 2 ? "3FB8FF" : "FF4D6D",
                     .MemberCount = 12 + 7 * static_cast<int>(clans.size()),
                     .RequiredTrophies = 400 * static_cast<int>(clans.size())});
  noClansNotice->SetActive(false);
  scrollList->Data.ResetItems(std::move(clans));
}
void ClanList::PreviewWithoutServer() {
  GlobalCommon::hasEmbeddedServer = true;
  noClansNotice->SetActive(true);
  UpdateCreateClanText();
}
void ClanList::PreviewEmpty() {
  UpdateCreateClanText();
  noClansText->text = Format(Texts::clanList_nothingFound(), "Nachtwächter im Turm");
  noClansNotice->SetActive(true);
  scrollList->Data.Clear();
}

}  // namespace Viza
