# The sprites of the interface, painted from assets/AtlasPrefab and assets/Drawings into assets/Made/Sprites.

pkg_check_modules(SPRITE_LIBS REQUIRED IMPORTED_TARGET librsvg-2.0 cairo freetype2 pugixml fmt libzstd)
set(iconPackage material-design-icons-iconfont)
find_file(ICON_FONT MaterialIcons-Regular.ttf PATHS /usr/share/fonts/truetype/${iconPackage} REQUIRED)
find_file(ICON_NAMES material-design-icons.css PATHS /usr/share/fonts-${iconPackage}/css REQUIRED)

file(GLOB spriteToolSources CONFIGURE_DEPENDS tools/sprites/*.cpp)
add_executable(make_sprites ${spriteToolSources})
use_engine(make_sprites core/WordLine.cpp draw/PackedPixels.cpp)
target_link_libraries(make_sprites PRIVATE PkgConfig::SPRITE_LIBS)
# make_sprites has no sanitizers: it spends its time in libraries, which their allocator would slow down several times.
target_compile_options(make_sprites PRIVATE -fno-sanitize=all)
target_link_options(make_sprites PRIVATE -fno-sanitize=all)
set_source_files_properties(tools/sprites/main.cpp PROPERTIES COMPILE_DEFINITIONS
                                                              "ICON_FONT=\"${ICON_FONT}\";ICON_NAMES=\"${ICON_NAMES}\"")

# The two folders are among the inputs because their times change when a file is removed.
set(assets ${CMAKE_SOURCE_DIR}/assets)
file(GLOB_RECURSE spriteFiles CONFIGURE_DEPENDS assets/AtlasPrefab/* assets/Drawings/*)
set(spriteStamp ${assets}/Made/Sprites/stamp)
add_custom_command(
  OUTPUT ${spriteStamp}
  COMMAND make_sprites ${assets}
  COMMAND ${CMAKE_COMMAND} -E touch ${spriteStamp}
  DEPENDS make_sprites ${spriteFiles} ${assets}/AtlasPrefab ${assets}/Drawings ${assets}/Styles/Colours.xml
          ${assets}/Styles/Paints.xml
  COMMENT "Making the sprites"
  VERBATIM)
add_custom_target(game_sprites DEPENDS ${spriteStamp})
