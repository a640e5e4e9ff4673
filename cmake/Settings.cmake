# What a publisher sets for his build, as in cmake -D TABLE_DATABASE_KEY=...; sources read it from "Settings.h".

set(TABLE_DATABASE_KEY "0xf7e9c5a3b1d8e6f4a2c0b9d7e5f3a1c8"
    CACHE STRING "Key of the game-table database, the one that it was encrypted with")
set(PATCH_CODE_KEY "q7R2mX9sK4vB6tLz"
    CACHE STRING "Key of the patch code that the resource servers hand out, 16 characters")

configure_file(${CMAKE_CURRENT_LIST_DIR}/Settings.h.in ${CMAKE_BINARY_DIR}/settings/Settings.h @ONLY)
target_include_directories(packages INTERFACE ${CMAKE_BINARY_DIR}/settings)
