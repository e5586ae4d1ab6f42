#include "engine/format.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/read_number.h"

namespace Engine {
namespace {

constexpr int kFloatDigits = 7;
constexpr int kDoubleDigits = 15;

int ReadDigitCount(std::string_view digits, int defaultValue) {
  return std::clamp(ReadNumber<int>(digits).value_or(defaultValue), 0, 99);
}

/// A decimal number with the value 0.digits * 10^point.
struct Decimal {
  std::string digits;  // without leading and trailing zeros; empty if the value is 0
  int point = 0;
  bool negative = false;

  void Trim() {
    const std::size_t first = std::min(digits.find_first_not_of('0'), digits.size());
    digits.erase(0, first);
    point -= static_cast<int>(first);
    digits.erase(digits.find_last_not_of('0') + 1);
    if (digits.empty()) *this = {};  // zero has no sign
  }

  /// Rounds to this many decimals, with halves away from zero.
  void Round(int decimals) {
    const int keptDigits = point + decimals;
    if (keptDigits >= static_cast<int>(digits.size())) return;
    const bool up = keptDigits >= 0 && digits[keptDigits] >= '5';
    digits.resize(std::max(keptDigits, 0));
    if (up) {
      digits.insert(digits.begin(), '0');  // space for the carry
      ++point;
      std::size_t last = digits.size() - 1;
      while (digits[last] == '9') digits[last--] = '0';
      ++digits[last];
    }
    Trim();
  }

