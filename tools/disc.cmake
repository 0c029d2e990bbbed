# The writers of every file format (shared by the tests and the disc tool), the disc tool, and the disc that it makes.
add_objects(assets_debug tools)
add_objects(assets_fast tools)
target_link_libraries(assets_debug PUBLIC platform_debug ${PUGIXML_LINK_LIBRARIES} ${RECAST})
target_link_libraries(assets_fast PUBLIC platform_fast ${PUGIXML_LINK_LIBRARIES} ${RECAST})

# Models are written with the records that effects add to them.
file(GLOB EFFECT_CLUMPS CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/libs/Quorve/Graphics/EffectClumps/*.cpp
    ${CMAKE_SOURCE_DIR}/libs/Quorve/Graphics/Particles/*.cpp)
add_executable(discgen tools/discgen/main.cpp ${EFFECT_CLUMPS} libs/Quorve/Graphics/bravelcommon.cpp)
target_link_libraries(discgen PRIVATE assets_fast platform_fast)
target_compile_definitions(discgen PRIVATE GAME_CONFIGURATION=2)  # it has nobody to report assertions to

# Making the sounds takes longer than all the rest of the disc, so it is a step by itself. Its program holds nothing but
# their own code, lest other changes set it off.
file(GLOB SOUND_CODE CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/discgen/sounds/*.cpp)
add_executable(soundgen ${SOUND_CODE} tools/assets/Bytes.cpp tools/assets/sounds/SoundWriter.cpp
    tools/discgen/source/Output.cpp tools/discgen/source/Sources.cpp tools/discgen/source/Statement.cpp
    tools/discgen/source/Words.cpp)
target_include_directories(soundgen PRIVATE ${CMAKE_SOURCE_DIR})
target_compile_options(soundgen PRIVATE -O2 -ftree-vectorize)
target_link_libraries(soundgen PRIVATE Threads::Threads ${SNDFILE_LINK_LIBRARIES})

set(SOUNDS_FOLDER ${CMAKE_BINARY_DIR}/sounds)
set(SOUNDS_MADE ${CMAKE_BINARY_DIR}/sounds.made)
file(GLOB SOUND_SOURCES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/disc/sounds/*)
add_custom_command(
    OUTPUT ${SOUNDS_MADE}
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${SOUNDS_FOLDER}
    COMMAND soundgen disc ${SOUNDS_FOLDER}
    COMMAND ${CMAKE_COMMAND} -E touch ${SOUNDS_MADE}
    DEPENDS soundgen ${SOUND_SOURCES}
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    COMMENT "Making the sounds"
    VERBATIM)

set(DISC_FOLDER ${CMAKE_BINARY_DIR}/bin/disc)
set(DISC_MADE ${CMAKE_BINARY_DIR}/disc.made)
file(GLOB_RECURSE DISC_SOURCES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/disc/*)
file(MAKE_DIRECTORY ${DISC_FOLDER})
add_custom_command(
    OUTPUT ${DISC_MADE}
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${DISC_FOLDER}
    COMMAND discgen disc ${SOUNDS_FOLDER} ${DISC_FOLDER}
    COMMAND ${CMAKE_COMMAND} -E touch ${DISC_MADE}
    DEPENDS discgen ${DISC_SOURCES} ${SOUNDS_MADE}
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    COMMENT "Making the disc"
    VERBATIM)
add_custom_target(disc DEPENDS ${DISC_MADE})
