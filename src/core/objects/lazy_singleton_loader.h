#pragma once
#include <functional>

#include "engine/component_type.h"
#include "engine/scene_object.h"
#include "engine/templates.h"
#include "engine/world.h"
#include "engine/world_ref.h"

namespace Viza {

class SingletonLoaderBase : public Component {
 public:
  virtual void AfterCreated() {}
  COMPONENT(SingletonLoaderBase, Component)
};

/// Base of singletons that are created from a template at first use. Each world has its own. `instance()`
/// returns null until `SetOrigin` has named the template.
template <class T, class Base = SingletonLoaderBase>
class LazySingletonLoader : public Base {
 public:
  static bool IsValueCreated() { return bool(s_instance.Get()); }
  static bool s_hasValueFactory() { return bool(s_valueFactory.Get()); }
  static T* instance() {
    CreateInstance();
    return s_instance;
  }
  static void SetOrigin(const TemplateName& origin) {
    SetValueFactory([origin] { return Instantiate(origin.name).template Get<T>(); });
  }
  static void SetValueFactory(std::function<T*()> factory) {
    if (!IsValueCreated()) s_valueFactory = std::move(factory);
  }
  static void CreateInstance() {
    if (IsValueCreated() || !s_hasValueFactory()) return;
    T* created = s_valueFactory.Get()();
    s_instance = created;
    created->AfterCreated();
    created->Object().KeepAcrossScenes();
  }

  void AfterCreated() override {
    Base::AfterCreated();
    Initialize();
  }
  virtual void Initialize() {}

 private:
  static inline WorldRef<T> s_instance;
  static inline PerWorld<std::function<T*()>> s_valueFactory;
};

}  // namespace Viza
