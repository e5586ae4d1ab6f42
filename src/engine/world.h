#pragma once
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/using_engine.h"

namespace Engine {

class Clock;
class Stage;

struct WorldSettings {
  std::filesystem::path dataFolder;  // empty: nothing is saved to disk
  // If set, UTC begins at this Unix time and advances with the frames instead of the system's clock.
  std::optional<std::int64_t> virtualUtc;
  std::vector<std::string> arguments = {};  // command-line arguments
};

/// Contains a clock, the scene objects and the values of all PerWorld variables. A process can have several
/// worlds.
class World {
 public:
  explicit World(WorldSettings settings = {});
  ~World();
  World(const World&) = delete;
  World& operator=(const World&) = delete;

  static World& Current() { return *s_current; }
  static bool HasCurrent() { return s_current != nullptr; }

  /// Runs one frame. The order of its phases is in frame.cpp.
  void RunFrame(float seconds);

  Clock& GetClock() { return *m_clock; }
  Stage& GetStage() { return *m_stage; }
  const WorldSettings& Settings() const { return m_settings; }

  /// Calls `call` later, between two updates of the world's objects. Keeps the order of posting.
  void Post(std::function<void()> call) { m_postedCalls.push_back(std::move(call)); }

  /// Makes a world the current one until the end of the block.
  class Scope {
   public:
    explicit Scope(World& world) : m_previousWorld(std::exchange(s_current, &world)) {}
    ~Scope() { s_current = m_previousWorld; }
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

   private:
    World* m_previousWorld;
  };

 private:
  template <class T>
  friend class PerWorld;
  struct StoredValue {
    void* object;
    void (*destroy)(void*);
    std::size_t slot;
  };
  static std::size_t AllocateSlot();
  void StoreValue(std::size_t slot, void* value, void (*destroy)(void*));
  void RunPostedCalls();

  static constinit inline thread_local World* s_current = nullptr;
  WorldSettings m_settings;
  std::vector<void*> m_slots;
  std::vector<StoredValue> m_values;  // in the order in which they were created
  std::vector<std::function<void()>> m_postedCalls;
  std::unique_ptr<Clock> m_clock;
  std::unique_ptr<Stage> m_stage;
};

/// Works like a static variable, but each world has its own value, which is created at first use.
template <class T>
class PerWorld {
 public:
  PerWorld() : m_slot(World::AllocateSlot()), m_create([](const std::optional<T>&) { return new T(); }) {}
  explicit(false) PerWorld(T initial)
      : m_slot(World::AllocateSlot()),
        m_create([](const std::optional<T>& from) { return new T(*from); }),
        m_initialValue(std::move(initial)) {}
  PerWorld(const PerWorld&) = delete;

  T& Get() const {
    World& world = World::Current();
    if (m_slot < world.m_slots.size()) [[likely]] {
      if (void* at = world.m_slots[m_slot]) [[likely]]
        return *static_cast<T*>(at);
    }
    return Create(world);
  }
  operator T&() const { return Get(); }
  T& operator*() const { return Get(); }
  decltype(auto) operator->() const {
    if constexpr (std::is_pointer_v<T>) {
      return T(Get());
    } else if constexpr (requires(T& t) { t.operator->(); }) {
      return (Get());  // calls the operator of T, for example of a smart pointer
    } else {
      return &Get();
    }
  }
  template <class U>
  T& operator=(U&& value) {
    return Get() = std::forward<U>(value);
  }
  template <class U>
  T& operator+=(U&& value) {
    return Get() += std::forward<U>(value);
  }
  template <class U>
  T& operator-=(U&& value) {
    return Get() -= std::forward<U>(value);
  }

 private:
  [[gnu::noinline]] T& Create(World& world) const {
    T* value = m_create(m_initialValue);
    world.StoreValue(m_slot, value, m_destroy);
    return *value;
  }
  std::size_t m_slot;
  T* (*m_create)(const std::optional<T>&);
  // A member, so that code that only reads the value needn't compile T's destructor.
  void (*m_destroy)(void*) = [](void* at) { delete static_cast<T*>(at); };
  std::optional<T> m_initialValue;
};

}  // namespace Engine
