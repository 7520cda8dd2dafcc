# cmake --install build --prefix FOLDER: the program and its library in lib, all else in share, a link and a menu entry.
set(home lib/petalkin)
set(CMAKE_INSTALL_BINDIR bin CACHE STRING "Where the link lies: distributions may have a folder for games")
install(TARGETS petalkin ${MODULES} RUNTIME DESTINATION ${home} LIBRARY DESTINATION ${home})
install(DIRECTORY ${CMAKE_SOURCE_DIR}/build/content DESTINATION share/petalkin
        PATTERN made.txt EXCLUDE # It tells the build what is new.
        PATTERN PopupCheat.* EXCLUDE) # Only developers' builds have it.
install(FILES ${CMAKE_SOURCE_DIR}/build/content/icon.png RENAME petalkin.png
        DESTINATION share/icons/hicolor/256x256/apps)
install(FILES ${CMAKE_CURRENT_LIST_DIR}/install/petalkin.6 DESTINATION share/man/man6)

# Pictures in software centres are loaded from the game's own page, which is its owner's to choose.
set(HOMEPAGE https://petalkin.example CACHE STRING "The address below which docs/ of this project can be read")
configure_file(${CMAKE_CURRENT_LIST_DIR}/install/petalkin.metainfo.xml petalkin.metainfo.xml @ONLY)
install(FILES ${CMAKE_BINARY_DIR}/petalkin.metainfo.xml DESTINATION share/metainfo)

# The entry names the whole way: FOLDER/bin may be none that the desktop searches.
install(CODE "set(sources [[${CMAKE_CURRENT_LIST_DIR}/install]])\nset(home ${home})\nset(bin ${CMAKE_INSTALL_BINDIR})")
install(CODE [[
    set(root $ENV{DESTDIR}${CMAKE_INSTALL_PREFIX})
    file(MAKE_DIRECTORY ${root}/${bin} ${root}/share/applications)
    file(CREATE_LINK ../${home}/petalkin ${root}/${bin}/petalkin SYMBOLIC)
    configure_file(${sources}/petalkin.desktop ${root}/share/applications/petalkin.desktop @ONLY)
    file(READ ${root}/share/petalkin/content/credits.txt credits)
    configure_file(${sources}/copyright ${root}/share/doc/petalkin/copyright @ONLY)
    # CMake lists only what it installs by itself, and by this list the game is removed.
    foreach(file ${bin}/petalkin share/applications/petalkin.desktop share/doc/petalkin/copyright)
        list(APPEND CMAKE_INSTALL_MANIFEST_FILES ${CMAKE_INSTALL_PREFIX}/${file})
    endforeach()
]])
