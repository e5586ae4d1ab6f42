#include "engine/json_type.h"

#include <algorithm>
#include <cmath>

#include "engine/read_number.h"
#include "engine/string_utils.h"

namespace Engine {

namespace {

std::string Describe(const JsonValue& value) {
  if (value.IsList()) return "a list";
  if (std::holds_alternative<JsonObject>(value)) return "an object";
  constexpr std::size_t kMaxShownCharacters = 40;
  std::string text = WriteJsonText(value);
  return text.size() <= kMaxShownCharacters ? text : text.substr(0, kMaxShownCharacters) + "...";
}

template <std::integral T>
bool ReadValue(const JsonValue& from, T& to) {
  std::int64_t number = 0;
  if (const auto* whole = std::get_if<std::int64_t>(&from)) {
    number = *whole;
  } else if (const auto* real = std::get_if<double>(&from)) {
    constexpr double kLimit = 9223372036854775808.0;  // 2^63
    if (*real != std::floor(*real) || *real < -kLimit || *real >= kLimit) return false;
    number = static_cast<std::int64_t>(*real);
  } else {
    return false;
  }
  if (!std::in_range<T>(number)) return false;
  to = static_cast<T>(number);
  return true;
}

template <std::floating_point T>
bool ReadValue(const JsonValue& from, T& to) {
  double number = 0;
  if (const auto* whole = std::get_if<std::int64_t>(&from))
    number = static_cast<double>(*whole);
  else if (const auto* real = std::get_if<double>(&from))
    number = *real;
  else if (const auto* single = std::get_if<float>(&from))
    number = *single;
  else
    return false;
  if (std::isinf(static_cast<T>(number))) return false;
  to = static_cast<T>(number);
  return true;
}

bool ReadValue(const JsonValue& from, JsonValue& to) {
  to = from;
  return true;
}

template <class T>
bool ReadSameType(const JsonValue& from, T& to) {
  const T* value = std::get_if<T>(&from);
  if (value) to = *value;
  return value != nullptr;
}

bool ReadValue(const JsonValue& from, bool& to) { return ReadSameType(from, to); }
bool ReadValue(const JsonValue& from, std::string& to) { return ReadSameType(from, to); }
bool ReadValue(const JsonValue& from, JsonObject& to) { return ReadSameType(from, to); }

}  // namespace

bool ReadJsonMember(std::string_view name, const JsonType& type, const JsonValue& from, void* to,
                    JsonProblems& problems) {
  if (from.IsNull()) {
    type.ReadNull(to);
    return true;
  }
  const std::size_t oldProblemCount = problems.size();
  if (!type.Read(from, to, problems)) {
    problems.push_back((name.empty() ? "" : std::string(name) + ": ") + "expected " + type.ExpectedType() +
                       ", not " + Describe(from));
    return false;
  }
  if (!name.empty())
    for (std::size_t i = oldProblemCount; i < problems.size(); ++i)
      problems[i].insert(0, std::string(name) + ".");
  return true;
}

template <class T>
bool JsonPlainType<T>::Read(const JsonValue& from, void* to, JsonProblems&) const {
  return ReadValue(from, *static_cast<T*>(to));
}

template <class T>
void JsonPlainType<T>::ReadNull(void* to) const {
  if constexpr (std::is_same_v<T, JsonValue>) *static_cast<JsonValue*>(to) = {};
}

template <class T>
JsonValue JsonPlainType<T>::Write(const void* from, JsonEnumFormat) const {
  const T& value = *static_cast<const T*>(from);
  if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>)
    return static_cast<std::int64_t>(value);
  else
    return value;
}

template <class T>
std::string JsonPlainType<T>::ExpectedType() const {
  if constexpr (std::is_same_v<T, bool>) return "true or false";
  if constexpr (std::is_same_v<T, std::string>) return "a text";
  if constexpr (std::is_same_v<T, JsonObject>) return "an object";
  if constexpr (std::is_floating_point_v<T>) return "a number";
  if constexpr (std::is_integral_v<T> && sizeof(T) < sizeof(int))
    return "a whole number from " + std::to_string(std::numeric_limits<T>::min()) + " to " +
           std::to_string(std::numeric_limits<T>::max());
  return "a whole number";
}

template class JsonPlainType<bool>;
template class JsonPlainType<std::int8_t>;
template class JsonPlainType<std::uint8_t>;
template class JsonPlainType<std::int16_t>;
template class JsonPlainType<std::uint16_t>;
template class JsonPlainType<std::int32_t>;
template class JsonPlainType<std::uint32_t>;
template class JsonPlainType<std::int64_t>;
template class JsonPlainType<float>;
template class JsonPlainType<double>;
template class JsonPlainType<std::string>;
template class JsonPlainType<JsonValue>;
template class JsonPlainType<JsonObject>;

bool JsonEnumType::Read(const JsonValue& from, void* to, JsonProblems&) const {
  if (const auto* number = std::get_if<std::int64_t>(&from)) return m_access.set(to, *number);
  if (const auto* real = std::get_if<double>(&from)) {
    const auto hasNumber = [&](const Entry& entry) { return static_cast<double>(entry.number) == *real; };
    const auto entry = std::ranges::find_if(m_entries, hasNumber);
    return entry != m_entries.end() && m_access.set(to, entry->number);
  }
  const auto* name = std::get_if<std::string>(&from);
  if (!name) return false;
  auto entry = std::ranges::find(m_entries, *name, &Entry::name);
  if (entry == m_entries.end())
    entry = std::ranges::find_if(m_entries, [&](const Entry& e) { return EqualsIgnoreCase(e.name, *name); });
  if (entry != m_entries.end()) return m_access.set(to, entry->number);
  const auto number = ReadNumber<std::int64_t>(*name);
  return number && m_access.set(to, *number);
}

