#include <gtest/gtest.h>

#include <filesystem>
#include <regex>

#include "engine/device/whole_file.h"
#include "engine/string_utils.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// Every declared server function must have a `Handle` function that is registered by
/// REGISTER_SERVER_FUNCTION. The compiler doesn't notice if it is missing.
TEST(ServerFunctions, AllHaveAHandler) {
  static const std::regex kCallPattern(R"((?:SERVER|PLAIN|PAID)_CALL\((\w)(\w*),)");
  int functions = 0;
  for (const auto& file : std::filesystem::directory_iterator(ASSETS_SOURCE "/../src/records/functions")) {
    if (file.path().filename() == "server_function.h") continue;  // its matches are macros and examples
    const std::string text = ReadWholeFile(file.path()).value();
    for (std::sregex_iterator call(text.begin(), text.end(), kCallPattern), end; call != end;
         ++call, ++functions) {
      const std::string name = ToLower((*call)[1].str()) + (*call)[2].str();
      EXPECT_TRUE(ServerFunctions::Find(name))
          << name << " has no registered Handle function; it is declared in " << file.path().filename();
    }
  }
  EXPECT_GT(functions, 50);
}

}  // namespace Viza
