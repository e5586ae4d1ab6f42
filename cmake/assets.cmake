# Renders the pictures, sounds and music in assets/ into the build folder, and generates the waves of the dungeons
# there. The templates and the other content are read from assets/ directly.
set(ASSETS_SOURCE ${CMAKE_SOURCE_DIR}/assets)
set(ASSETS_BUILT ${CMAKE_BINARY_DIR}/assets)

foreach(program abc2midi fluidsynth oggenc python3 sox)
  find_program(PROGRAM_${program} ${program} REQUIRED)
endforeach()

pkg_check_modules(RSVG REQUIRED IMPORTED_TARGET librsvg-2.0 libpng)
add_executable(render-pictures tools/render_pictures.cpp)
target_compile_options(render-pictures PRIVATE -O2)
target_link_libraries(render-pictures PRIVATE PkgConfig::RSVG Threads::Threads)

# Python scripts draw families of pictures (dice, buttons, icons …) as SVG files first.
file(GLOB DRAWINGS CONFIGURE_DEPENDS ${ASSETS_SOURCE}/pictures/*.py)
add_custom_command(OUTPUT ${ASSETS_BUILT}/drawn.stamp
  COMMAND python3 -B ${ASSETS_SOURCE}/pictures/draw.py ${ASSETS_BUILT}/drawn
  COMMAND ${CMAKE_COMMAND} -E touch ${ASSETS_BUILT}/drawn.stamp
  DEPENDS ${DRAWINGS}
  COMMENT "Drawing the pictures"
  VERBATIM)

# The flags of countries come from the system's emoji font. Its folder depends on the distribution.
file(GLOB font_folders /usr/share/fonts /usr/share/fonts/* /usr/share/fonts/*/*)
find_file(EMOJI_FONT NotoColorEmoji.ttf PATHS ${font_folders} REQUIRED)
pkg_check_modules(FLAGS REQUIRED IMPORTED_TARGET harfbuzz glib-2.0)
add_executable(draw-flags tools/draw_flags.cpp)
target_link_libraries(draw-flags PRIVATE PkgConfig::FLAGS)
add_custom_command(OUTPUT ${ASSETS_BUILT}/flags.stamp
  COMMAND draw-flags ${EMOJI_FONT} ${ASSETS_BUILT}/flags
  COMMAND ${CMAKE_COMMAND} -E touch ${ASSETS_BUILT}/flags.stamp
  DEPENDS draw-flags
  COMMENT "Drawing the flags"
  VERBATIM)

add_custom_command(OUTPUT ${ASSETS_BUILT}/waves.stamp
  COMMAND python3 -B ${ASSETS_SOURCE}/content/waves.py ${ASSETS_BUILT}/content/waveInfo
  COMMAND ${CMAKE_COMMAND} -E touch ${ASSETS_BUILT}/waves.stamp
  DEPENDS ${ASSETS_SOURCE}/content/waves.py
  COMMENT "Writing the waves of the dungeons"
  VERBATIM)

# Both commands only render what has changed.
add_custom_target(assets ALL
  COMMAND render-pictures ${ASSETS_BUILT}/pictures ${ASSETS_SOURCE}/pictures ${ASSETS_BUILT}/drawn ${ASSETS_BUILT}/flags
  COMMAND ${CMAKE_SOURCE_DIR}/tools/render-sounds ${ASSETS_BUILT}/sounds ${ASSETS_SOURCE}/sounds ${ASSETS_SOURCE}/music
  DEPENDS ${ASSETS_BUILT}/drawn.stamp ${ASSETS_BUILT}/flags.stamp ${ASSETS_BUILT}/waves.stamp
  COMMENT "Rendering the pictures and the sounds"
  VERBATIM)

string(TIMESTAMP BUILD_DATE "%Y-%m-%d")
file(CONFIGURE OUTPUT ${ASSETS_BUILT}/BuildInfo.json
  CONTENT "{\"iOSBuildNumber\": \"1\", \"androidBundleVersionCode\": \"1\", \"buildDate\": \"@BUILD_DATE@\"}\n" @ONLY)
