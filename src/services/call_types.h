#pragma once
#include "engine/json.h"

namespace Viza {

/// The record types of a request and its reply.
struct CallTypes {
  const JsonType* request;
  const JsonType* reply;
};
template <class Asked, class Reply>
constexpr CallTypes CallTypesOf() {
  return {&JsonTypeOf<Asked>::type, &JsonTypeOf<Reply>::type};
}

}  // namespace Viza
