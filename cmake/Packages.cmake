# The libraries that the client stands on, as one target.

find_package(PkgConfig REQUIRED)
pkg_check_modules(LIBS REQUIRED IMPORTED_TARGET pangocairo cairo sdl2 sqlcipher lua5.4-c++ pugixml libcurl fmt zlib libzstd libzip
                  openssl bullet egl glesv2)
find_package(Protobuf REQUIRED)
find_package(Threads REQUIRED)
find_package(nlohmann_json REQUIRED)
find_path(RECAST_INCLUDE Recast.h PATH_SUFFIXES recastnavigation REQUIRED)
find_library(RECAST Recast REQUIRED)
find_library(DETOUR Detour REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)

add_library(packages INTERFACE)
target_link_libraries(packages INTERFACE PkgConfig::LIBS protobuf::libprotobuf Threads::Threads
                                         nlohmann_json::nlohmann_json ${RECAST} ${DETOUR})
target_include_directories(packages SYSTEM INTERFACE ${RECAST_INCLUDE})
target_compile_definitions(packages INTERFACE SQLITE_HAS_CODEC ASIO_STANDALONE ASIO_NO_DEPRECATED GLM_FORCE_LEFT_HANDED
                                              GLM_ENABLE_EXPERIMENTAL)
