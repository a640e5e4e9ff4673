# The sounds of the banks, made among the assets, and the library that plays them.

pkg_check_modules(OPENAL REQUIRED openal)
target_link_libraries(game PUBLIC ${OPENAL_LINK_LIBRARIES})

# make_sounds is optimised and without sanitizers in every build, since everybody waits for it.
pkg_check_modules(ESPEAK REQUIRED IMPORTED_TARGET espeak-ng)
file(GLOB soundToolSources CONFIGURE_DEPENDS tools/sounds/*.cpp)
add_executable(make_sounds ${soundToolSources})
use_engine(make_sounds core/WordLine.cpp sound/Wave.cpp)
target_link_libraries(make_sounds PRIVATE PkgConfig::ESPEAK)
set_target_properties(make_sounds PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE 0)
target_compile_options(make_sounds PRIVATE -O2 -g0 -fno-sanitize=all)
target_link_options(make_sounds PRIVATE -fno-sanitize=all)

file(GLOB soundBanks CONFIGURE_DEPENDS assets/Sounds/*.bank)
set(madeSounds ${CMAKE_SOURCE_DIR}/assets/Made/Sounds)
add_custom_command(
  OUTPUT ${madeSounds}/list.txt
  COMMAND make_sounds ${madeSounds} ${soundBanks}
  DEPENDS make_sounds ${soundBanks}
  COMMENT "Making the sounds"
  VERBATIM)
add_custom_target(game_sounds DEPENDS ${madeSounds}/list.txt)
