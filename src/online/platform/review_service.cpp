#include "online/platform/review_service.h"

#include "engine/world.h"

namespace Viza {

ReviewService& ReviewService::Instance() {
  static const PerWorld<ReviewService> service;
  return service;
}

}  // namespace Viza
