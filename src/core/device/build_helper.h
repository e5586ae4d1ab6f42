#pragma once
#include <boost/describe.hpp>
#include <string>

namespace Viza {

/// Build numbers and date for the lobby's menu. CMake writes them to BuildInfo.json.
struct BuildInfo {
  std::string iOSBuildNumber, androidBundleVersionCode, buildDate;
};
BOOST_DESCRIBE_STRUCT(BuildInfo, (), (iOSBuildNumber, androidBundleVersionCode, buildDate))

namespace BuildHelper {
/// Unknown fields are empty.
BuildInfo GetBuildInfo();
}  // namespace BuildHelper

}  // namespace Viza
