# Compiler cache, linker, warnings and sanitizers.

if(NOT LINT)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/tools/compile)
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

# Failing tests name their files relative to the checkout, since the compiler cache may have them from another one.
add_compile_options(-fmacro-prefix-map=${CMAKE_SOURCE_DIR}/=)

# Private fields that seem unused are reached by name. The standard library's stable sort calls functions that the
# library itself has deprecated.
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -Wno-unused-private-field -Wno-deprecated-declarations)

if(SANITIZE STREQUAL "thread")
  add_compile_options(-O1 -g1 -fsanitize=thread -fno-omit-frame-pointer)
  add_link_options(-fsanitize=thread)
elseif(SANITIZE)
  # vptr checks would need type information of libraries that are built without it. The other checks left out take long
  # to compile, and the address sanitizer or the processor find the same faults.
  add_compile_options(-O1 -g1 -fsanitize=address,undefined -fno-omit-frame-pointer -fno-sanitize-recover=undefined
                      -fno-sanitize=vptr,null,alignment,object-size,pointer-overflow)
  add_link_options(-fsanitize=address,undefined)
else()
  if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE RelWithDebInfo CACHE STRING "" FORCE)
  endif()
  set(CMAKE_CXX_FLAGS_RELWITHDEBINFO "-O2 -g1")
  # Debuggers look for the sources here, not in the checkout that the compiler cache has an object from.
  set(CMAKE_CXX_FLAGS_DEBUG "-g -fdebug-compilation-dir=${CMAKE_BINARY_DIR}")
endif()

# Clang refuses a precompiled header once a system header has changed. The times of system headers don't tell, since
# packages keep old ones. So this file lists the packages' versions, and when it changes, all is precompiled anew.
set(packageVersions ${CMAKE_BINARY_DIR}/packages.versions)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS /var/lib/dpkg/status)
file(STRINGS tools/packages.txt ourPackages REGEX "^(clang-19|.*-dev)$")
execute_process(COMMAND dpkg-query -W ${ourPackages} libc6-dev libstdc++*-dev linux-libc-dev OUTPUT_VARIABLE versions)
file(CONFIGURE OUTPUT ${packageVersions} CONTENT "${versions}")

# Precompiles the libraries and the further headers that follow, with "options". All are named as an include names them,
# and sources get the result by use_precompiled: CMake's own way writes paths of this checkout into their commands, which
# keeps them out of the shared cache.
function(precompile name options)
  file(CONFIGURE OUTPUT precompiled/${name}.cpp CONTENT "")
  add_library(${name} OBJECT EXCLUDE_FROM_ALL ${CMAKE_BINARY_DIR}/precompiled/${name}.cpp)
  target_include_directories(${name} PRIVATE ${CMAKE_BINARY_DIR}/refl/src src)
  target_link_libraries(${name} PRIVATE messages packages)
  target_compile_options(${name} PRIVATE ${options})
  target_precompile_headers(${name} PRIVATE <precompiled.h> <libraries.h> <proto/all.h> ${ARGN})
  set_source_files_properties(${CMAKE_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx.cxx
                              PROPERTIES OBJECT_DEPENDS ${packageVersions})
endfunction()

# Gives the precompiled header "name" to the target's sources whose paths match, unless they have one already or are to
# have none.
function(use_precompiled name target pattern)
  if(CMAKE_DISABLE_PRECOMPILE_HEADERS)
    return()
  endif()
  set(header ${CMAKE_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx.pch)
  get_target_property(sources ${target} SOURCES)
  list(FILTER sources INCLUDE REGEX "${pattern}")
  foreach(source IN LISTS sources)
    get_source_file_property(isSettled ${source} SKIP_PRECOMPILE_HEADERS)
    if(NOT isSettled)
      set_source_files_properties(${source} PROPERTIES SKIP_PRECOMPILE_HEADERS ON OBJECT_DEPENDS ${header})
      set_property(SOURCE ${source} APPEND PROPERTY COMPILE_OPTIONS -include-pch ${header})
    endif()
  endforeach()
endfunction()

# Compiles sources of the engine for a tool, under other names: under their own they have the game's options.
function(use_engine tool)
  foreach(source IN LISTS ARGN)
    file(CONFIGURE OUTPUT tools/${tool}/${source} CONTENT "#include \"engine/${source}\"\n")
    target_sources(${tool} PRIVATE ${CMAKE_BINARY_DIR}/tools/${tool}/${source})
  endforeach()
  target_include_directories(${tool} PRIVATE src)
endfunction()