  char DigitAt(int decimalIndex) const {  // 0 is the first decimal
    const int at = point + decimalIndex;
    return at >= 0 && at < static_cast<int>(digits.size()) ? digits[at] : '0';
  }
};

Decimal DecimalFromInteger(std::uint64_t size, bool negative) {
  Decimal number{std::to_string(size), 0, negative};
  number.point = static_cast<int>(number.digits.size());
  number.Trim();
  return number;
}

Decimal DecimalFromReal(double value, int precision) {
  char buffer[32] = {};  // to_chars doesn't terminate the text
  const auto end =
      std::to_chars(buffer, std::end(buffer), std::abs(value), std::chars_format::scientific, precision - 1);
  const std::string_view text(buffer, end.ptr);
  const std::size_t exponent = text.find('e');
  Decimal number{std::string(text.substr(0, exponent)), 0, value < 0};
  number.digits.erase(1, 1);  // the decimal point
  number.point = std::atoi(buffer + exponent + 1) + 1;
  number.Trim();
  return number;
}

struct NumberLayout {
  int minWholeDigits = 1;
  int minDecimals = 0;
  int maxDecimals = 0;
  bool grouped = false;
};

void Append(std::string& text, Decimal number, const NumberLayout& layout) {
  number.Round(layout.maxDecimals);
  if (number.negative) text += '-';
  const int wholeDigits = std::max(number.point, layout.minWholeDigits);
  for (int i = wholeDigits; i > 0; --i) {
    text += number.DigitAt(-i);
    if (layout.grouped && i > 1 && i % 3 == 1) text += ',';
  }
  const int decimals = std::max(layout.minDecimals, static_cast<int>(number.digits.size()) - number.point);
  if (decimals > 0 && (layout.minDecimals > 0 || !number.digits.empty())) {
    text += '.';
    for (int i = 0; i < decimals; ++i) text += number.DigitAt(i);
  }
}

/// Appends a number in the default format. Very large and very small numbers are written with an exponent.
void AppendInDefaultFormat(std::string& text, const Decimal& number, int precision) {
  if (number.point > precision || number.point < -3) {
    if (number.negative) text += '-';
    text += number.digits[0];
    if (number.digits.size() > 1) text.append(".").append(number.digits, 1);
    const int exponent = number.point - 1;
    text += exponent < 0 ? "E-" : "E+";
    if (std::abs(exponent) < 10) text += '0';
    text += std::to_string(std::abs(exponent));
  } else {
    Append(text, number, {.maxDecimals = 99});
  }
}

void AppendNumber(std::string& text, const Decimal& number, int precision, std::string_view format) {
  const char kind = format.empty() ? '\0' : format[0];
  if (kind == 'N' || kind == 'n' || kind == 'F') {
    const int decimals = ReadDigitCount(format.substr(1), 2);
    Append(text, number, {1, decimals, decimals, kind != 'F'});
  } else if (kind == 'D') {
    Append(text, number, {std::max(ReadDigitCount(format.substr(1), 1), 1)});
  } else if (kind == '0' || kind == '#') {
    const std::string_view whole = format.substr(0, format.find('.'));
    const std::string_view rest = format.substr(std::min(whole.size() + 1, format.size()));
    Append(text, number,
           {static_cast<int>(std::ranges::count(whole, '0')), static_cast<int>(std::ranges::count(rest, '0')),
            static_cast<int>(rest.size())});
  } else {
    AppendInDefaultFormat(text, number, precision);
  }
}

void AppendReal(std::string& text, double value, int precision, std::string_view format) {
  if (std::isfinite(value))
    AppendNumber(text, DecimalFromReal(value, precision), precision, format);
  else
    text += std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity";
}

/// Appends a time span. In the format, hh, mm and ss are its hours (without full days), minutes and seconds.
/// A backslash escapes the next character.
void AppendClockTime(std::string& text, std::chrono::seconds span, std::string_view format) {
  if (format.empty()) format = "hh:mm:ss";
  const std::int64_t seconds = std::abs(span.count());
  for (std::size_t i = 0; i < format.size(); ++i) {
    const char letter = format[i];
    if (letter != 'h' && letter != 'm' && letter != 's') {
      text += letter == '\\' && i + 1 < format.size() ? format[++i] : letter;
      continue;
    }
    const std::int64_t part = letter == 'h'   ? seconds / 3600 % 24
                              : letter == 'm' ? seconds / 60 % 60
                                              : seconds % 60;
    const bool isPadded = format.substr(i + 1).starts_with(letter);
    if (isPadded) ++i;
    if (isPadded && part < 10) text += '0';
    text += std::to_string(part);
  }
}

}  // namespace

void FormatArgument::AppendTo(std::string& text, std::string_view format) const {
  if (const auto* words = std::get_if<std::string_view>(&m_value))
    text += *words;
  else if (const auto* whole = std::get_if<WholeNumber>(&m_value))
    AppendNumber(text, DecimalFromInteger(whole->magnitude, whole->isNegative), 20, format);
  else if (const auto* number = std::get_if<float>(&m_value))
    AppendReal(text, *number, kFloatDigits, format);
  else if (const auto* doubleValue = std::get_if<double>(&m_value))
    AppendReal(text, *doubleValue, kDoubleDigits, format);
  else
    AppendClockTime(text, std::get<std::chrono::seconds>(m_value), format);
}

std::string FormatWith(std::string_view pattern, std::initializer_list<FormatArgument> arguments) {
  std::string text;
  text.reserve(pattern.size() + 16 * arguments.size());
  for (std::size_t i = 0; i < pattern.size(); ++i) {
    const char letter = pattern[i];
    text += letter;
    if (letter != '{' && letter != '}') continue;
    if (pattern.substr(i + 1).starts_with(letter)) {  // a doubled brace is a literal one
      ++i;
      continue;
    }
    const std::size_t end = pattern.find('}', i);
    if (letter == '}' || end == pattern.npos) continue;
    const std::string_view item = pattern.substr(i + 1, end - i - 1);
    const std::string_view index = item.substr(0, item.find(':'));
    const auto number = ReadNumber<std::size_t>(index);
    if (!number || *number >= arguments.size()) continue;
    text.pop_back();
    arguments.begin()[*number].AppendTo(text, item.substr(std::min(index.size() + 1, item.size())));
    i = end;
  }
  return text;
}

std::string ToText(FormatArgument value, std::string_view format) {
  std::string text;
  value.AppendTo(text, format);
  return text;
}

}  // namespace Engine
