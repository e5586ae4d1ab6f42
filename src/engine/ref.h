#pragma once
#include <cstdint>
#include <type_traits>
#include <utility>

#include "engine/using_engine.h"

namespace Engine {

class Referable;

/// Outlives its target, so that references can detect that the target was destroyed.
struct RefBlock {
  Referable* target;
  std::uint32_t referenceCount;
};

/// Base class of the objects that a Ref can point to, such as scene objects and components.
class Referable {
 public:
  Referable() = default;
  Referable(const Referable&) = delete;
  Referable& operator=(const Referable&) = delete;
  virtual ~Referable() { InvalidateRefs(); }

  RefBlock* GetOrCreateRefBlock() const {
    if (!m_block) m_block = new RefBlock{const_cast<Referable*>(this), 1};
    return m_block;
  }
  /// Makes all existing references to this object null.
  void InvalidateRefs() {
    if (!m_block) return;
    m_block->target = nullptr;
    if (--m_block->referenceCount == 0) delete m_block;
    m_block = nullptr;
  }

 private:
  friend struct TreeCopier;
  template <class T>
  friend T* GetCopyOrOriginal(T* original);
  mutable RefBlock* m_block = nullptr;
  mutable Referable* m_counterpart = nullptr;  // the copy of this object, while its tree is being copied
};

/// Throws std::logic_error because a null reference was used.
[[noreturn]] void ThrowNullRef();

/// Points to an object, a component or an interface. Becomes null when the target is destroyed.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  template <class U>
  requires std::is_convertible_v<U*, T*>
  Ref(U* target) : m_target(target) {
    if (!target) return;
    const Referable* referable;
    if constexpr (std::is_convertible_v<U*, const Referable*>) {
      referable = target;
    } else {
      // U is an interface, so this finds the object that implements it
      referable = dynamic_cast<const Referable*>(target);
    }
    if (referable) Acquire(referable->GetOrCreateRefBlock());
  }
  template <class U>
  requires std::is_convertible_v<U*, T*>
  Ref(const Ref<U>& other) : Ref(other.Get()) {}
  Ref(const Ref& other) : m_target(other.m_target) { Acquire(other.m_block); }
  Ref(Ref&& other) noexcept
      : m_block(std::exchange(other.m_block, nullptr)), m_target(std::exchange(other.m_target, nullptr)) {}
  Ref& operator=(Ref other) noexcept {
    std::swap(m_block, other.m_block);
    std::swap(m_target, other.m_target);
    return *this;
  }
  ~Ref() {
    if (m_block && --m_block->referenceCount == 0) delete m_block;
  }

  T* Get() const { return m_block && m_block->target ? m_target : nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    T* target = Get();
    if (!target) [[unlikely]]
      ThrowNullRef();
    return *target;
  }
  explicit operator bool() const { return Get() != nullptr; }
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a.Get(); }

 private:
  void Acquire(RefBlock* block) {
    m_block = block;
    if (block) ++block->referenceCount;
  }
  RefBlock* m_block = nullptr;
  T* m_target = nullptr;
};

}  // namespace Engine
