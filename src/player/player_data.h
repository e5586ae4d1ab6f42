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

/// The player, as everybody in the game reads them: the records as last read, and the shown counters, which
/// add what has changed here since (PlayerCache).
///
/// It always exists. Before the first sign-in, and after the session's end, its records are empty.
class PlayerData : public PlayerDataRecords, public PlayerDataEvents, public Referable {
 public:
  PlayerData();
  static PlayerData& instance();  // of the current world

  // ---- Reading the account

  /// Keeps what the account service told, for Create and Refresh.
  static void SetPlayerCombinedInfo(CombinedInfoPayload payload);
  /// Reads the records after a sign-in.
  static void Create();
  /// Reads them anew; false without a player record.
  bool Refresh();
  /// The session ends: the account's own records go.
  void Reset();
  /// Whether the account has been through its first registration.
  static bool Registered();

  // ---- Shown counters

  int Coins() const;
  int Diamonds() const;
  int Ruby() const;
  int CoopTickets() const;
  int PlatinumTickets() const;
  int MirrorTickets() const;
  int CoopAdmissionTickets() const;
  int DungeonHearts() const;
  int RewardAmounts() const;  // rewards in co-op tickets, today
  int SeasonCrowns() const;
  int Clover() const;  // points of the seven-day mission

  int Win() const;
  int Lose() const;
  int WinStreak() const;  // below 0: games lost in a row
  int BattleTrophy() const;
  int MaxBattleTrophy() const;
  int MaxCoopWave() const;
  int BestTrophy() const { return player.best_trophy; }
  int BestSeasonTrophy() const { return player.best_season_trophy; }
  int GamePlayed() const;
  int Exp() const { return GamePlayed(); }
  int Level() const;
  int CardChestBuyCount() const;

  /// Only duels are counted by their mode.
  int GetWinByMode(GameMode mode) const { return GetModeRecord(mode).win; }
  int GetLoseByMode(GameMode mode) const { return GetModeRecord(mode).lose; }
  int GetStreakByMode(GameMode mode) const { return GetModeRecord(mode).streak; }

  // ---- Towers and decks

  std::vector<InventoryViza> NormalTowers() const;  // by kind, as the next
  std::vector<InventoryKingTower> KingTowers() const;
  std::optional<InventoryViza> GetViza(VizaType type) const;
  /// Also for a tower that the player has not got: then without cards, at class level 1.
  InventoryViza GetTower(VizaType type) const;
  std::optional<InventoryKingTower> GetKing(KingTowerType type) const;
  bool HasKing(KingTowerType type) const { return GetKing(type).has_value(); }
  bool IsLimited(VizaType type) const;
  int GetCountOfRarityTowers(Rarity rarity) const;
  /// In percent.
  int criticalDamage() const;

  int SelectedDeck() const { return selectedDeck; }
  void SetSelectedDeck(int index);
  /// Null while there are no decks.
  const Deck* CurrentDeck() const;
  bool IsOnCurrentDeck(VizaType type) const { return GetVizaIndexFromVizaType(type) >= 0; }
  bool IsOnCurrentDeck(KingTowerType type) const;
  /// The tower's slot in the selected deck, or -1.
  int GetVizaIndexFromVizaType(VizaType type) const;
  // These change the selected deck; false when nothing changes.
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

  // ---- Offers, mail, questions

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

  // ---- Results of server functions

  void ApplyAddedResult(const AddedResult& added);
  /// Tells the lobby of the towers that came.
  void InvokeAsAddedResult(const std::vector<AddedResult>& added);
  void ApplyTowerInfo(const AdditionalTowerInfo& info);
  void CompleteMainQuest(int id);
  void AddProgress(ProgressType type, std::int64_t amount);
  void ActivedAdBuff(AdBuffTypes type);
  void CheckSeasonResult(const PlayerSeasonResult* result);
  /// The season of the title data begins.
  void ResetSeason();
  void ResetTrophy(const PlayerSeasonResetData& data);
  void RenewDungeonHeart(int hearts, int nextRefill);

  void InvokePlayerDataChanged();
  void InvokeGameProgressChanged(ProgressType type);
  void InvokeGameProgressChanged();  // of everything
  void InvokeInboxChanged();
  void InvokeSelectDeckIndexChanged();
  /// Only when one of the towers is in the selected deck.
  void InvokeSelectDeckIndexChanged(const std::vector<VizaType>& towers);

  // ---- Writing to the account

  /// Decks, selected deck, settings and emoticon deck are the client's to write: by their key, or "all".
  void Save(std::string_view key);
  static void UpdatePushToken() { instance().CheckToken(); }

  /// Asks the server whether the special deals are still good. The reason goes into their event.
  static void CheckSpecialDeal(const std::string& reason);

 private:
  using UserDataMap = OrderedMap<std::string, UserDataRecord>;

  static PlayerCombinedInfoCache& CombinedInfo();
  static PlayerFacts ReadFacts();
  // What asks the server stands in backend/.
  bool Populate(const PlayerCombinedInfoCache& info);
  // Take a deal over from the account, and ask the server for a new one when it is out of date.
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
