#pragma once
#include "engine/ref.h"
#include "engine/world.h"

namespace Engine {

/// Refers to the only object of its type in each world. Null before it is created and after it is destroyed.
template <class T>
class WorldRef : public PerWorld<Ref<T>> {
 public:
  using PerWorld<Ref<T>>::operator=;
  operator T*() const { return this->Get().Get(); }
};

}  // namespace Engine
