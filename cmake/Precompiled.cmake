# precompile(TARGET [HEADER ...]) spares the files of a target the reading of the standard library, of
# JSON and of the given headers. Targets with the same headers share what the first one compiled.
#
# It saves time and nothing else: every file includes what it uses. Clang builds in two thirds of the
# time, g++ not a second faster, so only the presets of clang switch it on.
option(PRECOMPILE "Precompile the headers of the heavy libraries" OFF)
set(precompiled
  <algorithm> <array> <cmath> <cstdint> <filesystem> <functional> <memory> <optional> <span> <string>
  <string_view> <unordered_map> <utility> <variant> <vector> <nlohmann/json.hpp> <tsl/ordered_map.h>)

function(precompile target)
  if(NOT PRECOMPILE)
    return()
  endif()
  string(MAKE_C_IDENTIFIER "precompiled ${ARGN}" key)
  get_property(first GLOBAL PROPERTY ${key})
  if(first)
    target_precompile_headers(${target} REUSE_FROM ${first})
  else()
    target_precompile_headers(${target} PRIVATE ${precompiled} ${ARGN})
    # What is compiled again from the same headers is the same: ccache goes by that.
    target_compile_options(${target} PRIVATE "SHELL:-Xclang -fno-pch-timestamp")
    set_property(GLOBAL PROPERTY ${key} ${target})
  endif()
endfunction()
