#include "bots/bot_persona.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "engine/clock.h"
#include "engine/device/encoding.h"
#include "engine/device/web.h"
#include "engine/format.h"
#include "engine/json.h"
#include "engine/log.h"
#include "online/rooms/room.h"
#include "player/backend/room_service_request.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/battles/string_cache.h"
#include "rules/bots/alg_extact.h"
#include "rules/constants/board.h"
#include "rules/global_common.h"
#include "rules/towers/viza_type.h"
#include "services/leaderboards/country_of_name.h"

namespace Viza {

// ---- Values that don't depend on the opponent

static void RollWinsAndLosses(BattleProfile& profile) {
  profile.winCount = RandomNumberGen::Next(50) + 1;
  profile.loseCount = RandomNumberGen::Next(50) + 2;
}

void BotPersona::ChooseNameAndTrophies() {
  const auto count = static_cast<int>(m_botContent->nickNames.size());
  const int chosen = RandomNumberGen::Next(count);
  m_nickName = m_botContent->nickNames[static_cast<std::size_t>(chosen)];
  m_initialProfile.trophy = Constants::minBotTrophy +
                            RandomNumberGen::Next(Constants::maxBotTrophyRandomDiff) +
                            chosen * (Constants::maxBotTrophy - Constants::minBotTrophy) / count;
  RollWinsAndLosses(m_initialProfile);
  Log(Format("Selected Nick : {0} ({1})", m_nickName, m_initialProfile.trophy));
}

void BotPersona::ResetBotLevel() {
  botEpsilon = 0;
  botLevel = Constants::botDefaultLevel;
}

// ---- Applying a deck

template <class Tower>
static std::vector<Tower> Shuffled(const std::vector<Tower>& towers) {
  std::vector<std::pair<int, const Tower*>> drawn;
  for (const Tower& tower : towers)
    drawn.emplace_back(RandomNumberGen::Next(static_cast<int>(towers.size())), &tower);
  std::ranges::stable_sort(drawn, {}, [](const auto& one) { return one.first; });
  std::vector<Tower> ordered;
  for (const auto& [key, tower] : drawn) ordered.push_back(*tower);
  return ordered;
}

static BattleProfile ProfileOf(const std::vector<AlgResultTower>& towers, const AlgResultKingTower& king) {
  BattleProfile profile;
  for (const AlgResultTower& tower : towers)
    profile.handDices.push_back({{tower.towerType, tower.classLevel, 0}, 1, 0});
  profile.kingTowers = {{{king.kingTowerType, king.classLevel}}};
  return profile;
}

template <class E>
static E ParseType(const std::string& name) {
  if (const auto value = ValueOfNameOrNumber<E>(name)) return *value;
  throw std::runtime_error("unknown tower in a bot's deck: " + name);
}

void BotPersona::ApplyDeckInfo(const BotDeckInfo::Data& data, GameMode gameMode) {
  using enum VizaType;
  m_nickName = data.nickname;
  botEpsilon = data.epsilon;
  botLevel = data.botLevel;
  if (gameMode == GameMode::Mirror) return deckId.clear();
  std::vector<AlgResultTower> towers;
  for (const BotDeckInfo::Tower& tower : data.towers)
    towers.push_back({ParseType<VizaType>(tower.towerType), tower.classLevel});
  static constexpr std::array kStarterDeck{Fire, Frozen, Wind, Electric, Soul};
  if (!std::ranges::equal(towers, kStarterDeck, {}, &AlgResultTower::towerType)) towers = Shuffled(towers);
  m_deckProfile =
      ProfileOf(towers, {ParseType<KingTowerType>(data.kingTower.kingTowerType), data.kingTower.classLevel});
  m_deckProfile->criticalDamage = data.criticalDamage;
  m_deckProfile->trophy = data.trophy;
  m_deckProfile->winStreak = data.winStreak;
  m_deckProfile->winCount = data.winCount;
  m_deckProfile->loseCount = data.loseCount;
}

void BotPersona::ApplyTo(BattleProfile& profile) const {
  if (!m_nickName.empty()) profile.nickName = m_nickName;
  profile.countryCode = ChooseCountry(profile.nickName);
  if (m_deckProfile) {
    profile.handDices = m_deckProfile->handDices;
    profile.kingTowers = m_deckProfile->kingTowers;
    profile.criticalDamage = m_deckProfile->criticalDamage;
  }
  const BattleProfile& record = m_deckProfile ? *m_deckProfile : m_initialProfile;
  profile.trophy = record.trophy;
  profile.winStreak = record.winStreak;
  profile.winCount = record.winCount;
  profile.loseCount = record.loseCount;
}

// ---- Decks from the server

static BotDeckInfo::RequestParam MakeRequestParam(const std::string& roomName, GameMode gameMode,
                                                  const RoomMember& opponent) {
  const RoomProperties& properties = opponent.Properties();
  const auto number = [&](std::string_view key, int otherwise) {
    return properties.Get<int>(key, otherwise);
  };
  const auto king = static_cast<KingTowerType>(
      number(StringCache::KingTowerTypePropertyKey, static_cast<int>(KingTowerType::Iron)));
  BotDeckInfo::RequestParam param{
      .roomName = roomName,
      .gameMode = std::string(GameModeHelper::GetModeForAPI(gameMode)),
      .opponentId = opponent.UserId(),
      .trophy = number(StringCache::Trophy, 0),
      .winCount = number(StringCache::WinCount, 1),
      .loseCount = number(StringCache::LoseCount, 1),
      .winStreak = number(StringCache::WinStreak, 0),
      .kingTower = {std::string(NameOf(king)), number(StringCache::KingTowerClassPropertyKey, 1)}};
  for (std::size_t slot = 0; slot < StringCache::kHandSize; ++slot) {
    const auto type = static_cast<VizaType>(number(StringCache::handSlotToVizaTypeKeyName[slot], 0));
    param.towers.push_back(
        {std::string(NameOf(type)), number(StringCache::handSlotToClassLevelKeyName[slot], 1)});
  }
  return param;
}

/// Returns the text of the reply. If there is none, logs the reason and returns an empty text.
static std::string ReadReplyOrLogError(const WebCall& call, std::string_view what) {
  Log(what);
  if (call.Reply().IsError()) {
    LogWarning(call.Reply().error);
    return {};
  }
  if (call.Reply().body.empty()) LogWarning("error : empty data");
  return call.Reply().body;
}

static WebRequest MakePelkDeckRequest(const BotDeckInfo::RequestParam& param) {
  constexpr float kTimeoutSeconds = 3;
  return WebRequest::Get(
      Format("{0}/bot-deck/{1}?trophy={2}&game_mode={3}&win_streak={4}", *GlobalCommon::pelkServerEndpoint,
             PercentEncode(*GlobalCommon::pelkServiceId), param.trophy, param.gameMode, param.winStreak),
      kTimeoutSeconds);
}

Routine BotPersona::ResetHandViza(std::string roomName, GameMode gameMode, Ref<RoomMember> opponent) {
  constexpr float kTimeoutSeconds = 2;
  if (gameMode == GameMode::Dungeon) co_return ResetHandVizaForDungeon();
  if (!opponent) co_return;
  const BotDeckInfo::RequestParam param = MakeRequestParam(roomName, gameMode, *opponent);
  const WebCall profileCall =
      SendWebRequest(MakeRoomServiceRequest("/getbotdeck", WriteJson(param), kTimeoutSeconds));
  co_await profileCall;
  auto info = ReadJson<BotDeckInfo>(ReadReplyOrLogError(profileCall, "bot deck info request"));
  if (!info || !info->success) LogWarning("error : api fail");

  deckId.clear();
  const WebCall decksCall = SendWebRequest(MakePelkDeckRequest(param));
  co_await decksCall;
  const auto offered =
      PelkBotDeckInfo::CreateFromJSON(ReadReplyOrLogError(decksCall, "pelk bot deck info request"));
  if (offered.decks.empty()) LogWarning("error : api fail");

  if (info && info->success && !offered.decks.empty()) {
    const PelkBotDeckInfo::Deck& deck = offered.PickDeck();
    Log(Format("selected bot deck : {0} {1}", deck.prob, deck.note));
    PelkBotDeckInfo::MakeBotDeckInfo(gameMode, deck, info->data);
    if (info->data.towers.size() == Constants::handVizaCount) {
      deckId = deck.deck_id;
      co_return ApplyDeckInfo(info->data, gameMode);
    }
    LogWarning("error : the offered bot deck is incomplete");
  }
  if (gameMode != GameMode::Mirror) ResetHandVizaLocal(param.trophy, gameMode);
}

// ---- Decks without the server

void BotPersona::ResetHandVizaLocal(int opponentTrophy, GameMode gameMode) {
  const std::int64_t milliseconds = World::Current().GetClock().UtcTicks() / 10'000;
  AlgRandomHelper random(static_cast<std::int32_t>(milliseconds % std::numeric_limits<std::int32_t>::max()));
  const AlgTotalResult deck = AlgExtact::GetDeck(m_botContent->botDecks, opponentTrophy, random);
  const int trophyBefore = m_deckProfile ? m_deckProfile->trophy : opponentTrophy;
  m_deckProfile = ProfileOf(Shuffled(deck.towers), deck.kingTower);
  m_deckProfile->criticalDamage = deck.criticalDamage;

  constexpr int kTrophyRange = Constants::maxTrophyDiffFromOpponentInBattle;
  constexpr int kMaxBeginnerTrophies = Constants::botEasyEpsilonMaxTrophyForLocal;
  const bool isEasyBot = gameMode == GameMode::Battle && trophyBefore <= kMaxBeginnerTrophies;
  ResetBotLevel();
  if (isEasyBot) botEpsilon = Constants::botEasyEpsilonValueForLocal;
  m_deckProfile->trophy =
      std::max(0, opponentTrophy + RandomNumberGen::Next(kTrophyRange) - kTrophyRange / 2);
  m_deckProfile->winStreak =
      m_deckProfile->trophy > kMaxBeginnerTrophies ? std::max(0, RandomNumberGen::Next(6) - 3) : 0;
  RollWinsAndLosses(*m_deckProfile);
  m_nickName = RandomNumberGen::Pick(m_botContent->nickNames);
}

/// Sets the deck for dungeons. Its towers have class level 3, so that the bot can help a beginner.
void BotPersona::ResetHandVizaForDungeon() {
  using enum VizaType;
  m_deckProfile =
      ProfileOf({{Fire, 3}, {Frozen, 3}, {Wind, 3}, {Electric, 3}, {Soul, 3}}, {KingTowerType::Frozen, 1});
  m_deckProfile->criticalDamage = 120;
  m_nickName = "Supporter";
  botLevel = Constants::botDefaultLevel;
}

}  // namespace Viza
