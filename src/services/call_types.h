#pragma once
#include "engine/json.h"

namespace Viza {

/// The record types of a request and its reply.
struct CallTypes {
  const JsonType* asked;
  const JsonType* reply;
};
template <class Asked, class Reply>
constexpr CallTypes ExchangeOf() {
  return {&JsonTypeOf<Asked>::type, &JsonTypeOf<Reply>::type};
}

}  // namespace Viza
