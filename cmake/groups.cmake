# The compiler spends most of its time on headers, so neighbouring source files are compiled together, about 60 KB at a
# time. SKIP_UNITY_BUILD_INCLUSION excludes a source file.
#
# The target `check-includes` compiles each file separately to find missing includes. Editors use its commands.
add_custom_target(check-includes)

# apt gives a header the date of its package, which can be older than the build, so ninja misses updates of headers. The
# compiler then refuses the precompiled headers. So these also depend on the versions of the installed packages.
set(PACKAGES ${CMAKE_BINARY_DIR}/packages.txt)
set(versions)
if(EXISTS /var/lib/dpkg/status)
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS /var/lib/dpkg/status)
  execute_process(COMMAND dpkg-query --show *-dev OUTPUT_VARIABLE versions)
endif()
file(CONFIGURE OUTPUT ${PACKAGES} CONTENT "${versions}")

function(compile_in_groups target)
  get_target_property(files ${target} SOURCES)
  foreach(file ${files})
    # A group never crosses the border between two layers, so a new file only changes the groups of its own layer.
    cmake_path(RELATIVE_PATH file BASE_DIRECTORY ${CMAKE_SOURCE_DIR} OUTPUT_VARIABLE path)
    string(REGEX REPLACE "^([^/]+)/([^/]+)/.*" "\\1_\\2" layer ${path})
    file(SIZE ${file} size)
    math(EXPR group "0${size_${layer}} / 60000")
    math(EXPR size_${layer} "0${size_${layer}} + ${size}")
    set_source_files_properties(${file} PROPERTIES UNITY_GROUP ${layer}_${group})
  endforeach()
  set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP EXPORT_COMPILE_COMMANDS OFF)
  set_source_files_properties(${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.cxx
    PROPERTIES OBJECT_DEPENDS ${PACKAGES})

  add_library(${target}-includes OBJECT EXCLUDE_FROM_ALL ${files})
  target_link_libraries(${target}-includes PRIVATE $<TARGET_PROPERTY:${target},LINK_LIBRARIES>)
  target_include_directories(${target}-includes PRIVATE $<TARGET_PROPERTY:${target},INCLUDE_DIRECTORIES>)
  target_precompile_headers(${target}-includes REUSE_FROM ${target})
  target_compile_options(${target}-includes PRIVATE -fsyntax-only)
  # -fsyntax-only writes no object file. An empty one tells ninja that the file was checked.
  set_target_properties(${target}-includes PROPERTIES RULE_LAUNCH_COMPILE "touch <OBJECT> &&")
  add_dependencies(check-includes ${target}-includes)
endfunction()
