# The writers of every file format (shared by the tests and the disc tool), the disc tool, and the disc that it makes.
add_objects(assets_debug tools/assets)
add_objects(assets_fast tools/assets)
target_link_libraries(assets_debug PUBLIC platform_debug)
target_link_libraries(assets_fast PUBLIC platform_fast)

file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/bin/disc)
add_custom_target(disc)
