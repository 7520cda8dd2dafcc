# Compiler, flags and speed of building. CHECK=ON is the build with sanitizers, on which the tests run.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}) # Programs look for the content and film.so beside themselves.
option(CHECK "Build the tests, with sanitizers, and stop at warnings" OFF)

if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE Release)
endif()
set(CMAKE_CXX_FLAGS_RELEASE "")
# -ffp-contract=off: single precision stays single precision, whatever the processor.
add_compile_options(-pthread -Wall -Wextra -Wno-missing-field-initializers -Wno-invalid-offsetof -ffp-contract=off)
if(CHECK)
    add_compile_options(-Werror -O1 -g1 -fno-omit-frame-pointer -fsanitize=address,undefined -fno-sanitize-recover=undefined)
    add_link_options(-fsanitize=address,undefined)
    string(APPEND CMAKE_EXE_LINKER_FLAGS " -no-pie") # The programs are a third smaller, and start faster.
else()
    # Hardened as distributions build: it costs no time that can be measured.
    add_compile_options(-O2 -fstack-protector-strong -D_FORTIFY_SOURCE=2)
    add_link_options(-Wl,-z,relro,-z,now)
endif()

find_program(CCACHE ccache)
if(CCACHE)
    # The precompiled header holds only system headers, so its text stands for it in the cache.
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_SLOPPINESS=pch_defines,time_macros
        CCACHE_PCH_EXTSUM=1 CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
endif()
find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()
