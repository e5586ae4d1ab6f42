#include "battle/core/player_state.h"

#include "battle/core/battle.h"
#include "online/rooms/room.h"
#include "rules/ranks/trophy_rule.h"

namespace Viza {

static constexpr std::string_view kSimulatedOpponent = "Off_Opp_";

// ---- A property

PlayerPropertyBase::PlayerPropertyBase(PlayerState& state, std::string_view name, Writer writer)
    : m_state(state), m_name(name), m_writer(writer) {
  state.m_all.push_back(this);
}

bool PlayerPropertyBase::MayWrite() const { return m_state.MayWrite(m_writer); }
void PlayerPropertyBase::Changed() {
  if (m_isDirty) return;
  m_isDirty = true;
  m_state.m_toTell.push_back(this);
}

template <class T>
void PlayerProperty<T>::Take(const RoomValue* told) {
  const T* value = told ? told->As<T>() : nullptr;
  m_value = value ? *value : T{};
  if constexpr (std::is_arithmetic_v<T>) m_value = std::clamp(m_value, m_limits.least, m_limits.most);
}
template <class T>
RoomValue PlayerProperty<T>::Value() const {
  return m_value;
}
template class PlayerProperty<int>;
template class PlayerProperty<std::int64_t>;
template class PlayerProperty<float>;
template class PlayerProperty<std::string>;

// ---- All properties of a side

PlayerState::PlayerState(Battle& theBattle, Owner side)
    : m_changes(std::make_unique<RoomTable>()),
      m_cachedProperties(std::make_unique<RoomTable>()),
      m_userId(NameOf(side)),
      battle(theBattle),
      owner(side) {
  std::ranges::sort(m_all, {}, &PlayerPropertyBase::Name);
}
PlayerState::~PlayerState() = default;

bool PlayerState::MayWrite(Writer writer) const {
  if (writer == Writer::Master) return battle.IsMaster();
  return IsPlayerSelf() || battle.gameType != GameType::Online;
}

std::string PlayerState::GetPrefixedKeyIfNeeded(std::string_view name) const {
  const bool isSimulated = battle.gameType == GameType::Simulation && !IsPlayerSelf();
  return std::string(isSimulated ? kSimulatedOpponent : "").append(name);
}

void PlayerState::Bind(RoomMember& member) {
  photonPlayer = &member;
  if (battle.gameType == GameType::Online) m_userId = member.UserId();
  for (PlayerPropertyBase* property : m_all)
    property->Take(member.Properties().Find(GetPrefixedKeyIfNeeded(property->Name())));
  CacheProperties();
}

/// Applies changed properties of the member, except those that this client writes, because its own values are
/// newer. Offline both sides share one member, so the opponent's side gets some of the local player's values.
/// Does nothing in a simulation, where this client writes the values of both sides.
void PlayerState::TakeNews(const RoomTable& changes) {
  if (battle.gameType == GameType::Simulation) return;
  for (const RoomEntry& change : changes.entries) {
    const auto found =
        std::ranges::lower_bound(m_all, std::string_view(change.key), {}, &PlayerPropertyBase::Name);
    if (found == m_all.end() || (*found)->Name() != change.key) continue;
    const bool isKeptHere = (*found)->m_writer == Writer::Master ? battle.IsMaster() : IsPlayerSelf();
    if (!isKeptHere) (*found)->Take(photonPlayer->Properties().Find(change.key));
  }
}

void PlayerState::SetProperty(std::string_view name, RoomValue value) {
  m_changes->Set(name, std::move(value));
}

void PlayerState::SendChanges() {
  for (PlayerPropertyBase* property : m_toTell) {
    property->m_isDirty = false;
    m_changes->entries.push_back({GetPrefixedKeyIfNeeded(property->Name()), property->Value()});
  }
  m_toTell.clear();
  if (!m_changes->entries.empty() && photonPlayer) photonPlayer->SetProperties(std::exchange(*m_changes, {}));
}

bool PlayerState::IsUnconfirmed(std::string_view name) const {
  return m_changes->Find(name) || (photonPlayer && photonPlayer->Properties().IsUnderWay(name));
}

RoomTable PlayerState::Properties() const {
  return photonPlayer ? photonPlayer->Properties().ToTable() : *m_cachedProperties;
}

RoomTable PlayerState::CurrentProperties() const {
  const std::string before = GetPrefixedKeyIfNeeded("");
  RoomTable figures;
  for (const RoomEntry& entry : Properties().entries)
    if (entry.key.starts_with(before))
      figures.entries.push_back({entry.key.substr(before.size()), entry.value});
  for (const PlayerPropertyBase* property : m_all) figures.Set(property->Name(), property->Value());
  return figures;
}

void PlayerState::CacheProperties() { *m_cachedProperties = Properties(); }

// ---- The player's profile

template <class T>
T PlayerState::GetProperty(const Viza::PropertyKey<T>& told) const {
  const std::string key = GetPrefixedKeyIfNeeded(told);
  return photonPlayer ? photonPlayer->Properties().Get<T>(key) : m_cachedProperties->Get<T>(key);
}
template int PlayerState::GetProperty(const Viza::PropertyKey<int>&) const;
template std::string PlayerState::GetProperty(const Viza::PropertyKey<std::string>&) const;
template RoomValues PlayerState::GetProperty(const Viza::PropertyKey<RoomValues>&) const;

std::string PlayerState::GetNickName() const { return GetProperty(StringCache::NickName); }
int PlayerState::GetTrophy() const { return GetProperty(StringCache::Trophy); }
int PlayerState::GetTier() const { return TrophyRule::GetTier(GetTrophy()); }
int PlayerState::GetWinCount() const { return GetProperty(StringCache::WinCount); }
int PlayerState::GetLoseCount() const { return GetProperty(StringCache::LoseCount); }
int PlayerState::GetWinStreak() const { return GetProperty(StringCache::WinStreak); }
bool PlayerState::IsBattleBoosted() const { return GetProperty(StringCache::IsOnUsingBoostPropertyKey) > 0; }
bool PlayerState::IsPassQuorinPurchased() const {
  return GetProperty(StringCache::IsPassQuorinPropertyKey) > 0;
}
bool PlayerState::IsSharedGameJoiner() const { return GetProperty(StringCache::IsSharedGameJoiner) > 0; }
bool PlayerState::ActivatedAdBuff(AdBuffTypes type) const {
  return GetProperty(StringCache::GetAdBuffPropertyKey(type)) > 0;
}
std::string PlayerState::GetClanId() const { return GetProperty(StringCache::ClanIdKey); }
std::string PlayerState::GetClanName() const { return GetProperty(StringCache::ClanNameKey); }
int PlayerState::GetClanEmblemIndex() const { return GetProperty(StringCache::ClanEmblemIndexKey); }
std::string PlayerState::GetClanEmblemColor() const { return GetProperty(StringCache::ClanEmblemColorKey); }
int PlayerState::GetClanActivePoints() const { return GetProperty(StringCache::ClanActivePointsKey); }
std::string PlayerState::GetCountryCode() const { return GetProperty(StringCache::CountryCodeKey); }

}  // namespace Viza
