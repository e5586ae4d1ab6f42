#pragma once

namespace Viza {

/// A record that is made anew from time to time, brought up to date.
template <class Record>
struct Checked {
  Record record;
  bool isNew = false;
};

}  // namespace Viza
