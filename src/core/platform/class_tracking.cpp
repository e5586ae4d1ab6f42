/*
 * Puts the class name in front of the event's own parameters and passes the event on to the app's
 * tracking service.
 */
#include "core/platform/class_tracking.h"

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"

namespace Viza {

void ClassTracking::operator()(std::string_view event, EventParameters parameters) const {
  parameters.insert(parameters.begin(), {"class", std::string(name)});
  AppService::Tracking().Event(event, parameters);
}

}  // namespace Viza
