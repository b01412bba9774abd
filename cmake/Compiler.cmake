# What every file of the game is compiled with.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
option(BUILD_TESTING "Build the tests" ON)
option(BENCHMARKS "Build the benchmarks" OFF)
set(SANITIZE "" CACHE STRING "Sanitizers to build with, such as address,undefined or thread")

# A list with names may leave members to their defaults.
add_compile_options(-Wall -Wextra -Wpedantic -Werror -Wno-missing-field-initializers)
# g++ takes a source file that is compiled together with its folder for a header, and warns of its
# local types.
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
  add_compile_options(-Wno-subobject-linkage)
endif()
# Some libraries ask for it, and what is compiled with a precompiled header must agree with that.
add_compile_options(-pthread)

# Floors, saves and battles are rebuilt from seeds on other machines: integers wrap, and no
# multiplication is fused with an addition.
add_compile_options(-fwrapv -ffp-contract=off)

if(SANITIZE)
  add_compile_options(-fsanitize=${SANITIZE} -fno-sanitize-recover=all -fno-omit-frame-pointer)
  add_link_options(-fsanitize=${SANITIZE})
endif()
if(SANITIZE MATCHES address)
  add_link_options(-no-pie)  # else every test spends half a second on finding its addresses
endif()
if(SANITIZE MATCHES undefined)
  # By a relative path, so that ccache can share between trees.
  file(RELATIVE_PATH unchecked ${CMAKE_BINARY_DIR} ${CMAKE_CURRENT_LIST_DIR}/unchecked-pointers.txt)
  add_compile_options(-fsanitize-ignorelist=${unchecked})
endif()
add_link_options(-fuse-ld=lld -Wl,--as-needed)

# Ninja cannot read such a sign in the list of an object's headers, and would compile all anew each time:
# there, headers are told from the build folder, so that the name of ours does not occur.
if(CMAKE_SOURCE_DIR MATCHES "['&*?`^]")
  file(RELATIVE_PATH top ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR})
  string(REPLACE " " ".." folder "${CMAKE_SOURCE_DIR}")  # a blank has a backslash there
  string(REGEX REPLACE "[^A-Za-z0-9/]" "." folder "${folder}")  # a dot for each byte
  string(APPEND CMAKE_CXX_COMPILE_OBJECT " && LC_ALL=C sed -i s,${folder}/,${top},g <DEP_FILE>")
endif()

# Compiles again only what this machine has not compiled before, in any build folder. A help, not a need.
find_program(CCACHE ccache)
if(CCACHE)
  # It misreads lists of headers whose names have blanks, so folders with such names share nothing.
  string(REGEX REPLACE ".* .*" "" base "${CMAKE_SOURCE_DIR}")
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${base} CCACHE_NOHASHDIR=1
    CCACHE_PCH_EXTSUM=1 CCACHE_DEPEND=1
    CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
endif()