JsonValue JsonEnumType::Write(const void* from, JsonEnumFormat enumFormat) const {
  const std::int64_t number = m_access.get(from);
  if (enumFormat == JsonEnumFormat::Names)
    if (const auto entry = std::ranges::find(m_entries, number, &Entry::number); entry != m_entries.end())
      return std::string(entry->name);
  return number;
}

std::string JsonEnumType::ExpectedType() const {
  constexpr std::size_t kMaxShownNames = 12;
  std::string names;
  for (const Entry& entry : m_entries.first(std::min(kMaxShownNames, m_entries.size())))
    names += (names.empty() ? "one of " : ", ") + std::string(entry.name);
  return names + (m_entries.size() > kMaxShownNames ? " ..." : "");
}

bool JsonRecordType::Read(const JsonValue& from, void* to, JsonProblems& problems) const {
  const auto* object = std::get_if<JsonObject>(&from);
  if (!object) return false;
  for (const auto& [name, value] : object->members)
    if (const auto field = std::ranges::find(m_fields, name, &Field::name); field != m_fields.end())
      ReadJsonMember(name, *field->type, value, field->at(to), problems);
  return true;
}

JsonValue JsonRecordType::Write(const void* from, JsonEnumFormat enumFormat) const {
  JsonObject object;
  object.members.reserve(m_fields.size());
  for (const Field& field : m_fields)
    object.members.emplace_back(std::string(field.name),
                                field.type->Write(field.at(const_cast<void*>(from)), enumFormat));
  return object;
}

std::string JsonRecordType::ExpectedType() const { return "an object"; }

bool JsonOptionalType::Read(const JsonValue& from, void* to, JsonProblems& problems) const {
  if (void* value = m_access.get(to)) return m_value.Read(from, value, problems);
  if (m_value.Read(from, m_access.make(to), problems)) return true;
  m_access.reset(to);
  return false;
}

JsonValue JsonOptionalType::Write(const void* from, JsonEnumFormat enumFormat) const {
  const void* value = m_access.get(const_cast<void*>(from));
  return value ? m_value.Write(value, enumFormat) : JsonValue{};
}

std::string JsonOptionalType::ExpectedType() const { return m_value.ExpectedType(); }

bool JsonListType::Read(const JsonValue& from, void* to, JsonProblems& problems) const {
  const auto* list = std::get_if<JsonList>(&from);
  if (!list) return false;
  m_access.clear(to);
  for (std::size_t i = 0; i < list->size(); ++i)
    if (!ReadJsonMember(std::to_string(i), m_element, (*list)[i], m_access.append(to), problems))
      m_access.removeLast(to);
  return true;
}

JsonValue JsonListType::Write(const void* from, JsonEnumFormat enumFormat) const {
  JsonList list;
  const std::size_t size = m_access.size(from);
  list.reserve(size);
  for (std::size_t i = 0; i < size; ++i) list.push_back(m_element.Write(m_access.at(from, i), enumFormat));
  return list;
}

std::string JsonListType::ExpectedType() const { return "a list"; }

bool JsonMapType::Read(const JsonValue& from, void* to, JsonProblems& problems) const {
  const auto* object = std::get_if<JsonObject>(&from);
  if (!object) return false;
  m_access.clear(to);
  for (const auto& [name, value] : object->members)
    if (!m_access.add(to, name, value, problems)) problems.push_back(name + ": unexpected key");
  return true;
}

JsonValue JsonMapType::Write(const void* from, JsonEnumFormat enumFormat) const {
  JsonObject object;
  const std::size_t size = m_access.size(from);
  object.members.reserve(size);
  for (std::size_t i = 0; i < size; ++i) {
    const auto [key, value] = m_access.at(from, i);
    const JsonValue name = m_key.Write(key, JsonEnumFormat::Names);
    const auto* text = std::get_if<std::string>(&name);
    object.members.emplace_back(text ? *text : WriteJsonText(name), m_value.Write(value, enumFormat));
  }
  return object;
}

std::string JsonMapType::ExpectedType() const { return "an object"; }

bool JsonMapType::ReadKey(std::string_view name, const JsonType& type, void* to) {
  JsonProblems problems;
  if (type.Read(std::string(name), to, problems)) return true;
  const auto number = ReadNumber<std::int64_t>(name);
  return number && type.Read(*number, to, problems);
}

std::string JsonEnumType::DescribeStructure() const {
  std::string shape;
  for (const auto& [number, name] : m_entries)
    shape += std::string(name) + '=' + std::to_string(number) + ' ';
  return shape;
}
std::string JsonRecordType::DescribeStructure() const {
  std::string shape;
  for (const Field& field : m_fields)
    shape += std::string(field.name) + ": " + field.type->DescribeStructure() + ", ";
  return '{' + shape + '}';
}
std::string JsonOptionalType::DescribeStructure() const { return m_value.DescribeStructure() + " or null"; }
std::string JsonListType::DescribeStructure() const { return '[' + m_element.DescribeStructure() + ']'; }
std::string JsonMapType::DescribeStructure() const {
  return '{' + m_key.DescribeStructure() + ": " + m_value.DescribeStructure() + '}';
}

}  // namespace Engine
