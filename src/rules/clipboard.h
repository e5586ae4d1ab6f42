#pragma once
#include <any>
#include <utility>

#include "engine/world.h"

namespace Viza {

/// Keeps data that the player has copied in the game, such as a deck.
class Clipboard {
 public:
  static Clipboard& Instance() { return s_instance; }

  const std::any& Data() const { return m_data; }
  void SetData(std::any data) { m_data = std::move(data); }
  template <class T>
  bool IsPastable() const {
    return std::any_cast<T>(&m_data) != nullptr;
  }
  void Reset() { m_data.reset(); }

 private:
  static const PerWorld<Clipboard> s_instance;
  std::any m_data;
};

inline const PerWorld<Clipboard> Clipboard::s_instance;

}  // namespace Viza
