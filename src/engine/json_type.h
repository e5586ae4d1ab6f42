#pragma once
#include <span>

#include "engine/describe.h"
#include "engine/json_value.h"
#include "engine/ordered_map.h"

// Descriptions of the types that the members of records can have, for reading and writing JSON. They are
// small constants, and the code is in json_type.cpp, so that records compile quickly. To read or write JSON,
// include engine/json.h.

namespace Engine {

enum class JsonEnumFormat { Names, Numbers };

/// One line for each part of the JSON that couldn't be read.
using JsonProblems = std::vector<std::string>;

class JsonType {
 public:
  /// Returns false and changes nothing if the value itself doesn't fit this type. Skips inner values that
  /// don't fit, and lists them in `problems`.
  virtual bool Read(const JsonValue& from, void* to, JsonProblems& problems) const = 0;
  virtual void ReadNull(void*) const {}  // by default, the value stays unchanged
  virtual JsonValue Write(const void* from, JsonEnumFormat enumFormat) const = 0;
  /// Returns the expected type for error messages, such as "a whole number".
  virtual std::string ExpectedType() const = 0;
  /// Describes the type with all its members. A test uses it to notice changed messages.
  virtual std::string DescribeStructure() const { return ExpectedType(); }

 protected:
  constexpr ~JsonType() = default;
};

/// Reads a value. Returns false if it doesn't fit the type. Puts `name` at the start of each new problem, so
/// that `problems` contains full paths.
bool ReadJsonMember(std::string_view name, const JsonType& type, const JsonValue& from, void* to,
                    JsonProblems& problems);

/// For bool, numbers, strings, and JSON of any shape.
template <class T>
class JsonPlainType final : public JsonType {
 public:
  bool Read(const JsonValue& from, void* to, JsonProblems& problems) const override;
  void ReadNull(void* to) const override;
  JsonValue Write(const void* from, JsonEnumFormat enumFormat) const override;
  std::string ExpectedType() const override;
};

class JsonEnumType final : public JsonType {
 public:
  struct Entry {
    std::int64_t number;
    std::string_view name;
  };
  struct Access {
    std::int64_t (*get)(const void*);
    bool (*set)(void*, std::int64_t);  // returns false if the number doesn't fit
  };
  constexpr JsonEnumType(std::span<const Entry> entries, Access access)
      : m_entries(entries), m_access(access) {}
  bool Read(const JsonValue& from, void* to, JsonProblems& problems) const override;
  JsonValue Write(const void* from, JsonEnumFormat enumFormat) const override;
  std::string ExpectedType() const override;
  std::string DescribeStructure() const override;

 private:
  std::span<const Entry> m_entries;
  Access m_access;
};

class JsonRecordType final : public JsonType {
 public:
  struct Field {
    std::string_view name;
    const JsonType* type;
    void* (*at)(void* record);
  };
  constexpr explicit JsonRecordType(std::span<const Field> fields) : m_fields(fields) {}
  bool Read(const JsonValue& from, void* to, JsonProblems& problems) const override;
  JsonValue Write(const void* from, JsonEnumFormat enumFormat) const override;
  std::string ExpectedType() const override;
  std::string DescribeStructure() const override;

 private:
  std::span<const Field> m_fields;
};

class JsonOptionalType final : public JsonType {
 public:
  struct Access {
    void* (*get)(void*);  // returns null if the optional is empty
    void* (*make)(void*);
    void (*reset)(void*);
  };
  constexpr JsonOptionalType(const JsonType& value, Access access) : m_value(value), m_access(access) {}
  bool Read(const JsonValue& from, void* to, JsonProblems& problems) const override;
  void ReadNull(void* to) const override { m_access.reset(to); }
  JsonValue Write(const void* from, JsonEnumFormat enumFormat) const override;
  std::string ExpectedType() const override;
  std::string DescribeStructure() const override;

 private:
  const JsonType& m_value;
  Access m_access;
};

class JsonListType final : public JsonType {
 public:
  struct Access {
    std::size_t (*size)(const void*);
    const void* (*at)(const void*, std::size_t);
    void (*clear)(void*);
    void* (*append)(void*);
    void (*removeLast)(void*);
  };
  constexpr JsonListType(const JsonType& element, Access access) : m_element(element), m_access(access) {}
  bool Read(const JsonValue& from, void* to, JsonProblems& problems) const override;
  JsonValue Write(const void* from, JsonEnumFormat enumFormat) const override;
  std::string ExpectedType() const override;
  std::string DescribeStructure() const override;

 private:
  const JsonType& m_element;
  Access m_access;
};

class JsonMapType final : public JsonType {
 public:
  struct Entry {
    const void* key;
    const void* value;
  };
  struct Access {
    std::size_t (*size)(const void*);
    Entry (*at)(const void*, std::size_t);
    void (*clear)(void*);
    bool (*add)(void* map, std::string_view name, const JsonValue& value, JsonProblems& problems);
  };
  constexpr JsonMapType(const JsonType& key, const JsonType& value, Access access)
      : m_key(key), m_value(value), m_access(access) {}
  bool Read(const JsonValue& from, void* to, JsonProblems& problems) const override;
  JsonValue Write(const void* from, JsonEnumFormat enumFormat) const override;
  std::string ExpectedType() const override;
  std::string DescribeStructure() const override;

  /// Converts a key, which is always text in JSON, to a string, a number or an enumeration value.
  static bool ReadKey(std::string_view name, const JsonType& type, void* to);

