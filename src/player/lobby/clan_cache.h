#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/objects/persistent_singleton.h"
#include "engine/ordered_map.h"
#include "player/backend/clan_component.h"

namespace Viza {

/// Caches two lists of clans for some minutes: the recommended ones, and the results of the last search. The
/// parameter `key` is the text of the search, or empty for the recommended clans.
class ClanCache : public PersistentSingleton<ClanCache> {
 public:
  using Clans = OrderedMap<std::string, ClanLeafletInfo>;  // by id

  void Reset();

  Clans& RecommenedCaches() { return m_recommended.clans; }
  Clans& LikeSearchCaches() { return m_searchResults.clans; }

  /// Loads the list, unless it has clans and is less than five minutes old. Call Reset before a search for
  /// another text.
  Routine GetList(std::string key);
  /// Loads the next page of the list and passes it to `onSuccess`. Does nothing if there is no next page, or
  /// if it can't be loaded.
  Routine GetAdditiveList(std::string key,
                          std::function<void(const std::vector<ClanLeafletInfo>&)> onSuccess);

 private:
  struct List {
    Clans clans;
    double refreshedAt = 0;  // when a page was last added, in seconds of Clock::RealTime
    std::optional<ClanListStartKey> next;

    void AddPage(const GetClanListResponse& page, bool isFirst);
  };
  List& ListOf(const std::string& key) { return key.empty() ? m_recommended : m_searchResults; }

  List m_recommended, m_searchResults;
};

}  // namespace Viza
