#pragma once

namespace Viza {

/// A kind of die that keeps something of its own, which the backend is told with each wave.
class ITowerInfo {
 public:
  virtual double State() const = 0;

 protected:
  ~ITowerInfo() = default;
};

}  // namespace Viza
