#include "engine/json_value.h"

#include <algorithm>
#include <boost/json/basic_parser_impl.hpp>
#include <boost/json/src.hpp>  // the whole library, so that the package doesn't depend on its version
#include <charconv>
#include <cmath>
#include <ranges>
#include <stdexcept>

namespace Engine {

namespace {

/// Receives the parser's events and builds the value from them.
class JsonBuilder {
 public:
  static constexpr std::size_t max_object_size = -1;
  static constexpr std::size_t max_array_size = -1;
  static constexpr std::size_t max_key_size = -1;
  static constexpr std::size_t max_string_size = -1;

  using Text = boost::json::string_view;
  using Error = boost::system::error_code;

  JsonValue root;

  /// Removes the outermost unfinished list, because half a list could be mistaken for a complete one.
  void DropUnfinishedList() {
    const auto list =
        std::ranges::find_if(m_openContainers, [](JsonValue* value) { return value->IsList(); });
    if (list == m_openContainers.end()) return;
    if (list == m_openContainers.begin())
      root = {};
    else
      std::get<JsonObject>(**(list - 1)).members.pop_back();
  }

  bool on_document_begin(Error&) { return true; }
  bool on_document_end(Error&) { return true; }
  bool on_object_begin(Error&) { return Open(JsonObject{}); }
  bool on_object_end(std::size_t, Error&) { return Close(); }
  bool on_array_begin(Error&) { return Open(JsonList{}); }
  bool on_array_end(std::size_t, Error&) { return Close(); }
  bool on_key_part(Text part, std::size_t, Error&) { return Append(part); }
  bool on_key(Text part, std::size_t, Error&) {
    Append(part);
    m_name = std::exchange(m_text, {});
    return true;
  }
  bool on_string_part(Text part, std::size_t, Error&) { return Append(part); }
  bool on_string(Text part, std::size_t, Error&) {
    Append(part);
    return AddValue(std::exchange(m_text, {}));
  }
  bool on_number_part(Text part, Error&) { return Append(part); }
  bool on_int64(std::int64_t number, Text, Error&) { return AddNumber(number); }
  bool on_uint64(std::uint64_t number, Text, Error&) { return AddNumber(static_cast<double>(number)); }
  bool on_double(double number, Text part, Error&) {
    Append(part);
    // The library's own conversion can be wrong in the last bit.
    std::from_chars(m_text.data(), m_text.data() + m_text.size(), number);
    return AddNumber(number);
  }
  bool on_bool(bool flag, Error&) { return AddValue(flag); }
  bool on_null(Error&) { return AddValue({}); }
  bool on_comment_part(Text, Error&) { return true; }
  bool on_comment(Text, Error&) { return true; }

 private:
  bool Append(Text part) {
    m_text.append(part.data(), part.size());
    return true;
  }

  bool AddNumber(JsonValue number) {
    m_text.clear();
    return AddValue(std::move(number));
  }

  bool AddValue(JsonValue value) {
    InsertValue(std::move(value));
    return true;
  }

  JsonValue& InsertValue(JsonValue value) {
    if (m_openContainers.empty()) return root = std::move(value);
    if (auto* list = std::get_if<JsonList>(m_openContainers.back()))
      return list->emplace_back(std::move(value));
    auto& members = std::get<JsonObject>(*m_openContainers.back()).members;
    return members.emplace_back(std::move(m_name), std::move(value)).value;
  }

  bool Open(JsonValue container) {
    m_openContainers.push_back(&InsertValue(std::move(container)));
    return true;
  }

  bool Close() {
    m_openContainers.pop_back();
    return true;
  }

  /// The pointers stay valid, as nothing is added next to an open container.
  std::vector<JsonValue*> m_openContainers;
  std::string m_name;
  std::string m_text;
};

/// Returns the length of the text's first character, or 0 if its bytes aren't valid UTF-8.
std::size_t FirstCharacterLength(std::string_view text) {
  const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(i < text.size() ? text[i] : 0); };
  const unsigned first = byte(0);
  const std::size_t length = first < 0x80   ? 1
                             : first < 0xC2 ? 0
                             : first < 0xE0 ? 2
                             : first < 0xF0 ? 3
                             : first < 0xF5 ? 4
                                            : 0;
  for (std::size_t i = 1; i < length; ++i)
    if ((byte(i) & 0xC0) != 0x80) return 0;
  const bool isTooLong = (first == 0xE0 && byte(1) < 0xA0) || (first == 0xF0 && byte(1) < 0x90);
  const bool isSurrogate = first == 0xED && byte(1) >= 0xA0;
  const bool isTooLarge = first == 0xF4 && byte(1) >= 0x90;
  return isTooLong || isSurrogate || isTooLarge ? 0 : length;
}

class Writer {
 public:
  std::string text;

