#pragma once
#include "engine/json.h"

namespace Viza {

/// The record types of a request and its reply.
struct CallTypes {
  const JsonType* request;
  const JsonType* reply;
};
template <class Request, class Reply>
constexpr CallTypes CallTypesOf() {
  return {&JsonTypeOf<Request>::type, &JsonTypeOf<Reply>::type};
}

}  // namespace Viza
