# The writers of every file format (shared by the tests and the disc tool), the disc tool, and the disc that it makes.
add_objects(assets_debug tools)
add_objects(assets_fast tools)
target_link_libraries(assets_debug PUBLIC platform_debug ${PUGIXML_LINK_LIBRARIES} ${RECAST})
target_link_libraries(assets_fast PUBLIC platform_fast ${PUGIXML_LINK_LIBRARIES} ${RECAST})
read_headers_once(assets_debug LIKE platform_debug)
read_headers_once(assets_fast LIKE platform_fast)

# Models are written with the records that effects add to them.
file(GLOB EFFECT_CLUMPS CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/libs/Quorve/Graphics/EffectClumps/*.cpp
    ${CMAKE_SOURCE_DIR}/libs/Quorve/Graphics/Particles/*.cpp)
add_executable(discgen tools/discgen/main.cpp ${EFFECT_CLUMPS} libs/Quorve/Graphics/bravelcommon.cpp)
target_link_libraries(discgen PRIVATE assets_fast platform_fast)
target_compile_definitions(discgen PRIVATE GAME_CONFIGURATION=2)  # it has nobody to report assertions to
read_headers_once(discgen LIKE platform_fast)

# Sounds and films each take longer to make than all the rest of the disc, so they are steps by themselves. Their
# programs hold nothing but their own code, lest other changes set them off.
file(GLOB BAND_CODE CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/discgen/sounds/*.cpp)
list(FILTER BAND_CODE EXCLUDE REGEX "/(main|SoundLibrary)\\.cpp$")
add_library(band OBJECT ${BAND_CODE} tools/assets/Bytes.cpp tools/discgen/source/Output.cpp
    tools/discgen/source/Sources.cpp tools/discgen/source/Statement.cpp tools/discgen/source/Words.cpp)
target_include_directories(band PUBLIC ${CMAKE_SOURCE_DIR})
target_compile_options(band PUBLIC -O2 -ftree-vectorize)
target_link_libraries(band PUBLIC Threads::Threads)

add_executable(soundgen tools/discgen/sounds/main.cpp tools/discgen/sounds/SoundLibrary.cpp
    tools/assets/sounds/SoundWriter.cpp)
target_link_libraries(soundgen PRIVATE band ${SNDFILE_LINK_LIBRARIES})

file(GLOB FILM_CODE CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/discgen/films/*.cpp)
add_executable(filmgen ${FILM_CODE} tools/assets/pictures/FilmWriter.cpp tools/discgen/paint/Canvas.cpp
    tools/discgen/paint/Letters.cpp tools/discgen/paint/Painter.cpp tools/discgen/shapes/Surface.cpp
    tools/discgen/source/Palette.cpp tools/discgen/source/Sum.cpp tools/discgen/source/Template.cpp
    tools/discgen/source/Wide.cpp)
target_link_libraries(filmgen PRIVATE band PkgConfig::JPEG)

# The program fills the folder NAME of the build from these sources of the disc; NAME.made says when.
function(add_disc_step name program)
    list(TRANSFORM ARGN PREPEND ${CMAKE_SOURCE_DIR}/disc/)
    file(GLOB sources CONFIGURE_DEPENDS ${ARGN})
    set(folder ${CMAKE_BINARY_DIR}/${name})
    add_custom_command(
        OUTPUT ${folder}.made
        COMMAND ${CMAKE_COMMAND} -E rm -rf ${folder}
        COMMAND ${program} disc ${folder}
        COMMAND ${CMAKE_COMMAND} -E touch ${folder}.made
        DEPENDS ${program} ${sources}
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
        COMMENT "Making the ${name}"
        VERBATIM)
endfunction()
add_disc_step(sounds soundgen sounds/*)
add_disc_step(films filmgen films/* sounds/band.sound palette.txt fonts/*.glyphs)
set(SOUNDS_FOLDER ${CMAKE_BINARY_DIR}/sounds)
set(FILMS_FOLDER ${CMAKE_BINARY_DIR}/films)

set(DISC_FOLDER ${CMAKE_BINARY_DIR}/bin/disc)
set(DISC_MADE ${CMAKE_BINARY_DIR}/disc.made)
file(GLOB_RECURSE DISC_SOURCES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/disc/*)
file(MAKE_DIRECTORY ${DISC_FOLDER})
add_custom_command(
    OUTPUT ${DISC_MADE}
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${DISC_FOLDER}
    COMMAND discgen disc ${SOUNDS_FOLDER} ${DISC_FOLDER}
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${FILMS_FOLDER} ${DISC_FOLDER}/FMV
    COMMAND ${CMAKE_COMMAND} -E touch ${DISC_MADE}
    DEPENDS discgen ${DISC_SOURCES} ${SOUNDS_FOLDER}.made ${FILMS_FOLDER}.made
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    COMMENT "Making the disc"
    VERBATIM)
add_custom_target(disc DEPENDS ${DISC_MADE})
