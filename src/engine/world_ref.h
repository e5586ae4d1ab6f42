#pragma once
#include "engine/ref.h"
#include "engine/world.h"

namespace Engine {

/// The one object of a kind in each world: a pointer that is null before it comes and once it is gone.
template <class T>
class WorldRef : public PerWorld<Ref<T>> {
 public:
  using PerWorld<Ref<T>>::operator=;
  operator T*() const { return this->Get().Get(); }
};

}  // namespace Engine
