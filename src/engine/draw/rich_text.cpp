#include "engine/draw/rich_text.h"

#include <algorithm>

#include "engine/read_number.h"
#include "engine/unicode.h"

namespace Engine {

// Escapes the next character, such as a '<' that doesn't begin a tag.
static constexpr char kEscapeCharacter = '\x1B';

static std::optional<Colour> ReadColour(std::string_view value) {
  if (value == "red") return Colour{1, 0, 0, 1};
  if (value == "black") return kBlack;
  if (value == "yellow") return Colour{1, 0.92f, 0.016f, 1};
  return value.size() >= 7 ? Colour::FromHtml(value) : std::nullopt;
}

static std::optional<float> ReadSize(std::string_view value, float labelSize) {
  constexpr float kMinPercent = 60;  // smaller text would be unreadable
  const bool isPercentage = value.ends_with('%');
  if (isPercentage) value.remove_suffix(1);
  const auto number = ReadNumber<float>(value);
  if (!number || !(*number > 0 && *number < 10000)) return std::nullopt;
  return isPercentage ? labelSize * std::max(*number, kMinPercent) / 100 : *number;
}

std::vector<TextRun> ReadRichText(std::string_view text, float size) {
  std::vector<TextRun> runs;
  std::vector<float> sizes{size};
  std::vector<std::optional<Colour>> colours{std::nullopt};
  std::string runText;
  const auto endRun = [&] {
    if (!runText.empty()) runs.push_back({DecodeUtf8(runText), sizes.back(), colours.back()});
    runText.clear();
  };
  const auto tryApplyTag = [&](std::string_view tag) {
    if (tag == "/color" || tag == "/size") {
      endRun();
      if (tag == "/color" && colours.size() > 1) colours.pop_back();
      if (tag == "/size" && sizes.size() > 1) sizes.pop_back();
      return true;
    }
    if (tag.starts_with("color=")) {
      const auto colour = ReadColour(tag.substr(6));
      if (colour) endRun(), colours.push_back(colour);
      return colour.has_value();
    }
    if (tag.starts_with("size=")) {
      const auto newSize = ReadSize(tag.substr(5), size);
      if (newSize) endRun(), sizes.push_back(*newSize);
      return newSize.has_value();
    }
    return false;
  };

  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] == kEscapeCharacter && i + 1 < text.size()) {
      runText += text[++i];
    } else if (const std::size_t end = text[i] == '<' ? text.find('>', i) : text.npos;
               end != text.npos && tryApplyTag(text.substr(i + 1, end - i - 1))) {
      i = end;
    } else {
      runText += text[i];
    }
  }
  endRun();
  return runs;
}

}  // namespace Engine
