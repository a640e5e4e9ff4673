# Shapes, noise pictures and terrains are made when the game loads them. The build only checks that they can be made,
# with the engine's own readers.

add_executable(check_shapes tools/shapes/main.cpp
                            "$<FILTER:$<TARGET_OBJECTS:game>,INCLUDE,/src/engine/core/|${shapeReaders}>")
target_include_directories(check_shapes PRIVATE src)
target_link_libraries(check_shapes PRIVATE packages)

file(GLOB_RECURSE shapeFiles CONFIGURE_DEPENDS assets/*.shape assets/*.noise assets/*.terrain)
add_custom_command(
  OUTPUT shapes.stamp
  COMMAND check_shapes ${shapeFiles}
  COMMAND ${CMAKE_COMMAND} -E touch shapes.stamp
  DEPENDS check_shapes ${shapeFiles}
  COMMENT "Checking shapes, noise pictures and terrains"
  VERBATIM)
add_custom_target(game_shapes DEPENDS shapes.stamp)

# Not a part of the build: its pictures are committed.
add_executable(make_portraits EXCLUDE_FROM_ALL tools/portraits/main.cpp)
target_link_libraries(make_portraits PRIVATE game)
