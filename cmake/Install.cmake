# cmake --install build --prefix FOLDER: the game in a folder of its own, a link to it, a menu entry and an icon.
set(home lib/petalkin)
install(TARGETS petalkin ${MODULES} RUNTIME DESTINATION ${home} LIBRARY DESTINATION ${home})
install(DIRECTORY ${CMAKE_SOURCE_DIR}/build/content DESTINATION ${home})
install(FILES ${CMAKE_SOURCE_DIR}/build/content/icon.png RENAME petalkin.png
        DESTINATION share/icons/hicolor/256x256/apps)
# The entry names the whole way: FOLDER/bin may be none that the desktop searches.
install(CODE "set(entry [[${CMAKE_CURRENT_LIST_DIR}/petalkin.desktop]])\nset(home ${home})")
install(CODE [[
    set(root $ENV{DESTDIR}${CMAKE_INSTALL_PREFIX})
    file(MAKE_DIRECTORY ${root}/bin ${root}/share/applications)
    file(CREATE_LINK ../${home}/petalkin ${root}/bin/petalkin SYMBOLIC)
    configure_file(${entry} ${root}/share/applications/petalkin.desktop @ONLY)
    # CMake lists only what it installs by itself, and by this list the game is removed.
    list(APPEND CMAKE_INSTALL_MANIFEST_FILES ${CMAKE_INSTALL_PREFIX}/bin/petalkin
         ${CMAKE_INSTALL_PREFIX}/share/applications/petalkin.desktop)
]])