 private:
  const JsonType& m_key;
  const JsonType& m_value;
  Access m_access;
};

template <class T>
struct JsonTypeOf;

template <class T>
concept JsonPlain = std::is_arithmetic_v<T> || std::is_same_v<T, std::string> ||
                    std::is_same_v<T, JsonValue> || std::is_same_v<T, JsonObject>;

template <JsonPlain T>
struct JsonTypeOf<T> {
  static constexpr JsonPlainType<T> type{};
};

template <class E>
struct JsonTypeOfEnum {
  using Number = std::underlying_type_t<E>;
  static constexpr auto entries = [] {
    std::array<JsonEnumType::Entry, kValues<E>.size()> all;
    for (std::size_t i = 0; i < all.size(); ++i)
      all[i] = {static_cast<std::int64_t>(kValues<E>[i].value), kValues<E>[i].name};
    return all;
  }();
  static std::int64_t Get(const void* from) {
    return static_cast<std::int64_t>(*static_cast<const E*>(from));
  }
  static bool Set(void* to, std::int64_t number) {
    if (!std::in_range<Number>(number)) return false;
    *static_cast<E*>(to) = static_cast<E>(number);
    return true;
  }
  static constexpr JsonEnumType type{entries, {&Get, &Set}};
};
template <class E>
requires std::is_enum_v<E>
struct JsonTypeOf<E> : JsonTypeOfEnum<E> {};

template <class T>
struct JsonTypeOf<std::optional<T>> {
  using Optional = std::optional<T>;
  static void* Get(void* o) { return *static_cast<Optional*>(o) ? &**static_cast<Optional*>(o) : nullptr; }
  static void* Make(void* o) { return &static_cast<Optional*>(o)->emplace(); }
  static void Reset(void* o) { static_cast<Optional*>(o)->reset(); }
  static constexpr JsonOptionalType type{JsonTypeOf<T>::type, {&Get, &Make, &Reset}};
};

template <class T>
struct JsonTypeOf<std::vector<T>> {
  using List = std::vector<T>;
  static std::size_t Size(const void* l) { return static_cast<const List*>(l)->size(); }
  static const void* At(const void* l, std::size_t i) { return &(*static_cast<const List*>(l))[i]; }
  static void Clear(void* l) { static_cast<List*>(l)->clear(); }
  static void* Append(void* l) { return &static_cast<List*>(l)->emplace_back(); }
  static void RemoveLast(void* l) { static_cast<List*>(l)->pop_back(); }
  static constexpr JsonListType type{JsonTypeOf<T>::type, {&Size, &At, &Clear, &Append, &RemoveLast}};
};

template <class Key, class Value>
struct JsonTypeOf<OrderedMap<Key, Value>> {
  using Map = OrderedMap<Key, Value>;
  static std::size_t Size(const void* m) { return static_cast<const Map*>(m)->Size(); }
  static JsonMapType::Entry At(const void* m, std::size_t i) {
    const auto& [key, value] = static_cast<const Map*>(m)->begin()[static_cast<std::ptrdiff_t>(i)];
    return {&key, &value};
  }
  static void Clear(void* m) { static_cast<Map*>(m)->Clear(); }
  static bool Add(void* m, std::string_view name, const JsonValue& from, JsonProblems& problems) {
    Key key{};
    Value value{};
    if (!JsonMapType::ReadKey(name, JsonTypeOf<Key>::type, &key)) return false;
    if (ReadJsonMember(name, JsonTypeOf<Value>::type, from, &value, problems))
      (*static_cast<Map*>(m))[key] = std::move(value);
    return true;
  }
  static constexpr JsonMapType type{
      JsonTypeOf<Key>::type, JsonTypeOf<Value>::type, {&Size, &At, &Clear, &Add}};
};

/// Converts to any type. IsDescribed uses it: if a record can be initialised with more values than its
/// description has members, the description lacks a member.
struct AnyMember {
  template <class Member>
  operator Member() const;
};
template <class Record>
constexpr bool IsDescribed =
    []<template <class...> class List, class... Parts>(List<Parts...>) {
      return !requires { Record{AnyMember{}, (static_cast<Parts*>(nullptr), AnyMember{})...}; };
    }(boost::mp11::mp_append<boost::describe::describe_bases<Record, boost::describe::mod_any_access>,
                             boost::describe::describe_members<Record, boost::describe::mod_public>>{});

/// Another name for a member in JSON. A record lists these as `static constexpr JsonName kJsonNames[] =
/// {{"member", "name in JSON"}}`.
struct JsonName {
  std::string_view member;
  std::string_view name;
};

template <class T>
struct JsonTypeOf {
  static_assert(IsDescribed<T>, "BOOST_DESCRIBE_STRUCT must list all members, or some are never saved");

  static constexpr std::string_view NameOf(std::string_view member) {
    if constexpr (requires { T::kJsonNames; })
      for (const JsonName& renamed : T::kJsonNames)
        if (renamed.member == member) return renamed.name;
    return member;
  }
  template <auto Pointer>
  static void* At(void* record) {
    return &(static_cast<T*>(record)->*Pointer);
  }
  template <auto Pointer>
  using Member = std::remove_reference_t<decltype(std::declval<T&>().*Pointer)>;

  using Members =
      boost::describe::describe_members<T, boost::describe::mod_public | boost::describe::mod_inherited>;
  static constexpr auto fields = []<template <class...> class List, class... D>(List<D...>) {
    return std::array<JsonRecordType::Field, sizeof...(D)>{
        {{NameOf(D::name), &JsonTypeOf<Member<D::pointer>>::type, &At<D::pointer>}...}};
  }(Members{});

  static constexpr JsonRecordType type{fields};
};

}  // namespace Engine
