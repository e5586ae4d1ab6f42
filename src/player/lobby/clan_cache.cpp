#include "player/lobby/clan_cache.h"

#include "engine/clock.h"

namespace Viza {

constexpr int kValidSeconds = 300;

void ClanCache::Reset() {
  for (List* list : {&m_recommended, &m_likeSearch}) list->clans.Clear();
}

void ClanCache::List::Take(const GetClanListResponse& page, bool isFirst) {
  next = page.ExclusiveStartKey.id.empty() ? std::nullopt : std::optional(page.ExclusiveStartKey);
  if (isFirst)
    clans.Clear();
  else if (clans.IsEmpty())
    return;  // forgotten meanwhile: what follows isn't the whole list
  refreshTime = World::Current().GetClock().RealTime();
  for (const ClanLeafletInfo& clan : page.Data) clans[clan.Id] = clan;
}

void ClanCache::GetList(const std::string& key, std::function<void()> onSuccess,
                        std::function<void()> onFailed) {
  const List& list = ListOf(key);
  const bool isFresh = World::Current().GetClock().RealTime() - list.refreshTime < kValidSeconds;
  if (isFresh && !list.clans.IsEmpty()) return onSuccess();  // somebody may found the first one
  const auto replace = [this, key, onSuccess = std::move(onSuccess)](const GetClanListResponse& page) {
    ListOf(key).Take(page, true);
    onSuccess();
  };
  Start(ClanComponent::GetList(key, std::nullopt, replace, std::move(onFailed)), m_getListRoutine);
}

Routine ClanCache::GetAdditiveList(std::string key,
                                   std::function<void(const std::vector<ClanLeafletInfo>&)> onSuccess,
                                   std::function<void()> onFailed) {
  if (!ListOf(key).next) {
    onFailed();
    co_return;
  }
  const auto add = [this, key, onSuccess](const GetClanListResponse& page) {
    ListOf(key).Take(page, false);
    onSuccess(page.Data);
  };
  co_await ClanComponent::GetList(key, ListOf(key).next, add, onFailed);
}

}  // namespace Viza
