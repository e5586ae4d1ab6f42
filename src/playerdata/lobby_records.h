#pragma once
#include <string>
#include <vector>

#include "playerdata/player_types.h"

// What the lobby remembers of the player's gacha pulls, guides, advertisements and notices. Times are Unix
// seconds.

namespace Viza {

struct UserGachaInfo {
  int totalBought = 0;
  int adBought = 0;  // pulls taken by watching an advertisement
  int adWatchedAt = 0;
  std::vector<int> guarantees;  // pulls counted toward each guarantee of the gacha, in its order
};
BOOST_DESCRIBE_STRUCT(UserGachaInfo, (), (totalBought, adBought, adWatchedAt, guarantees))

struct PlayerData_Gacha {
  UserGachaInfo quorin;
  UserGachaInfo platinum;
  UserGachaInfo legendary;

  void Update(const PlayerData_Gacha& other) { *this = other; }
};
BOOST_DESCRIBE_STRUCT(PlayerData_Gacha, (), (quorin, platinum, legendary))

/// The guides completed, and the features whose opening was shown, by name.
struct PlayerData_Guidance {
  std::vector<std::string> done;
  std::vector<std::string> unsealed;

  bool AlreadyUnsealed(SealedContentsTypes type) const;
  /// False when it was there already.
  bool AddUnsealed(SealedContentsTypes type);
  bool Available(GuidanceTrigger trigger) const;
  void UpdateDone(GuidanceTrigger trigger);
};
BOOST_DESCRIBE_STRUCT(PlayerData_Guidance, (), (done, unsealed))

struct AdvertisementBuff {
  AdBuffTypes Type{};
  int LastActivateTimestamp = 0;
  int ActivateCount = 0;  // on that day
};
BOOST_DESCRIBE_STRUCT(AdvertisementBuff, (), (Type, LastActivateTimestamp, ActivateCount))

struct AdProductPurchaseInfo {
  int Id = 0;
  int Count = 0;  // on that day
  int PurchasedTimestamp = 0;
};
BOOST_DESCRIBE_STRUCT(AdProductPurchaseInfo, (), (Id, Count, PurchasedTimestamp))

struct PlayerData_InAppAd {
  std::vector<AdvertisementBuff> adBuff;
  int coinAdTimestamp = 0;
  std::vector<AdProductPurchaseInfo> adStore;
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
};
BOOST_DESCRIBE_STRUCT(PlayerData_Notice, (), (readNotices))

}  // namespace Viza
