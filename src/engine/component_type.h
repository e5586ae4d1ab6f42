#pragma once
#include <stdexcept>
#include <string>
#include <tuple>
#include <typeinfo>
#include <vector>

#include "engine/describe.h"
#include "engine/event.h"
#include "engine/geometry.h"
#include "engine/read_number.h"
#include "engine/scene_object.h"
#include "engine/templates.h"

/// Names the fields and operations that templates may use. Belongs at the end of the component's class:
///
///     class YesNoPopup : public Popup {
///       …
///       COMPONENT(YesNoPopup, Popup, titleText, yesButton, OnYes)
///     };
#define COMPONENT(Class, Base, ...) BOOST_DESCRIBE_CLASS(Class, (Base), (), (), (__VA_ARGS__))

/// Makes the class available to templates by its simple name. Use it once, in the component's .cpp.
#define REGISTER_COMPONENT(Class)                         \
  [[maybe_unused]] static const bool s_is##Class##Known = \
      ::Engine::ComponentType::Register(::Engine::DescribeComponent<Class>(#Class))

namespace Engine {

BOOST_DESCRIBE_STRUCT(Component, (), ())  // needed by components that name it as their base

/// How fields of one type are read, bound and copied.
struct FieldFunctions {
  void (*read)(void* field, std::string_view text);  // throws if the text is invalid
  bool (*bind)(void* field, Referable& target);      // returns false if the field can't point to it
  // Returns null if the field isn't an event.
  std::vector<TemplateHandler>* (*getTemplateHandlers)(void* field);
  // In the copy, references to objects of the copied tree point to the copies of these objects.
  void (*copy)(const void* from, void* to);
};
struct Field {
  std::string_view name;
  const FieldFunctions* functions;
  void* (*addressIn)(Component&);
};
/// An operation that can be called by its name, for example by a template. It has at most one argument.
struct Operation {
  std::string_view name;
  void (*call)(Component&, const std::string& argument);
};

/// Describes a component class at run time.
struct ComponentType {
  std::string_view name;
  const std::type_info* type;
  Component* (*make)();
  std::uint8_t hooks;
  std::vector<Field> fields;
  std::vector<Operation> operations;

  const Field* FindField(std::string_view field) const;
  const Operation* FindOperation(std::string_view operation) const;

  static bool Register(ComponentType type);
  static const ComponentType* Find(std::string_view name);
  static const ComponentType* Of(const Component& component);
};

/// Calls an operation by name. Returns false if the component has none with that name.
bool CallOperation(Component& component, std::string_view operation, const std::string& argument = {});
/// The class name without namespaces.
std::string_view ClassName(const std::type_info& type);
template <class T>
std::string_view ClassName() {
  return ClassName(typeid(T));
}

// ---- How each type of field is read, bound and copied

template <class T>
T* GetCopyOrOriginal(T* original) {
  const auto* referable = dynamic_cast<const Referable*>(original);
  if (!referable || !referable->m_counterpart) return original;  // it is outside the copied tree
  return dynamic_cast<T*>(referable->m_counterpart);
}

/// The default, for plain values. Your own type can define `static T FromText(std::string_view)`, which
/// throws if the text is invalid.
template <class T>
struct FieldType {
  static void Read(T& field, std::string_view text) {
    if constexpr (requires { T::FromText(text); }) {
      field = T::FromText(text);
    } else if constexpr (std::is_same_v<T, bool>) {
      if (text != "true" && text != "false")
        throw std::runtime_error("expected true or false, not " + std::string(text));
      field = text == "true";
    } else if constexpr (std::is_enum_v<T>) {
      const auto value = ValueOf<T>(text);
      if (!value) throw std::runtime_error("unknown value " + std::string(text));
      field = *value;
    } else if constexpr (std::is_arithmetic_v<T>) {
      const auto number = ReadNumber<T>(text);
      if (!number) throw std::runtime_error("expected a number, not " + std::string(text));
      field = *number;
    } else if constexpr (std::is_assignable_v<T&, std::string>) {
      field = std::string(text);
    } else {
      throw std::runtime_error("this field can't be set in a template");
    }
  }
  static bool Bind(T&, Referable&) { return false; }
  static std::vector<TemplateHandler>* GetTemplateHandlers(T&) { return nullptr; }
  static void Copy(const T& from, T& to) { to = from; }
};

/// Converts a text to a value. Throws if the text is invalid.
template <class T>
T FromText(std::string_view text) {
  T value{};
  FieldType<T>::Read(value, text);
  return value;
}

template <class T>
struct FieldType<Ref<T>> {
  static void Read(Ref<T>&, std::string_view) {
    throw std::runtime_error("to set this field, add a ref attribute to its target");
  }
  static bool Bind(Ref<T>& field, Referable& target) {
    T* found = dynamic_cast<T*>(&target);
    if (auto* object = dynamic_cast<SceneObject*>(&target); object && !found) found = object->Get<T>();
    field = found;
    return found != nullptr;
  }
  static std::vector<TemplateHandler>* GetTemplateHandlers(Ref<T>&) { return nullptr; }
  static void Copy(const Ref<T>& from, Ref<T>& to) {
    T* target = from.Get();
    to = target ? GetCopyOrOriginal(target) : nullptr;
  }
};

/// A list of references. Each call of Bind() adds one element.
template <class T>
struct FieldType<std::vector<Ref<T>>> {
  static void Read(std::vector<Ref<T>>&, std::string_view) {
    throw std::runtime_error("to set this field, add a ref attribute to its target");
  }
  static bool Bind(std::vector<Ref<T>>& field, Referable& target) {
    Ref<T> element;
    if (!FieldType<Ref<T>>::Bind(element, target)) return false;
    field.push_back(std::move(element));
    return true;
  }
  static std::vector<TemplateHandler>* GetTemplateHandlers(std::vector<Ref<T>>&) { return nullptr; }
  static void Copy(const std::vector<Ref<T>>& from, std::vector<Ref<T>>& to) {
    to.clear();
    for (const Ref<T>& ref : from) FieldType<Ref<T>>::Copy(ref, to.emplace_back());
  }
};

template <class... Args>
struct FieldType<Event<Args...>> {
  static void Read(Event<Args...>&, std::string_view) {
    throw std::runtime_error("connect this event with an on-… attribute");
  }
  static bool Bind(Event<Args...>&, Referable&) { return false; }
  static std::vector<TemplateHandler>* GetTemplateHandlers(Event<Args...>& event) {
    return &event.templateHandlers;
  }
  static void Copy(const Event<Args...>& from, Event<Args...>& to) {
    to.templateHandlers = from.templateHandlers;
    for (TemplateHandler& handler : to.templateHandlers)
      if (Component* target = handler.target.Get()) handler.target = GetCopyOrOriginal(target);
  }
};

// ---- Tables of a component's fields and operations. Fields of the same type share one FieldFunctions,
// which saves compile time.

template <class T>
inline constexpr FieldFunctions kFieldFunctions{
    [](void* field, std::string_view text) { FieldType<T>::Read(*static_cast<T*>(field), text); },
    [](void* field, Referable& target) { return FieldType<T>::Bind(*static_cast<T*>(field), target); },
    [](void* field) { return FieldType<T>::GetTemplateHandlers(*static_cast<T*>(field)); },
    [](const void* from, void* to) {
      FieldType<T>::Copy(*static_cast<const T*>(from), *static_cast<T*>(to));
    },
};

template <class T, auto kPointer>
void* FieldAddress(Component& component) {
  return &(static_cast<T&>(component).*kPointer);
}

template <class T, class C, class R, class... Args>
void Invoke(T& component, R (C::*operation)(Args...), const std::string& argument) {
  static_assert(sizeof...(Args) <= 1, "a template can pass at most one argument");
  std::tuple<std::remove_cvref_t<Args>...> values;
  if constexpr (sizeof...(Args) == 1)
    FieldType<std::remove_cvref_t<Args>...>::Read(std::get<0>(values), argument);
  const auto call = [&](auto&... value) -> R { return (component.*operation)(std::move(value)...); };
  if constexpr (std::is_same_v<R, Routine>) {
    component.StartRoutine(std::apply(call, values));
  } else {
    std::apply(call, values);
  }
}

template <class T>
ComponentType DescribeComponent(std::string_view name) {
  using namespace boost::describe;
  using Fields = describe_members<T, mod_any_access | mod_inherited>;
  using Operations = describe_members<T, mod_any_access | mod_inherited | mod_function>;
  ComponentType type{name, &typeid(T), []() -> Component* { return new T; }, HooksOf<T>(), {}, {}};
  [&]<template <class...> class List, class... D>(List<D...>) {
    (type.fields.push_back({D::name,
                            &kFieldFunctions<std::remove_cvref_t<decltype(std::declval<T&>().*D::pointer)>>,
                            &FieldAddress<T, D::pointer>}),
     ...);
  }(Fields{});
  [&]<template <class...> class List, class... D>(List<D...>) {
    (type.operations.push_back({D::name,
                                [](Component& component, const std::string& argument) {
                                  Invoke(static_cast<T&>(component), D::pointer, argument);
                                }}),
     ...);
  }(Operations{});
  return type;
}

}  // namespace Engine
