#pragma once

namespace Viza {

/// A record that is replaced or extended from time to time. `isNew` is whether this happened just now.
template <class Record>
struct RefreshedRecord {
  Record record;
  bool isNew = false;
};

}  // namespace Viza
