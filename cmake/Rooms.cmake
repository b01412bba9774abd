# room(FOLDER [LIBRARIES ...]) makes a static library of all source files below FOLDER.
#
# A room's headers are reached through a folder of links that only the rooms below it get to see, so
# including a header of a room further down does not compile, and calling into it does not link.
set(room_above "")

function(room folder)
  cmake_parse_arguments(ARG "" "" "LIBRARIES" ${ARGN})
  string(REPLACE "/" "-" name ${folder})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)

  set(headers ${CMAKE_BINARY_DIR}/include/${name})
  cmake_path(GET folder PARENT_PATH parent)
  file(MAKE_DIRECTORY ${headers}/${parent})
  file(CREATE_LINK ${CMAKE_SOURCE_DIR}/${folder} ${headers}/${folder} SYMBOLIC)

  if(sources)
    add_library(${name} STATIC ${sources})
    set(scope PUBLIC)
    target_link_libraries(${name} PRIVATE ${ARG_LIBRARIES})
    precompile(${name})
  else()
    add_library(${name} INTERFACE)
    set(scope INTERFACE)
  endif()
  target_include_directories(${name} ${scope} ${headers})
  target_link_libraries(${name} ${scope} ${room_above} nlohmann_json::nlohmann_json
    tsl::ordered_map Threads::Threads)
  set(room_above ${name} PARENT_SCOPE)
  set_property(GLOBAL APPEND PROPERTY rooms ${folder})
endfunction()
