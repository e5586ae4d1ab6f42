#pragma once
#include "engine/ref.h"
#include "engine/world.h"

namespace Engine {

/// Works like a static Ref, but each world has its own.
template <class T>
class WorldRef : public PerWorld<Ref<T>> {
 public:
  using PerWorld<Ref<T>>::operator=;
  operator T*() const { return this->Get().Get(); }
};

}  // namespace Engine
