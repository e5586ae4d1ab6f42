#pragma once
#include <algorithm>
#include <array>
#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/log.h"
#include "engine/ref.h"

namespace Engine {

class Component;
struct Operation;

/// A handler that an XML template has set. Event::RemoveCodeHandlers() keeps it.
struct TemplateHandler {
  Ref<Component> target;
  const Operation* operation;
  std::string argument;
  void Call() const;
};

/// A list of handlers, each with an owner. When an owner is destroyed, its handlers are no longer called.
///
/// A handler may subscribe, unsubscribe or raise the event again: Raise() calls the handlers that existed
/// when it began.
template <class... Args>
class Event {
 public:
  template <class T, class C>
  void Add(T* owner, void (C::*method)(Args...)) {
    Append({owner, KeyOf(method), [owner, method](Args... args) { (owner->*method)(args...); }});
  }
  void Add(const Referable* owner, std::function<void(Args...)> call) {
    Append({owner, Key{}, std::move(call)});
  }
  /// Removes the latest subscription of this method, if there is one.
  template <class T, class C>
  void Remove(T* owner, void (C::*method)(Args...)) {
    const Ref<const Referable> ownerRef(owner);
    const Key key = KeyOf(method);
    for (std::size_t i = m_handlers ? m_handlers->size() : 0; i-- > 0;) {
      const Handler& handler = (*m_handlers)[i];
      if (handler.owner != ownerRef || handler.key != key) continue;
      List& list = MutableHandlers();
      list.erase(list.begin() + static_cast<std::ptrdiff_t>(i));
      return;
    }
  }
  void RemoveCodeHandlers() { m_handlers.reset(); }
  bool HasHandlers() const { return !templateHandlers.empty() || (m_handlers && !m_handlers->empty()); }

  void Raise(Args... args) const {
    const std::shared_ptr<const List> handlers = m_handlers;  // later changes create a new list
    if (!templateHandlers.empty()) {
      for (const TemplateHandler& handler : std::vector<TemplateHandler>(templateHandlers))
        CatchAndLog("event handler", [&] { handler.Call(); });
    }
    if (!handlers) return;
    for (const Handler& handler : *handlers) {
      if (handler.owner) CatchAndLog("event handler", [&] { handler.call(args...); });
    }
  }

  std::vector<TemplateHandler> templateHandlers;

 private:
  using Key = std::array<std::byte, 16>;  // bytes of the member pointer, which identify the method
  struct Handler {
    Ref<const Referable> owner;
    Key key;
    std::function<void(Args...)> call;
  };
  using List = std::vector<Handler>;

  template <class M>
  static Key KeyOf(M method) {
    static_assert(sizeof method <= sizeof(Key));
    Key key{};
    std::memcpy(key.data(), &method, sizeof method);
    return key;
  }
  List& MutableHandlers() {
    if (!m_handlers) {
      m_handlers = std::make_shared<List>();
    } else if (m_handlers.use_count() > 1) {
      m_handlers = std::make_shared<List>(*m_handlers);
    }
    return *m_handlers;
  }
  /// Adds a handler, and removes those of destroyed owners, because an event may outlive many scenes.
  void Append(Handler handler) {
    List& list = MutableHandlers();
    std::erase_if(list, [](const Handler& old) { return !old.owner; });
    list.push_back(std::move(handler));
  }
  std::shared_ptr<List> m_handlers;
};

/// A list of actions, each with an owner. An action is no longer called when its owner has been destroyed.
template <class... Args>
class Callback {
 public:
  void Set(const Referable* owner, std::function<void(Args...)> call) {
    Clear();
    Add(owner, std::move(call));
  }
  void Add(const Referable* owner, std::function<void(Args...)> call) {
    if (call) m_actions.push_back({owner, std::move(call)});
  }
  void Clear() { m_actions.clear(); }
  /// Returns the actions and clears this callback, so that they run only once.
  Callback Take() { return std::exchange(*this, Callback()); }
  explicit operator bool() const {
    return std::ranges::any_of(m_actions, [](const Action& action) { return bool(action.owner); });
  }
  void operator()(Args... args) const {
    const std::vector<Action> actions = m_actions;  // a copy, because actions may change the list
    for (const Action& action : actions)
      if (action.owner) action.call(args...);
  }

 private:
  struct Action {
    Ref<const Referable> owner;
    std::function<void(Args...)> call;
  };
  std::vector<Action> m_actions;
};

}  // namespace Engine
