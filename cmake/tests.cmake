# Registers each test suite with ctest, which runs this file in the build folder when it starts. The tests of a suite
# share a process, because starting one for each test would take longer than the tests themselves.
file(REAL_PATH tests program)
if(NOT EXISTS ${program})
  message(FATAL_ERROR "Build the tests first, for example with: cmake --build --preset test")
endif()
execute_process(COMMAND ${program} --gtest_list_tests OUTPUT_VARIABLE tests COMMAND_ERROR_IS_FATAL ANY)
string(REGEX MATCHALL "\n[A-Za-z0-9_/]+" suites "\n${tests}")
foreach(suite ${suites})
  string(STRIP ${suite} suite)
  add_test(${suite} ${program} --gtest_filter=${suite}.*)
  # Invalid content would make most tests fail, so they only run after ContentTest has passed.
  if(suite STREQUAL "ContentTest")
    set(use FIXTURES_SETUP)
  else()
    set(use FIXTURES_REQUIRED)
  endif()
  set_tests_properties(${suite} PROPERTIES ${use} content WORKING_DIRECTORY ${CMAKE_CURRENT_LIST_DIR}/..)
endforeach()
