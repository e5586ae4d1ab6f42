#include "battle/core/multiply_decimal.h"

#include <array>
#include <cmath>

namespace Viza {

std::int64_t MultiplyDecimal(float rate, std::int64_t number) {
  if (rate == 0 || !std::isfinite(rate)) return 0;
  static constexpr std::array<double, 20> kPowersOfTen{1e0,  1e1,  1e2,  1e3,  1e4,  1e5,  1e6,
                                                       1e7,  1e8,  1e9,  1e10, 1e11, 1e12, 1e13,
                                                       1e14, 1e15, 1e16, 1e17, 1e18, 1e19};
  const double size = std::fabs(double(rate));
  int places = 0;  // decimal places that are needed for seven significant digits
  while (places < 18 && size * kPowersOfTen[static_cast<std::size_t>(places)] < 999'999.5) ++places;
  const double scale = kPowersOfTen[static_cast<std::size_t>(places)];
  const auto digits = static_cast<__int128>(std::nearbyint(size * scale));
  const auto result = static_cast<std::int64_t>(digits * number / static_cast<__int128>(scale));
  return rate < 0 ? -result : result;
}

}  // namespace Viza
