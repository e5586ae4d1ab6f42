#pragma once
#include <boost/describe.hpp>
#include <string>

namespace Viza {

/// Build numbers and date. CMake writes them to BuildInfo.json.
struct BuildInfo {
  std::string iOSBuildNumber, androidBundleVersionCode, buildDate;
};
BOOST_DESCRIBE_STRUCT(BuildInfo, (), (iOSBuildNumber, androidBundleVersionCode, buildDate))

namespace BuildHelper {
/// All fields are empty if BuildInfo.json is missing or invalid.
BuildInfo GetBuildInfo();
}  // namespace BuildHelper

}  // namespace Viza
