# Installs the game and its server into any prefix. `make package` makes a Debian package of them.
install(CODE "cmake_path(ABSOLUTE_PATH CMAKE_INSTALL_PREFIX)")  # the service needs it
install(PROGRAMS ${CMAKE_BINARY_DIR}/game DESTINATION bin RENAME tower-quorin)
install(FILES package/tower-quorin-server.service DESTINATION lib/systemd/system)
install(CODE [[
  set(installed "$ENV{DESTDIR}${CMAKE_INSTALL_PREFIX}")
  execute_process(COMMAND strip "${installed}/bin/tower-quorin" COMMAND_ERROR_IS_FATAL ANY)
  file(CREATE_LINK tower-quorin "${installed}/bin/tower-quorin-server" SYMBOLIC)
  set(service "${installed}/lib/systemd/system/tower-quorin-server.service")
  configure_file("${service}" "${service}" @ONLY)]])  # inserts the prefix

install(DIRECTORY ${ASSETS_SOURCE}/content ${ASSETS_SOURCE}/templates DESTINATION share/tower-quorin
  PATTERN *.md EXCLUDE PATTERN __pycache__ EXCLUDE)
install(DIRECTORY ${ASSETS_BUILT}/content ${ASSETS_BUILT}/pictures ${ASSETS_BUILT}/sounds DESTINATION share/tower-quorin
  PATTERN *.seconds EXCLUDE)
install(FILES ${ASSETS_BUILT}/BuildInfo.json ${ASSETS_BUILT}/colours.txt ${ASSETS_BUILT}/pictures.txt
  ${ASSETS_BUILT}/sounds.txt DESTINATION share/tower-quorin)

# For headings. The Debian package of this font would add 72 MB to the download, and 334 MB on the disk. Other
# distributions install it with the rest of the family.
install(FILES /usr/share/fonts/truetype/noto/NotoSans-Black.ttf DESTINATION share/fonts/truetype/tower-quorin OPTIONAL)

install(FILES package/tower-quorin.desktop DESTINATION share/applications)
install(FILES ${ASSETS_BUILT}/drawn/icon/die.svg DESTINATION share/icons/hicolor/scalable/apps RENAME tower-quorin.svg)
# Only in the Debian package: tools/package writes it.
install(FILES ${CMAKE_BINARY_DIR}/package/copyright DESTINATION share/doc/tower-quorin OPTIONAL)

set(CPACK_GENERATOR DEB)
set(CPACK_VERBATIM_VARIABLES ON)
set(CPACK_PACKAGE_NAME tower-quorin)
set(CPACK_PACKAGE_CONTACT "Tower Quorin")
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "tower-defence duel played with dice")
set(CPACK_PACKAGE_DESCRIPTION "You can play alone against bots, or with others on a server.
This package contains both the game and the server.")
set(CPACK_PACKAGING_INSTALL_PREFIX /usr)
set(CPACK_DEBIAN_FILE_NAME DEB-DEFAULT)
set(CPACK_DEBIAN_PACKAGE_SECTION games)
set(CPACK_DEBIAN_PACKAGE_SHLIBDEPS ON)
set(CPACK_DEBIAN_PACKAGE_DEPENDS "adduser, libdecor-0-plugin-1-cairo")
# A server needs neither the fonts nor xdg-utils, which opens web pages in the browser.
set(CPACK_DEBIAN_PACKAGE_RECOMMENDS "fonts-noto-cjk, fonts-noto-color-emoji, fonts-noto-core, xdg-utils")
set(CPACK_DEBIAN_PACKAGE_SUGGESTS "fonts-noto-cjk-extra")  # bolder headings in Chinese, Japanese and Korean
set(CPACK_DEBIAN_PACKAGE_CONTROL_STRICT_PERMISSION ON)
set(CPACK_DEBIAN_PACKAGE_CONTROL_EXTRA
  ${CMAKE_SOURCE_DIR}/package/postinst ${CMAKE_SOURCE_DIR}/package/prerm ${CMAKE_SOURCE_DIR}/package/postrm)
include(CPack)
