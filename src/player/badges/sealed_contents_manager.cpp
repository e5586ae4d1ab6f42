#include "player/badges/sealed_contents_manager.h"

#include <algorithm>

#include "engine/format.h"
#include "player/badges/sealed_contents_component.h"
#include "player/player_data.h"
#include "rules/sealed_contents.h"
#include "texts/lobby.h"
#include "texts/shop.h"

namespace Viza {

template <class T, class U>
static bool Contains(const std::vector<T>& all, const U& one) {
  return std::find(all.begin(), all.end(), one) != all.end();
}

static const PerWorld<SealedContentsManager> s_instance;
SealedContentsManager& SealedContentsManager::instance() { return s_instance; }

static const std::vector<SealedContents>& Rows() { return SealedContentsData::Current().data; }

SealedContentsStatus SealedContentsManager::IsUnsealed(SealedContentsTypes type) const {
  const PlayerData& player = PlayerData::instance();
  // An opened feature stays open, even if the title data requires more games now.
  if (player.guidance.AlreadyUnsealed(type)) return {true, true};
  const bool isUnlocked = SealedContentsData::Current().IsUnlocked(type, player.GamePlayed());
  return {isUnlocked, isUnlocked && CheckConfirmed(type)};
}

std::string SealedContentsManager::GetSealedText(SealedContentsTypes type) const {
  const auto row = std::ranges::find(Rows(), type, &SealedContents::Type);
  const int games = row == Rows().end() ? 0 : row->GamePlayedToUnseal - PlayerData::instance().GamePlayed();
  // The feature is open but hasn't been announced yet, or the content doesn't say when it opens.
  if (games < 1) return std::string(Texts::naviBar_sealedContents());
  return Format(Texts::naviBar_sealedContentsGamesLeft(), games);
}

bool SealedContentsManager::Confirm(SealedContentsTypes type) {
  if (CheckConfirmed(type)) return false;
  m_confirmedTypes.push_back(type);
  return PlayerData::instance().guidance.AddUnsealed(type);
}
bool SealedContentsManager::CheckConfirmed(SealedContentsTypes type) const {
  return Contains(m_confirmedTypes, type);
}

void SealedContentsManager::Init() {
  m_confirmedTypes.clear();
  for (const SealedContents& row : Rows())
    if (row.GamePlayedToUnseal < PlayerData::instance().GamePlayed()) Confirm(row.Type);
  std::erase(m_views, nullptr);
}

std::vector<SealedContentsTypes> SealedContentsManager::GetUnsealedContentsTypes(int gamePlayed) const {
  std::vector<SealedContentsTypes> types;
  for (const SealedContents& row : Rows())
    if (row.GamePlayedToUnseal == gamePlayed && !IsUnsealed(row.Type).Confirmed()) types.push_back(row.Type);
  return types;
}

bool SealedContentsManager::Enroll(SealedContentsComponent* view) {
  if (Contains(m_views, Ref<SealedContentsComponent>(view))) return false;
  m_views.emplace_back(view);
  return true;
}
void SealedContentsManager::Release(SealedContentsComponent* view) {
  std::erase(m_views, Ref<SealedContentsComponent>(view));
}

const SceneObject* SealedContentsManager::FindViewObject(SealedContentsTypes type) const {
  for (const auto& view : m_views)
    if (view && view->m_contentsType == type) return &view->Object();
  return nullptr;
}

void SealedContentsManager::RefreshAll() const {
  for (const auto& view : std::vector(m_views))
    if (view) view->Setup();
}
void SealedContentsManager::Refresh(SealedContentsTypes type) const {
  for (const auto& view : std::vector(m_views))
    if (view && view->m_contentsType == type) view->Setup();
}

std::string_view SealedContentsTypesExtensions::ToName(SealedContentsTypes type) {
  using enum SealedContentsTypes;
  switch (type) {
    case SevenDaysMission:
      return Texts::sealedContents_sevenDaysMission_name();
    case LeagueMode:
      return Texts::sealedContents_leagueMode_name();
    case AdStore:
      return Texts::sealedContents_adStore_name();
    case AdBuff:
      return Texts::sealedContents_adBuff_name();
    case QuorinModeClassic:
      return Texts::sealedContents_quorinModeClassic_name();
    case Clan:
      return Texts::sealedContents_clan_name();
    case Season:
      return Texts::sealedContents_season_name();
    case QuorinModeWeeklyDungeon:
      return Texts::sealedContents_quorinModeWeeklyDungeon_name();
    case Quest:
      return Texts::sealedContents_quest_name();
    case StarterPack:
      return Texts::starterPackage();
    default:
      return Texts::sealedContents_quorinModeDungeon_name();
  }
}

}  // namespace Viza
