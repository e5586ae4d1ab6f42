#pragma once
#include "core/objects/engine_extensions.h"
#include "engine/world_ref.h"

namespace Viza {

/// Base of objects that exist once in each world. They are created in code at first use, and survive scene
/// changes.
template <class T>
class PersistentSingleton : public Component {
 public:
  static bool IsValueCreated() { return bool(s_instance.Get()); }
  static T* instance() {
    CreateInstance();
    return s_instance;
  }
  static void CreateInstance() {
    if (IsValueCreated()) return;
    T& created = EngineExtensions::CreateInstance<T>();
    s_instance = &created;
    created.Init();
  }

  /// Keeps this object when the scene changes. Destroys it instead if another instance exists already.
  void OnCreated() override {
    if (IsValueCreated() && s_instance != this) return Destroy(&Object());
    Object().KeepAcrossScenes();
  }
  virtual void Init() {}

 private:
  static inline WorldRef<T> s_instance;
};

}  // namespace Viza
