#pragma once
#include <string>
#include <vector>

#include "rules/player_types.h"

// What the lobby remembers of the player's gacha pulls, guides, advertisements and notices. Times are Unix
// seconds.

namespace Viza {

struct AdvertisementProduct;
struct ImageNotice;

struct UserGachaInfo {
  int totalBought = 0;
  int adBought = 0;  // pulls taken by watching an advertisement
  int adWatchedAt = 0;
  std::vector<int> guarantees;  // pulls counted toward a tower of each rarity, from Common on
};
BOOST_DESCRIBE_STRUCT(UserGachaInfo, (), (totalBought, adBought, adWatchedAt, guarantees))

struct PlayerData_Gacha {
  UserGachaInfo quorin;
  UserGachaInfo platinum;
  UserGachaInfo legendary;

  void Update(const PlayerData_Gacha& other) { *this = other; }
};
BOOST_DESCRIBE_STRUCT(PlayerData_Gacha, (), (quorin, platinum, legendary))

/// The guides completed, the features whose opening was shown, and the packages that were offered, by name.
struct PlayerData_Guidance {
  std::vector<std::string> done;
  std::vector<std::string> unsealed;
  std::vector<std::string> offered;

  bool AlreadyUnsealed(SealedContentsTypes type) const;
  /// False when it was there already.
  bool AddUnsealed(SealedContentsTypes type);
  bool Available(GuidanceTrigger trigger) const;
  void UpdateDone(GuidanceTrigger trigger);
  bool AlreadyOffered(OfferedPackage offer) const;
  void UpdateOffered(OfferedPackage offer);
};
BOOST_DESCRIBE_STRUCT(PlayerData_Guidance, (), (done, unsealed, offered))

/// A battle buff that the player gets for watching an advertisement.
struct AdvertisementBuff {
  AdBuffTypes Type{};
  int LastActivateTimestamp = 0;
  int ActivateCount = 0;  // on that day

  /// With the pass flag a buff always runs.
  bool Ongoing(bool passAdvertisement) const;
  bool Available(bool passAdvertisement) const;
  /// Counts from 0 again on a new day.
  void ResetActiveCount();
};
BOOST_DESCRIBE_STRUCT(AdvertisementBuff, (), (Type, LastActivateTimestamp, ActivateCount))

struct AdProductPurchaseInfo {
  int Id = 0;     // of the garage's product
  int Count = 0;  // on that day
  int PurchasedTimestamp = 0;

  bool Available(const AdvertisementProduct& product) const;
  void Purchased();
  void ResetCount();
};
BOOST_DESCRIBE_STRUCT(AdProductPurchaseInfo, (), (Id, Count, PurchasedTimestamp))

struct PlayerData_InAppAd {
  std::vector<AdvertisementBuff> adBuff;
  int coinAdTimestamp = 0;  // when the player last watched for coins
  std::vector<AdProductPurchaseInfo> adStore;

  // Counts of earlier days go.
  void ResetBuffActiveCount();
  void ResetAdProductCount();

  // A new one when there is none yet
  AdvertisementBuff& GetBuff(AdBuffTypes type);
  AdProductPurchaseInfo& GetAdProductPurchaseInfo(int id);

  bool AvailableCoinAdvertisement() const;
  void BoughtAdCoin(int timestamp) { coinAdTimestamp = timestamp; }
  /// Whether the store has something left for today.
  bool ExistRemainedAdProduct() const;
};
BOOST_DESCRIBE_STRUCT(PlayerData_InAppAd, (), (adBuff, coinAdTimestamp, adStore))

struct ReadNoticeEntry {
  std::string name;  // the image key of the notice
  int readTimestamp = 0;
  int endTimestamp = 0;
};
BOOST_DESCRIBE_STRUCT(ReadNoticeEntry, (), (name, readTimestamp, endTimestamp))

struct PlayerData_Notice {
  std::vector<ReadNoticeEntry> readNotices;

  /// Whether the title data has a notice that runs and was not read.
  bool HasNotice();
  bool CheckReadNotice(const ImageNotice& notice);
  /// The player has read it: kept on the account until the notice ends.
  void Read(const ImageNotice& notice);

 private:
  bool Update();
  void Save() const;
};
BOOST_DESCRIBE_STRUCT(PlayerData_Notice, (), (readNotices))

}  // namespace Viza
