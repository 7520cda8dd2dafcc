# layer(FOLDER [USES folders…] [LINKS targets…]): the sources of src/FOLDER as one object library. Object libraries,
# since components register themselves: an archive would drop those that only templates name.
set(LAYERS "" CACHE INTERNAL "")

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
    set_property(TARGET ${name} PROPERTY USES "${ARG_USES}")
    set(LAYERS "${LAYERS};${name}" CACHE INTERNAL "")
endfunction()

# One precompiled header of system headers, shared by all.
add_library(prelude OBJECT ${CMAKE_SOURCE_DIR}/cmake/Empty.cpp)
find_package(fmt REQUIRED)
target_link_libraries(prelude PRIVATE fmt::fmt)
target_precompile_headers(prelude PRIVATE ${CMAKE_SOURCE_DIR}/cmake/Prelude.h)
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/CMakeFiles/prelude.dir)
configure_file(${CMAKE_SOURCE_DIR}/cmake/Prelude.h ${CMAKE_BINARY_DIR}/CMakeFiles/prelude.dir/cmake_pch.hxx.gch.sum COPYONLY)

# program(NAME SOURCES… [LAYERS names…]): an executable of these layers, or of all.
function(program name)
    cmake_parse_arguments(ARG "" "" "LAYERS;LINKS" ${ARGN})
    if(NOT ARG_LAYERS)
        set(ARG_LAYERS ${LAYERS})
    endif()
    add_executable(${name} ${ARG_UNPARSED_ARGUMENTS})
    target_link_libraries(${name} PRIVATE ${ARG_LAYERS} ${ARG_LINKS})
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR})
    target_precompile_headers(${name} REUSE_FROM prelude)
endfunction()
