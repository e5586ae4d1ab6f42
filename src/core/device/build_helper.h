#pragma once
#include <boost/describe.hpp>
#include <string>

namespace Viza {

/// Which build this is, for the lobby's menu. Written when the program is built.
struct BuildInfo {
  std::string iOSBuildNumber, androidBundleVersionCode, buildDate;
};
BOOST_DESCRIBE_STRUCT(BuildInfo, (), (iOSBuildNumber, androidBundleVersionCode, buildDate))

namespace BuildHelper {
/// Empty when the program doesn't know.
BuildInfo GetBuildInfo();
}  // namespace BuildHelper

}  // namespace Viza
