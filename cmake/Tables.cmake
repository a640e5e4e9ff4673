# The game tables: the encrypted database that comes with the program among the assets, and the same as the zip that a
# resource server hands out, named by its digest.

file(GLOB tableToolSources CONFIGURE_DEPENDS tools/tables/*.cpp)
list(REMOVE_ITEM tableToolSources ${CMAKE_SOURCE_DIR}/tools/tables/main.cpp)
add_library(table_tool STATIC ${tableToolSources})
target_include_directories(table_tool PUBLIC tools)
target_link_libraries(table_tool PUBLIC packages)
add_executable(make_tables tools/tables/main.cpp)
target_link_libraries(make_tables PRIVATE table_tool)

file(GLOB_RECURSE tableFiles CONFIGURE_DEPENDS tables/*.txt tables/*.sql)
set(tableDatabase ${CMAKE_SOURCE_DIR}/assets/Config/ferrow.sqlite3)
add_custom_command(
  OUTPUT ${tableDatabase}
  COMMAND ${CMAKE_COMMAND} -E env TABLE_KEY=${TABLE_DATABASE_KEY} $<TARGET_FILE:make_tables>
          ${CMAKE_SOURCE_DIR}/tables ${tableDatabase}
  DEPENDS make_tables ${tableFiles}
  COMMENT "Making the game tables"
  VERBATIM)
set(tableZip ${CMAKE_BINARY_DIR}/resources/tables.stamp)
add_custom_command(
  OUTPUT ${tableZip}
  COMMAND ${CMAKE_COMMAND} -D DATABASE=${tableDatabase} -D STAMP=${tableZip} -P ${CMAKE_SOURCE_DIR}/cmake/ZipTables.cmake
  DEPENDS ${tableDatabase} ${CMAKE_SOURCE_DIR}/cmake/ZipTables.cmake
  VERBATIM)
add_custom_target(game_tables DEPENDS ${tableDatabase} ${tableZip})
if(TARGET client_tests)
  target_link_libraries(client_tests PRIVATE table_tool)
endif()
