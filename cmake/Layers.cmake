# layer(FOLDER [USES folders…] [LINKS targets…]): the sources of src/FOLDER as one object library. Object libraries,
# since components register themselves: an archive would drop those that only templates name.
set(LAYERS "" CACHE INTERNAL "")
set(MODULES "" CACHE INTERNAL "")

function(layer folder)
    cmake_parse_arguments(ARG "" "" "USES;LINKS" ${ARGN})
    string(REPLACE "/" "_" name ${folder})
    file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
    if(NOT sources)
        set(sources ${CMAKE_SOURCE_DIR}/cmake/Empty.cpp)
    endif()
    add_library(${name} OBJECT ${sources})
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
    target_link_libraries(${name} PUBLIC fmt::fmt ${ARG_LINKS})
    target_precompile_headers(${name} REUSE_FROM prelude)
    set(LAYERS "${LAYERS};${name}" CACHE INTERNAL "")
endfunction()

# module(FOLDER [USES folders…] LINKS targets…): the sources of src/FOLDER as a library beside the programs, which they
# open when they first need it.
function(module folder)
    cmake_parse_arguments(ARG "" "" "USES;LINKS" ${ARGN})
    get_filename_component(name ${folder} NAME)
    file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
    add_library(${name} MODULE ${sources})
    set_target_properties(${name} PROPERTIES PREFIX "" LIBRARY_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR})
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/src)
    target_compile_options(${name} PRIVATE -include ${CMAKE_SOURCE_DIR}/cmake/Prelude.h)
    target_link_libraries(${name} PRIVATE fmt::fmt ${ARG_LINKS})
    set(MODULES "${MODULES};${name}" CACHE INTERNAL "")
endfunction()

# prelude(NAME HEADER LINKS targets…): a precompiled header of system headers, shared by many. Its text stands for it in
# the compiler's cache.
function(prelude name header)
    add_library(${name} OBJECT ${CMAKE_SOURCE_DIR}/cmake/Empty.cpp)
    target_link_libraries(${name} PRIVATE ${ARGN})
    target_precompile_headers(${name} PRIVATE ${header})
    file(RELATIVE_PATH here ${CMAKE_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
    set(folder ${CMAKE_BINARY_DIR}/${here}/CMakeFiles/${name}.dir)
    file(MAKE_DIRECTORY ${folder})
    configure_file(${header} ${folder}/cmake_pch.hxx.gch.sum COPYONLY)
endfunction()
find_package(fmt REQUIRED)
prelude(prelude ${CMAKE_SOURCE_DIR}/cmake/Prelude.h fmt::fmt)

# program(NAME SOURCES… [UP_TO folder] [LINKS targets…] [PRELUDE name]): an executable of all layers, or only of those
# that CMakeLists.txt lists up to this folder.
function(program name)
    cmake_parse_arguments(ARG "" "UP_TO;PRELUDE" "LINKS" ${ARGN})
    if(NOT ARG_PRELUDE)
        set(ARG_PRELUDE prelude)
    endif()
    set(layers ${LAYERS})
    if(ARG_UP_TO)
        string(REPLACE "/" "_" last ${ARG_UP_TO})
        string(REGEX MATCH "^.*;${last}(_[^;]*)?" layers "${LAYERS}") # With the folders inside it.
    endif()
    add_executable(${name} ${ARG_UNPARSED_ARGUMENTS})
    add_dependencies(${name} ${MODULES})
    target_link_libraries(${name} PRIVATE ${layers} ${ARG_LINKS})
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR})
    target_precompile_headers(${name} REUSE_FROM ${ARG_PRELUDE})
endfunction()
