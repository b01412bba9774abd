# compile_quickly(TARGET [HEADER ...]) keeps the compiler from doing the same work for every file of a
# target. It saves time and nothing else: every file includes what it uses, as the target "alone" shows.
#
# GROUP makes one translation unit of each folder, which halves the time; names that are local to a
# file must therefore differ within its folder. PRECOMPILE reads the standard library, JSON and the
# given headers once for all targets; only clang gains by that.
option(GROUP "Compile the files of a folder together" ON)
option(PRECOMPILE "Precompile the headers of the heavy libraries" OFF)
set(precompiled
  <algorithm> <array> <chrono> <cmath> <coroutine> <cstdint> <deque> <filesystem> <functional> <map>
  <memory> <mutex> <optional> <set> <span> <string> <string_view> <unordered_map> <utility> <variant>
  <vector> <nlohmann/json.hpp> <tsl/ordered_map.h>)
if(PRECOMPILE)
  # CMake would also name the header's source by its absolute path, which ccache cannot share.
  set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -Xclang -include-pch -Xclang <PCH_FILE>)
endif()

function(compile_quickly target)
  if(GROUP)
    group_by_folder(${target})
  endif()
  if(PRECOMPILE)
    precompile(${target} ${ARGN})
  endif()
endfunction()

# Not CMake's own UNITY_BUILD: its files name absolute paths, which ccache cannot share between trees.
function(group_by_folder target)
  get_target_property(sources ${target} SOURCES)
  set(units ${CMAKE_BINARY_DIR}/folders)
  set(names "")
  foreach(source ${sources})
    cmake_path(ABSOLUTE_PATH source)
    cmake_path(GET source PARENT_PATH folder)
    cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
    cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${units})
    string(MAKE_C_IDENTIFIER ${folder} unit)
    string(APPEND includes_of_${unit} "#include \"${source}\"\n")
    list(APPEND names ${unit})
  endforeach()

  list(REMOVE_DUPLICATES names)
  set_property(TARGET ${target} PROPERTY SOURCES "")
  foreach(unit ${names})
    file(CONFIGURE OUTPUT ${units}/${unit}.cpp CONTENT "${includes_of_${unit}}")
    target_sources(${target} PRIVATE ${units}/${unit}.cpp)
  endforeach()
endfunction()

# Targets with the same headers share one small target that compiles them, so none waits for another.
function(precompile target)
  string(MAKE_C_IDENTIFIER "precompiled${ARGN}" headers)
  if(NOT TARGET ${headers})
    file(GENERATE OUTPUT ${CMAKE_BINARY_DIR}/${headers}.cpp CONTENT "")
    add_library(${headers} OBJECT ${CMAKE_BINARY_DIR}/${headers}.cpp)
    # Not by its absolute path, which would stand in a file that ccache compares between trees.
    target_precompile_headers(${headers} PRIVATE ${precompiled} ${ARGN} <Precompiled.h>)
    target_include_directories(${headers} PRIVATE ${CMAKE_SOURCE_DIR}/cmake)
    target_compile_options(${headers} PRIVATE "SHELL:-Xclang -fno-pch-timestamp")
    # A precompiled header names its own build folder, so it must not come from the cache. What is
    # compiled with it may: ccache takes this file for the header's content.
    set_target_properties(${headers} PROPERTIES CXX_COMPILER_LAUNCHER "")
    set_property(GLOBAL APPEND PROPERTY precompiled_targets ${headers})
    file(GENERATE OUTPUT ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${headers}.dir/cmake_pch.hxx.pch.sum
      CONTENT "${precompiled} ${ARGN} ${library_versions}")
  endif()
  target_precompile_headers(${target} REUSE_FROM ${headers})
endfunction()

# Optimises the files of one FOLDER also in the builds that are not optimised.
function(optimise_always folder)
  if(NOT CMAKE_CXX_FLAGS MATCHES "-O0")
    return()
  endif()
  file(GLOB sources ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
  string(MAKE_C_IDENTIFIER ${folder} unit)
  set_source_files_properties(${sources} ${CMAKE_BINARY_DIR}/folders/${unit}.cpp
    PROPERTIES COMPILE_OPTIONS -O1 SKIP_PRECOMPILE_HEADERS ON)
endfunction()
