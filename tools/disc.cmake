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

set(DISC_FOLDER ${CMAKE_BINARY_DIR}/bin/disc)
set(DISC_MADE ${CMAKE_BINARY_DIR}/disc.made)
file(GLOB_RECURSE DISC_SOURCES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/disc/*)
file(MAKE_DIRECTORY ${DISC_FOLDER})
add_custom_command(
    OUTPUT ${DISC_MADE}
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${DISC_FOLDER}
    COMMAND discgen disc ${DISC_FOLDER}
    COMMAND ${CMAKE_COMMAND} -E touch ${DISC_MADE}
    DEPENDS discgen ${DISC_SOURCES}
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    COMMENT "Making the disc"
    VERBATIM)
add_custom_target(disc DEPENDS ${DISC_MADE})
