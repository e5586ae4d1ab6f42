#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/objects/persistent_singleton.h"
#include "engine/ordered_map.h"
#include "player/backend/clan_component.h"

namespace Viza {

/// Keeps the lists of clans for some minutes: those recommended, and those of the last search.
///
/// A key is the text of a search; the empty one means the recommended clans.
class ClanCache : public PersistentSingleton<ClanCache> {
 public:
  using Clans = OrderedMap<std::string, ClanLeafletInfo>;  // by id

  void Reset();

  Clans& RecommenedCaches() { return m_recommended.clans; }
  Clans& LikeSearchCaches() { return m_likeSearch.clans; }

  /// Afterwards the list is there, at most five minutes old.
  Routine GetList(std::string key);
  /// Adds the next page to the list, unless there is none, or nobody answers for some time.
  Routine GetAdditiveList(std::string key,
                          std::function<void(const std::vector<ClanLeafletInfo>&)> onSuccess);

 private:
  struct List {
    Clans clans;
    double refreshTime = 0;  // in the world's real seconds
    std::optional<ClanListStartKey> next;

    void Take(const GetClanListResponse& page, bool isFirst);
  };
  List& ListOf(const std::string& key) { return key.empty() ? m_recommended : m_likeSearch; }

  List m_recommended, m_likeSearch;
};

}  // namespace Viza
