# Compiler cache, linker, warnings and sanitizers.

if(NOT LINT)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/tools/compile)
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

# Private fields are also reached by name. The standard library's stable sort calls what it has deprecated itself.
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -Wno-unused-private-field -Wno-deprecated-declarations)

if(SANITIZE)
  # vptr checks would need type information of libraries that are built without it.
  add_compile_options(-O1 -g1 -fsanitize=address,undefined -fno-sanitize=vptr -fno-omit-frame-pointer
                      -fno-sanitize-recover=undefined)
  add_link_options(-fsanitize=address,undefined)
else()
  if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE RelWithDebInfo CACHE STRING "" FORCE)
  endif()
  set(CMAKE_CXX_FLAGS_RELWITHDEBINFO "-O2 -g1")
endif()

# Clang refuses a precompiled header once a system header has changed. Packages keep their files' old times, so their
# versions tell: the file changes with ours and with those of the standard libraries.
set(packageVersions ${CMAKE_BINARY_DIR}/packages.versions)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS /var/lib/dpkg/status)
file(STRINGS tools/packages.txt ourPackages REGEX "^(clang-19|.*-dev)$")
execute_process(COMMAND dpkg-query -W ${ourPackages} libc6-dev libstdc++*-dev linux-libc-dev OUTPUT_VARIABLE versions)
file(CONFIGURE OUTPUT ${packageVersions} CONTENT "${versions}")

# Precompiles what every source of the target may use, and the further headers that follow. All are named as an include
# names them: a path of this checkout would keep its sources out of the shared cache.
function(precompile target)
  target_precompile_headers(${target} PRIVATE <precompiled.h> <libraries.h> <proto/all.h> ${ARGN})
  set_source_files_properties(${CMAKE_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.cxx
                              PROPERTIES OBJECT_DEPENDS ${packageVersions})
endfunction()

# A precompiled header apart from any target's, made with "options". Sources use it by use_precompiled.
function(precompile_apart name options)
  file(CONFIGURE OUTPUT precompiled/${name}.cpp CONTENT "")
  add_library(${name} OBJECT ${CMAKE_BINARY_DIR}/precompiled/${name}.cpp)
  target_include_directories(${name} PRIVATE ${CMAKE_BINARY_DIR}/refl/src src)
  target_link_libraries(${name} PRIVATE messages packages)
  target_compile_options(${name} PRIVATE ${options})
  precompile(${name} ${ARGN})
endfunction()

function(use_precompiled name)
  set(header ${CMAKE_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx.pch)
  set_source_files_properties(${ARGN} PROPERTIES SKIP_PRECOMPILE_HEADERS ON OBJECT_DEPENDS ${header})
  set_property(SOURCE ${ARGN} APPEND PROPERTY COMPILE_OPTIONS -include-pch ${header})
endfunction()
