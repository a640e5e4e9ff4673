# What a publisher sets for his build, as in cmake -D TABLE_DATABASE_KEY=...; sources read it from "Settings.h".

set(TABLE_DATABASE_KEY "0xf7e9c5a3b1d8e6f4a2c0b9d7e5f3a1c8"
    CACHE STRING "Key of the game-table database, the one that it was encrypted with")

# Whom the client asks before anybody has told it where to go. A port may follow.
set(PUBLISHER_GATE "127.0.0.1:10100" CACHE STRING "Host of the publisher's gate")
set(CHINA_GATE "127.0.0.1:10100" CACHE STRING "Host of the gate for China")
set(DEVELOPMENT_GATE "127.0.0.1:10100" CACHE STRING "Host of the developers' gate")
set(DEVELOPMENT_SERVER "127.0.0.1:10100" CACHE STRING "Host of the developers' game server")

configure_file(${CMAKE_CURRENT_LIST_DIR}/Settings.h.in ${CMAKE_BINARY_DIR}/settings/Settings.h @ONLY)
target_include_directories(packages INTERFACE ${CMAKE_BINARY_DIR}/settings)
