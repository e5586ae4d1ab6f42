#pragma once
#include <functional>
#include <string>

/// Fetches the shop's rotating offers. Each call stores what the server sends in PlayerData and raises its
/// event; `onCheck` tells whether the offer has changed. Every callback may be absent.
namespace Viza::ShopComponent {

using OnCheck = std::function<void(bool hasChanged)>;
using OnError = std::function<void()>;

void CheckDailyDeal(OnCheck onCheck = {}, OnError onError = {});
void CheckFreeDiamondDeal(OnCheck onCheck = {}, OnError onError = {});
void UpdateHotDeal(OnCheck onCheck = {}, OnError onError = {});
void CheckLegendDeal(OnCheck onCheck = {}, OnError onError = {});
/// The reason goes into the event.
void CheckSpecialDeal(OnCheck onCheck, OnError onError, const std::string& reason);
void CheckEmoticonDeal(std::function<void()> finished = {});

}  // namespace Viza::ShopComponent
