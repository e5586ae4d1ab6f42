#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "player/player_data_events.h"
#include "records/player_data_records.h"

namespace Viza {

struct CombinedInfoPayload;
struct PlayerCombinedInfoCache;
struct PlayerFacts;
struct UserDataRecord;

/// The signed-in player: their records, and the displayed counters. Most counters include the local changes
/// since the account was last read (see PlayerCache). The object always exists. Before the first sign-in its
/// records are empty.
class PlayerData : public PlayerDataRecords, public PlayerDataEvents, public Referable {
 public:
  PlayerData();
  static PlayerData& instance();  // the player data of the current world

  // ---- Loading and clearing the records

  /// Stores the account service's reply for Create and Refresh.
  static void SetPlayerCombinedInfo(CombinedInfoPayload payload);
  /// Loads the records after a sign-in.
  static void Create();
  /// Loads the records from the stored reply. Returns false if it contains no player record.
  bool Refresh();
  /// Clears the account's records, except for the currencies, decks, settings and a few others.
  void Reset();
  /// Whether the server has created the account's first records.
  static bool Registered();

  // ---- Displayed counters

  int Coins() const;
  int Diamonds() const;
  int Ruby() const;
  int CoopTickets() const;
  int PlatinumTickets() const;
  int MirrorTickets() const;
  int CoopAdmissionTickets() const;
  int DungeonHearts() const;
  // An approximate count of the co-op tickets won today. Use TicketsWonToday() to check the daily limit.
  int RewardAmounts() const;
  int SeasonCrowns() const;
  int Clover() const;  // points of the seven-day mission

  int Win() const;
  int Lose() const;
  int WinStreak() const;  // negative: duels lost in a row
  int BattleTrophy() const;
  int MaxBattleTrophy() const;
  int MaxCoopWave() const;
  int BestTrophy() const { return player.best_trophy; }
  int BestSeasonTrophy() const { return player.best_season_trophy; }
  int GamePlayed() const;
  int Exp() const { return GamePlayed(); }
  int Level() const;
  int CardChestBuyCount() const;

  /// 0 for co-op games and dungeons: only duels are counted by mode.
  int GetWinByMode(GameMode mode) const { return GetModeRecord(mode).win; }
  int GetLoseByMode(GameMode mode) const { return GetModeRecord(mode).lose; }
  int GetStreakByMode(GameMode mode) const { return GetModeRecord(mode).streak; }

  // ---- Towers and decks

  std::vector<InventoryViza> NormalTowers() const;  // sorted by kind, like KingTowers
  std::vector<InventoryKingTower> KingTowers() const;
  std::optional<InventoryViza> GetViza(VizaType type) const;
  /// For a tower that the player doesn't own, returns an entry without cards, at class level 1.
  InventoryViza GetTower(VizaType type) const;
  std::optional<InventoryKingTower> GetKing(KingTowerType type) const;
  bool HasKing(KingTowerType type) const { return GetKing(type).has_value(); }
  bool IsLimited(VizaType type) const;
  int GetCountOfRarityTowers(Rarity rarity) const;
  /// In percent.
  int criticalDamage() const;

  int SelectedDeck() const { return selectedDeck; }
  void SelectAndSaveDeck(int index);
  /// Null if there is no deck with the selected index.
  const Deck* CurrentDeck() const;
  bool IsOnCurrentDeck(VizaType type) const { return GetVizaIndexFromVizaType(type) >= 0; }
  bool IsOnCurrentDeck(KingTowerType type) const;
  /// The tower's slot in the selected deck, or -1.
  int GetVizaIndexFromVizaType(VizaType type) const;
  // These replace a tower of the selected deck. They return false if nothing changes.
  bool UpdateKingTower(KingTowerType type);
  bool UpdateDeck(int slot, VizaType type);

  // ---- Settings

  VimoLanguage Language() const { return static_cast<VimoLanguage>(settings.language); }
  void SetLanguage(VimoLanguage language);
  std::string CountryCode() const;  // in lower case
  void SetCountryCode(const std::string& code);
  bool AdmitPushNotification() const { return settings.push_notification; }
  void SwitchPushNotification() { settings.push_notification = !settings.push_notification; }

  // ---- Emoticons

  std::vector<Emoticon::Types> EmoticonDeck() const;
  bool EquipEmoticon(Emoticon::Types previous, Emoticon::Types next);
  void AddEmoticon(Emoticon::Types kind);

  // ---- Offers, the inbox and other functions

  bool IsOncePackageActive() const;
  bool IsTierPackageActive() const { return !ActiveTierPackages().empty(); }
  bool IsExtraDealActive() const;
  std::vector<TierPackageDeal> ActiveTierPackages() const;
  bool StarterPackageAvailable() const;
  bool IsPurchased(std::string_view shopId) const;
  bool IsFirstInGamePlay() const { return player.max_coop_wave == 0 && modeRecords.empty(); }
  bool NeedNewAllocateLeaderboard() const;
  static bool IsMe(std::string_view playFabId);
  void UpdateInboxWithOnlyExpired();

  // ---- Results of server functions, and events

  void ApplyAddedResult(const AddedResult& added);
  /// Raises the events for the towers among the rewards.
  void InvokeAsAddedResult(const std::vector<AddedResult>& added);
  void ApplyTowerInfo(const AdditionalTowerInfo& info);
  void CompleteMainQuest(int id);
  void AddProgress(ProgressType type, std::int64_t amount);
  void ActivedAdBuff(AdBuffTypes type);
  void CheckSeasonResult(const PlayerSeasonResult* result);
  /// Replaces the player's season record with an empty one for the current season.
  void ResetSeason();
  void ResetTrophy(const PlayerSeasonResetData& data);
  void RenewDungeonHeart(int hearts, int nextRefillAt);

  void InvokePlayerDataChanged();
  void InvokeGameProgressChanged(ProgressType type);
  void InvokeGameProgressChanged();  // raises the events with the type `All`
  void InvokeInboxChanged();
  void InvokeSelectDeckIndexChanged();
  /// Raises SelectDeckIndexChanged if one of the towers is in the selected deck.
  void InvokeSelectDeckIndexChanged(const std::vector<VizaType>& towers);

  // ---- Requests to the server

  /// Saves the decks, the selected deck, the settings or the emoticon deck, depending on the key. "all" saves
  /// all four, and other keys are ignored.
  void Save(std::string_view key);
  static void UpdatePushToken() { instance().CheckToken(); }

  /// Requests the current special deals from the server. `reason` becomes part of the argument of
  /// SpecialDealChanged.
  static void CheckSpecialDeal(const std::string& reason);

 private:
  using UserDataMap = OrderedMap<std::string, UserDataRecord>;

  static PlayerCombinedInfoCache& CombinedInfo();
  static PlayerFacts ReadFacts();
  // Implemented in backend/, because loading the records can call the server.
  bool Populate(const PlayerCombinedInfoCache& info);
  // These load deals from the account's data, and request new ones if necessary. The special deal isn't part
  // of that data, so it is only requested.
  void UpdateDeal(const UserDataMap& data);
  void UpdateDailyDeal(const UserDataMap& data);
  void UpdateFreeDiamondDeal(const UserDataMap& data);
  void UpdateLegendDeal(const UserDataMap& data);
  void UpdateSpecialDeal();

  ModeRecord GetModeRecord(GameMode mode) const;
  void OnDeckEdited();
  void CheckToken();
};

}  // namespace Viza
