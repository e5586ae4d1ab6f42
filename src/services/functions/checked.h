#pragma once

namespace Viza {

/// A record that is renewed from time to time. `isNew` is whether it was renewed just now.
template <class Record>
struct Checked {
  Record record;
  bool isNew = false;
};

}  // namespace Viza
