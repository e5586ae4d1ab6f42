#pragma once
#include <string>
#include <vector>

#include "rules/player_types.h"

// The player's gacha pulls, guides, advertisements and notices. Times are Unix seconds.

namespace Viza {

struct AdvertisementProduct;
struct ImageNotice;

struct UserGachaInfo {
  int totalBought = 0;
  int adBought = 0;  // pulls paid by watching an advertisement
  int adWatchedAt = 0;
  std::vector<int> guarantees;  // for each rarity from Common on: pulls since the last guaranteed tower
};
BOOST_DESCRIBE_STRUCT(UserGachaInfo, (), (totalBought, adBought, adWatchedAt, guarantees))

struct PlayerData_Gacha {
  UserGachaInfo quorin;
  UserGachaInfo platinum;
  UserGachaInfo legendary;

  void Update(const PlayerData_Gacha& other) { *this = other; }
};
BOOST_DESCRIBE_STRUCT(PlayerData_Gacha, (), (quorin, platinum, legendary))

/// The names of guides, opened features and offered packages.
struct PlayerData_Guidance {
  std::vector<std::string> done;
  std::vector<std::string> unsealed;
  std::vector<std::string> offered;

  bool AlreadyUnsealed(SealedContentsTypes type) const;
  /// Adds a feature. Returns false if it was already added.
  bool AddUnsealed(SealedContentsTypes type);
  /// Whether the player hasn't seen the guide yet. UpdateDone marks it as seen.
  bool Available(GuidanceTrigger trigger) const;
  void UpdateDone(GuidanceTrigger trigger);
  bool AlreadyOffered(OfferedPackage offer) const;
  void AddOffered(OfferedPackage offer);
};
BOOST_DESCRIBE_STRUCT(PlayerData_Guidance, (), (done, unsealed, offered))

/// A bonus in battles that the player gets for watching an advertisement.
struct AdvertisementBuff {
  AdBuffTypes Type{};
  int LastActivateTimestamp = 0;
  int ActivateCount = 0;  // on the day of LastActivateTimestamp

  /// Whether the buff is active. With `passAdvertisement`, the season pass replaces advertisements, so that
  /// the buff is always active.
  bool Ongoing(bool passAdvertisement) const;
  bool Available(bool passAdvertisement) const;
  /// Resets the count if it is from an earlier day.
  void ResetActiveCount();
};
BOOST_DESCRIBE_STRUCT(AdvertisementBuff, (), (Type, LastActivateTimestamp, ActivateCount))

struct AdProductPurchaseInfo {
  int Id = 0;     // id of an AdvertisementProduct
  int Count = 0;  // on the day of PurchasedTimestamp
  int PurchasedTimestamp = 0;

  bool Available(const AdvertisementProduct& product) const;
  void Purchased();  // counts a purchase that was made now
  void ResetCount();
};
BOOST_DESCRIBE_STRUCT(AdProductPurchaseInfo, (), (Id, Count, PurchasedTimestamp))

struct PlayerData_InAppAd {
  std::vector<AdvertisementBuff> adBuff;
  int coinAdTimestamp = 0;  // when the player last watched an advertisement for coins
  std::vector<AdProductPurchaseInfo> adStore;

  // Set the counts of earlier days to 0.
  void ResetBuffActiveCount();
  void ResetOldAdProductCounts();

  // Return the entry for this buff or product, and add it if it is missing.
  AdvertisementBuff& GetBuff(AdBuffTypes type);
  AdProductPurchaseInfo& GetAdProductPurchaseInfo(int id);

  /// Whether the player can still get coins for an advertisement today.
  bool AvailableCoinAdvertisement() const;
  void BoughtAdCoin(int timestamp) { coinAdTimestamp = timestamp; }
  /// Whether any AdvertisementProduct is still available to the player today.
  bool ExistRemainedAdProduct() const;
};
BOOST_DESCRIBE_STRUCT(PlayerData_InAppAd, (), (adBuff, coinAdTimestamp, adStore))

struct ReadNoticeEntry {
  std::string name;  // the notice's `cloudSprite`
  int readTimestamp = 0;
  int endTimestamp = 0;
};
BOOST_DESCRIBE_STRUCT(ReadNoticeEntry, (), (name, readTimestamp, endTimestamp))

struct PlayerData_Notice {
  std::vector<ReadNoticeEntry> readNotices;

  /// Whether the title data has a current notice that the player hasn't read. Calls CheckReadNotice for it.
  bool HasNotice();
  /// Whether the player has read the notice. Also removes notices that have ended from `readNotices`, and
  /// then saves the record in the account.
  bool CheckReadNotice(const ImageNotice& notice);
  /// Marks the notice as read, also in the account.
  void Read(const ImageNotice& notice);

 private:
  bool RemoveEndedNotices();
  void Save() const;
};
BOOST_DESCRIBE_STRUCT(PlayerData_Notice, (), (readNotices))

}  // namespace Viza
