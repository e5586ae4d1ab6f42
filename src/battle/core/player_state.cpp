#include "battle/core/player_state.h"

#include "battle/core/battle.h"
#include "online/rooms/room.h"
#include "rules/ranks/trophy_rule.h"

namespace Viza {

static constexpr std::string_view kSimulatedOpponentPrefix = "Off_Opp_";

// ---- A property

PlayerPropertyBase::PlayerPropertyBase(PlayerState& state, std::string_view name, Writer writer)
    : m_state(state), m_name(name), m_writer(writer) {
  state.m_properties.push_back(this);
}

bool PlayerPropertyBase::CanWrite() const { return m_state.CanWrite(m_writer); }
void PlayerPropertyBase::MarkChanged() {
  if (m_isDirty) return;
  m_isDirty = true;
  m_state.m_changedProperties.push_back(this);
}

template <class T>
void PlayerProperty<T>::ApplyReceived(const RoomValue* received) {
  const T* value = received ? received->As<T>() : nullptr;
  m_value = value ? *value : T{};
  if constexpr (std::is_arithmetic_v<T>) m_value = std::clamp(m_value, m_limits.min, m_limits.max);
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
    : m_unsentChanges(std::make_unique<RoomTable>()),
      m_cachedProperties(std::make_unique<RoomTable>()),
      m_userId(NameOf(side)),
      battle(theBattle),
      owner(side) {
  std::ranges::sort(m_properties, {}, &PlayerPropertyBase::Name);
}
PlayerState::~PlayerState() = default;

bool PlayerState::CanWrite(Writer writer) const {
  if (writer == Writer::ByMaster) return battle.IsMaster();
  return IsPlayerSelf() || battle.gameType != GameType::Online;
}

std::string PlayerState::GetPrefixedKeyIfNeeded(std::string_view name) const {
  const bool isSimulatedOpponent = battle.gameType == GameType::Simulation && !IsPlayerSelf();
  return std::string(isSimulatedOpponent ? kSimulatedOpponentPrefix : "").append(name);
}

void PlayerState::Bind(RoomMember& member) {
  photonPlayer = &member;
  if (battle.gameType == GameType::Online) m_userId = member.UserId();
  for (PlayerPropertyBase* property : m_properties)
    property->ApplyReceived(member.Properties().Find(GetPrefixedKeyIfNeeded(property->Name())));
  CacheProperties();
}

/// Applies changed properties of the member, except those that this client writes, because its own values are
/// newer.
void PlayerState::ApplyReceivedChanges(const RoomTable& changes) {
  if (battle.gameType != GameType::Online) return;
  for (const RoomEntry& change : changes.entries) {
    const auto found =
        std::ranges::lower_bound(m_properties, std::string_view(change.key), {}, &PlayerPropertyBase::Name);
    if (found == m_properties.end() || (*found)->Name() != change.key) continue;
    const bool isWrittenHere = (*found)->m_writer == Writer::ByMaster ? battle.IsMaster() : IsPlayerSelf();
    if (!isWrittenHere) (*found)->ApplyReceived(photonPlayer->Properties().Find(change.key));
  }
}

void PlayerState::SetProperty(std::string_view name, RoomValue value) {
  m_unsentChanges->Set(name, std::move(value));
}

void PlayerState::SendChanges() {
  for (PlayerPropertyBase* property : m_changedProperties) {
    property->m_isDirty = false;
    m_unsentChanges->entries.push_back({GetPrefixedKeyIfNeeded(property->Name()), property->Value()});
  }
  m_changedProperties.clear();
  if (!m_unsentChanges->entries.empty() && photonPlayer)
    photonPlayer->SetProperties(std::exchange(*m_unsentChanges, {}));
}

bool PlayerState::IsUnconfirmed(std::string_view name) const {
  return m_unsentChanges->Find(name) || (photonPlayer && photonPlayer->Properties().IsWritePending(name));
}

RoomTable PlayerState::Properties() const {
  return photonPlayer ? photonPlayer->Properties().ToTable() : *m_cachedProperties;
}

RoomTable PlayerState::PropertiesWithLocalValues() const {
  const std::string prefix = GetPrefixedKeyIfNeeded("");
  RoomTable properties;
  for (const RoomEntry& entry : Properties().entries)
    if (entry.key.starts_with(prefix))
      properties.entries.push_back({entry.key.substr(prefix.size()), entry.value});
  for (const PlayerPropertyBase* property : m_properties) properties.Set(property->Name(), property->Value());
  return properties;
}

void PlayerState::CacheProperties() { *m_cachedProperties = Properties(); }

// ---- The player's profile

template <class T>
T PlayerState::GetProperty(const Viza::PropertyKey<T>& propertyKey) const {
  const std::string key = GetPrefixedKeyIfNeeded(propertyKey);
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
