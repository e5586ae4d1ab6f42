#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "texts/text_getter.h"

namespace Viza {
enum class AdBuffTypes;
enum class AdProductTypes;
}  // namespace Viza

/// Texts of the market, its packages and currencies, and advertisements.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/shop.inc"
#undef KEY

std::span<const TextGetter, 3> DailyShopSaying();

std::string_view GetDiamondItemName(std::int32_t amount);
std::string_view GetCoinItemName(std::int32_t amount);
std::string GetTierPackageName(std::int32_t tier);
std::string GetSpecialPackageName(std::int32_t level);
std::string_view GetOncePackageName(std::string_view packageId);
std::string_view GetSeasonPackageName(std::int32_t id);

std::string_view GetAdBuffTitle(AdBuffTypes buff);
std::string GetAdBuffDesc(AdBuffTypes buff, float factor);
std::string GetAdProductTitle(AdProductTypes product);

}  // namespace Viza::Texts
