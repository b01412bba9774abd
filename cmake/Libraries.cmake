# library(FOLDER [USES ...]) makes a static library of all source files below FOLDER.
#
# A library's headers are reached through a folder of links that only later libraries get to see, so
# including a header of a later library does not compile, and calling into it does not link.
set(earlier_library "")

# Lets TARGET, and what links it, include the headers below FOLDER by their path in the tree.
function(share_headers target scope folder)
  set(headers ${CMAKE_BINARY_DIR}/include/${target})
  cmake_path(GET folder PARENT_PATH parent)
  file(MAKE_DIRECTORY ${headers}/${parent})
  file(CREATE_LINK ${CMAKE_SOURCE_DIR}/${folder} ${headers}/${folder} SYMBOLIC)
  target_include_directories(${target} ${scope} ${headers})
endfunction()

function(library folder)
  cmake_parse_arguments(ARG "" "" "USES" ${ARGN})
  string(REPLACE "/" "-" name ${folder})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")

  if(sources)
    add_library(${name} STATIC ${sources})
    set(scope PUBLIC)
    target_link_libraries(${name} PRIVATE ${ARG_USES})
    compile_quickly(${name})
  else()
    add_library(${name} INTERFACE)
    set(scope INTERFACE)
  endif()
  share_headers(${name} ${scope} ${folder})
  target_link_libraries(${name} ${scope} ${earlier_library} nlohmann_json::nlohmann_json
    tsl::ordered_map Threads::Threads)
  set(earlier_library ${name} PARENT_SCOPE)
  set_property(GLOBAL APPEND PROPERTY libraries ${folder})
endfunction()
