# What stands beside the programs in the folder "resources": the font, the files that come with the game,
# and the sample content, packed as the game would download it.
set(resources ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/resources)
set(sources ${CMAKE_SOURCE_DIR}/content)

find_file(GAME_FONT ipaexg.ttf REQUIRED PATHS ${CMAKE_SYSTEM_PREFIX_PATH}
  PATH_SUFFIXES share/fonts/opentype/ipaexfont-gothic)
find_path(GAME_FACES Mplus2-Medium.otf REQUIRED PATHS ${CMAKE_SYSTEM_PREFIX_PATH}
  PATH_SUFFIXES share/fonts/opentype/mplus)
file(COPY ${GAME_FONT} ${GAME_FACES}/Mplus2-Medium.otf ${GAME_FACES}/Mplus2-ExtraBold.otf
  DESTINATION ${resources}/fonts)

# What editors leave beside a file that is open or was changed; some of it cannot even be read.
set(of_editors "/([.#][^/]*|[^/]*~)$")

# The rules of the game server keep their folder.
file(GLOB_RECURSE files CONFIGURE_DEPENDS ${sources}/resources/* ${sources}/server/*)
list(FILTER files EXCLUDE REGEX ${of_editors})
foreach(file ${files})
  cmake_path(RELATIVE_PATH file BASE_DIRECTORY ${sources} OUTPUT_VARIABLE name)
  string(REGEX REPLACE "^resources/" "" name ${name})
  add_custom_command(OUTPUT ${resources}/${name} DEPENDS ${file}
    COMMAND ${CMAKE_COMMAND} -E copy ${file} ${resources}/${name} VERBATIM)
  list(APPEND copies ${resources}/${name})
endforeach()

# The last two are only looked at: what tables name may stand there.
file(GLOB_RECURSE files CONFIGURE_DEPENDS ${sources}/tables/* ${sources}/maps/* ${sources}/chips/*
  ${sources}/scripts/* ${sources}/bundles/* ${sources}/files/* ${sources}/server/*.txt ${sources}/resources/*.layout)
list(FILTER files EXCLUDE REGEX ${of_editors})
# Changes with the names: a file that is gone, or that came with an old date, is news as well.
set(names ${CMAKE_BINARY_DIR}/content-names.txt)
file(GENERATE OUTPUT ${names} CONTENT "${files}")
add_custom_command(OUTPUT ${resources}/store/index DEPENDS pack ${names} ${files}
  COMMAND pack ${sources} ${resources}/store
  COMMAND ${CMAKE_COMMAND} -E touch ${resources}/store/index VERBATIM)

add_custom_target(resources DEPENDS ${copies})
add_custom_target(content ALL DEPENDS ${resources}/store/index)
add_dependencies(content resources)
