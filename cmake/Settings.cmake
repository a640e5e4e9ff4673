# What a publisher sets for his build, as in cmake -D TABLE_DATABASE_KEY=...; sources read it from "Settings.h".
# All keys and secrets here are made up: they open nothing but what this build has made itself.

set(TABLE_DATABASE_KEY "0xf7e9c5a3b1d8e6f4a2c0b9d7e5f3a1c8"
    CACHE STRING "Key of the game-table database, the one that it was encrypted with")
set(PATCH_CODE_KEY "q7Rv2LxT9mKe4WzB"
    CACHE STRING "Key of the patch code that the services hand out, 16 characters")
set(COUNTRY_SERVICE "http://127.0.0.1:10100/country"
    CACHE STRING "Tells the country that a request comes from, as JSON; for the builds of the stores abroad")
set(SHARED_PAGE "https://tank.example/"
    CACHE STRING "The game's page, which shared pictures lead to")
set(ATTRIBUTION_KEY "Kp8WnQ2vHs6YtD3xMf9aLc"
    CACHE STRING "Key of the publisher's account at the attribution service")
set(NOTICE_KEYS "b5d2e8f1c9a4037e6b1d5f2a 7c4e92b1a6f05d83e2b9c1f4"
    CACHE STRING "Keys of the publisher's accounts at the notification service, one for each variant of the build")
set(PUSH_KEYS "Ty4hMz8CqN1wFv6KpA2rJe Wc2kPv7XnB5tRq9LsE3mGd"
    CACHE STRING "Keys of the publisher's accounts at the push service, one for each variant of the build")
set(TRACKING_KEY "e81f6a0b93d57c24fa6e0d1b8c39a5f7"
    CACHE STRING "Key of the publisher's account at the tracking service")
set(PUSH_SECRETS "Mb5rXq2JwT8yCn4FgK6vPh Rd9sGx3VbL7nQe1HtZ5kWp"
    CACHE STRING "Secrets of the publisher's accounts at the push service, one for each variant of the build")
set(AD_UNIT "5830462718093452/6173840529"
    CACHE STRING "The rewarded video of the publisher's account at the ad service")

# The hosts that the client asks first, before any service has told it of others. A port may follow.
set(PUBLISHER_GATE "127.0.0.1:10100" CACHE STRING "Host of the publisher's gate")
set(CHINA_GATE "127.0.0.1:10100" CACHE STRING "Host of the gate for China")
set(DEVELOPMENT_GATE "127.0.0.1:10100" CACHE STRING "Host of the developers' gate")
set(DEVELOPMENT_SERVER "127.0.0.1:10100" CACHE STRING "Host of the developers' game server")

configure_file(${CMAKE_CURRENT_LIST_DIR}/Settings.h.in ${CMAKE_BINARY_DIR}/settings/Settings.h @ONLY)
target_include_directories(packages INTERFACE ${CMAKE_BINARY_DIR}/settings)
