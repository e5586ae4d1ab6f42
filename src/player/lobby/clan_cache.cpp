#include "player/lobby/clan_cache.h"

#include "engine/clock.h"

namespace Viza {

constexpr int kListLifetimeSeconds = 300;

void ClanCache::Reset() {
  for (List* list : {&m_recommended, &m_searchResults}) list->clans.Clear();
}

void ClanCache::List::AddPage(const GetClanListResponse& page, bool isFirst) {
  next = page.ExclusiveStartKey.id.empty() ? std::nullopt : std::optional(page.ExclusiveStartKey);
  if (isFirst)
    clans.Clear();
  else if (clans.IsEmpty())
    return;  // the list was cleared meanwhile, so its first page is missing
  refreshedAt = World::Current().GetClock().RealTime();
  for (const ClanLeafletInfo& clan : page.Data) clans[clan.Id] = clan;
}

Routine ClanCache::GetList(std::string key) {
  const List& list = ListOf(key);
  const bool isFresh = World::Current().GetClock().RealTime() - list.refreshedAt < kListLifetimeSeconds;
  // An empty list is always requested, because Reset doesn't change `refreshedAt`.
  if (isFresh && !list.clans.IsEmpty()) co_return;
  const auto storePage = [=, this](const auto& page) { ListOf(key).AddPage(page, true); };
  co_await ClanComponent::GetList(key, {}, storePage, {}, RetryPolicy());
}

Routine ClanCache::GetAdditiveList(std::string key,
                                   std::function<void(const std::vector<ClanLeafletInfo>&)> onSuccess) {
  if (!ListOf(key).next) co_return;
  const auto add = [this, key, onSuccess](const GetClanListResponse& page) {
    ListOf(key).AddPage(page, false);
    onSuccess(page.Data);
  };
  co_await ClanComponent::GetList(key, ListOf(key).next, add);
}

}  // namespace Viza
