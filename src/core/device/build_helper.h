#pragma once
#include <boost/describe.hpp>
#include <string>

namespace Viza {

/// Build numbers and date for the lobby's menu. They are written when the program is built.
struct BuildInfo {
  std::string iOSBuildNumber, androidBundleVersionCode, buildDate;
};
BOOST_DESCRIBE_STRUCT(BuildInfo, (), (iOSBuildNumber, androidBundleVersionCode, buildDate))

namespace BuildHelper {
/// Unknown fields are empty.
BuildInfo GetBuildInfo();
}  // namespace BuildHelper

}  // namespace Viza