  void operator()(std::monostate) { text += "null"; }
  void operator()(bool flag) { text += flag ? "true" : "false"; }
  void operator()(std::int64_t number) { text += std::to_string(number); }
  void operator()(float number) { WriteFloat(number); }
  void operator()(double number) { WriteFloat(number); }

  void operator()(const std::string& value) {
    text += '"';
    for (std::string_view rest = value; !rest.empty();) {
      const std::size_t length = FirstCharacterLength(rest);
      if (length == 0)
        // Replaces an invalid byte, for example of a name that was cut within a character. Otherwise the
        // whole document would be invalid.
        text += "\uFFFD";
      else if (length > 1)
        text += rest.substr(0, length);
      else
        WriteAscii(rest.front());
      rest.remove_prefix(std::max<std::size_t>(length, 1));
    }
    text += '"';
  }

  void operator()(const JsonList& list) {
    text += '[';
    for (const char* separator = ""; const JsonValue& value : list) {
      text += std::exchange(separator, ",");
      std::visit(*this, value);
    }
    text += ']';
  }

  void operator()(const JsonObject& object) {
    text += '{';
    for (const char* separator = ""; const auto& [name, value] : object.members) {
      text += std::exchange(separator, ",");
      (*this)(name);
      text += ':';
      std::visit(*this, value);
    }
    text += '}';
  }

 private:
  void WriteAscii(char c) {
    switch (c) {
      case '"':
        text += "\\\"";
        return;
      case '\\':
        text += "\\\\";
        return;
      case '\n':
        text += "\\n";
        return;
      case '\r':
        text += "\\r";
        return;
      case '\t':
        text += "\\t";
        return;
    }
    if (c >= 0x20) {
      text += c;
      return;
    }
    constexpr char kDigits[] = "0123456789abcdef";
    text += "\\u00";
    text += kDigits[c >> 4];
    text += kDigits[c & 15];
  }

  template <class Float>
  void WriteFloat(Float number) {
    if (!std::isfinite(number)) {
      text += "null";  // JSON can't express infinity or NaN
      return;
    }
    char buffer[32];
    const std::string_view digits(buffer, std::to_chars(buffer, std::end(buffer), number).ptr);
    text += digits;
    if (digits.find_first_of(".e") == std::string_view::npos) text += ".0";
  }
};

}  // namespace

const JsonValue* JsonObject::Find(std::string_view name) const {
  // If a name occurs twice, the last one counts, as when a record is read.
  for (const auto& member : members | std::views::reverse)
    if (member.name == name) return &member.value;
  return nullptr;
}

void JsonObject::Add(std::string_view name, JsonValue value) {
  if (Find(name)) throw std::invalid_argument("duplicate JSON member: " + std::string(name));
  members.emplace_back(std::string(name), std::move(value));
}

bool JsonObject::operator==(const JsonObject& other) const { return members == other.members; }

/// Returns the place of a syntax error: the line, or the byte if the text has only one line. A missing or
/// extra comma at the end of a line is only noticed in the next line. In such cases, both lines are named.
static std::string DescribePosition(std::size_t end, std::string_view text) {
  constexpr std::string_view kWhitespace = " \t\r\n";
  text = text.substr(0, text.find_last_not_of(kWhitespace) + 1);
  if (text.find('\n') == text.npos) return "byte " + std::to_string(end);
  const auto lineOf = [&](std::size_t offset) {
    return std::to_string(1 + std::ranges::count(text.substr(0, offset), '\n'));
  };
  const std::string last = lineOf(text.substr(0, end).find_last_not_of(kWhitespace) + 1), next = lineOf(end);
  return "line " + (last == next ? next : last + " or " + next);
}

ParsedJson ParseJson(std::string_view text) {
  boost::json::basic_parser<JsonBuilder> parser{boost::json::parse_options{}};
  boost::system::error_code error;
  const std::size_t end = parser.write_some(false, text.data(), text.size(), error);
  ParsedJson parsed;
  if (!error && text.find_first_not_of(" \t\r\n", end) != std::string_view::npos)
    error = boost::json::error::extra_data;
  if (error) {
    parser.handler().DropUnfinishedList();
    parsed.problem = "invalid JSON at " + DescribePosition(end, text) + ": " + error.message();
  }
  parsed.value = std::move(parser.handler().root);
  return parsed;
}

std::string WriteJsonText(const JsonValue& value) {
  Writer writer;
  std::visit(writer, value);
  return std::move(writer.text);
}

}  // namespace Engine
