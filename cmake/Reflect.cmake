# The class registry and the patch slots, see src/engine/reflect/README.md.

option(PATCH_SLOTS "Give methods their patch slots. Off for a compile database that names the sources themselves" ON)
option(CLASS_REGISTRY "Make the class registry. Off only to see what it costs: nothing is found by name then" ON)

file(GLOB reflectSources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/reflect/*.cpp)
add_executable(refgen ${reflectSources})
target_include_directories(refgen PRIVATE /usr/lib/llvm-19/include)
target_link_libraries(refgen PRIVATE /usr/lib/llvm-19/lib/libclang-19.so)
set_target_properties(refgen PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE 0) # half the time
target_compile_options(refgen PRIVATE -O1 -g0 -fno-sanitize=all)
target_link_options(refgen PRIVATE -fno-sanitize=all)

# Headers that are precompiled for refgen's clang: those of the libraries and of the messages.
set(libraryHeaders ${CMAKE_SOURCE_DIR}/src/precompiled.h ${CMAKE_SOURCE_DIR}/src/libraries.h
                   ${CMAKE_SOURCE_DIR}/tools/reflect/libraries.h ${messageHeaders})

# Makes refl/NAME.pch of the libraries' headers and the further ones that follow.
function(reflect_precompile name flags)
  set(headers ${libraryHeaders} ${ARGN})
  list(JOIN headers "\"\n#include \"" includes)
  file(CONFIGURE OUTPUT refl/${name}.h CONTENT "#include \"${includes}\"\n")
  add_custom_command(
    OUTPUT refl/${name}.pch
    COMMAND refgen pch --root ${CMAKE_SOURCE_DIR}/src --out refl/${name}.pch refl/${name}.h -- ${flags}
    DEPENDS refgen refl/${name}.h ${headers} ${packageVersions}
    DEPFILE refl/${name}.pch.d
    COMMENT "Precompiling ${name}.h for the registry"
    COMMAND_EXPAND_LISTS VERBATIM)
endfunction()

# The header that all registrations include, precompiled with the same options as they are compiled with.
set(registrationOptions -w -O1 -g0 -fno-access-control)
if(SANITIZE OR CMAKE_BUILD_TYPE STREQUAL "Debug")
  list(APPEND registrationOptions -O0) # compiles a third faster; players' menus would open a third slower
endif()
if(NOT SANITIZE STREQUAL "thread") # it has to see all locks and counters, or it raises false alarms
  list(APPEND registrationOptions -fno-sanitize=all)
endif()
precompile(registration "${registrationOptions}" <engine/reflect/Registration.h>)

# Neighbours include much the same, so their registrations are compiled as one source: that takes a third less time.
# Larger bundles would save more, and make whoever changes a header wait longer. Reads the caller's headers_<folder>.
function(reflect_bundle result copies folders)
  set(mostHeaders 40)
  set(bundles)
  set(lastRoom)
  foreach(folder IN LISTS folders)
    string(MAKE_C_IDENTIFIER ${folder} id)
    string(REGEX REPLACE "/.*" "" room ${folder})
    list(APPEND bundled ${headers_${id}})
    list(LENGTH bundled count)
    if(NOT room STREQUAL "${lastRoom}" OR count GREATER mostHeaders)
      set(bundle ${copies}/${folder}.bundle.cpp)
      list(APPEND bundles ${bundle})
      set(bundled ${headers_${id}})
      set(lastRoom ${room})
    endif()
    string(APPEND text_${bundle} "#include \"${folder}.reg.cpp\"\n")
  endforeach()
  foreach(bundle IN LISTS bundles)
    file(CONFIGURE OUTPUT ${bundle} CONTENT "${text_${bundle}}")
  endforeach()
  set(${result} ${bundles} PARENT_SCOPE)
endfunction()

# Sets "isRead" if the caller's arguments include the file's folder, and "hasSlots" if its methods get slots.
macro(reflect_classify file)
  cmake_path(GET ${file} PARENT_PATH folder)
  string(REGEX REPLACE "/.*" "" room "${folder}")
  set(isRead ON)
  if(folder STREQUAL "" OR (arg_ONLY AND NOT folder IN_LIST arg_ONLY) OR folder IN_LIST arg_HIDDEN)
    set(isRead OFF)
  endif()
  set(hasSlots ${isRead})
  if(NOT PATCH_SLOTS OR room IN_LIST arg_UNPATCHED)
    set(hasSlots OFF)
  endif()
endmacro()

# Registers the classes of all headers below ROOT with "target", and gives its methods their slots but for those in
# the UNPATCHED folders. ONLY names the folders to look at, if not all; those in HIDDEN aren't looked at.
function(reflect target)
  if(NOT CLASS_REGISTRY)
    return()
  endif()
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "ROOT" "UNPATCHED;ONLY;HIDDEN")
  cmake_path(ABSOLUTE_PATH arg_ROOT BASE_DIRECTORY ${CMAKE_SOURCE_DIR} NORMALIZE OUTPUT_VARIABLE root)
  cmake_path(RELATIVE_PATH root BASE_DIRECTORY ${CMAKE_SOURCE_DIR} OUTPUT_VARIABLE rootName)
  set(copies refl/${rootName})
  set(patchable ${CMAKE_SOURCE_DIR}/tools/reflect/patchable.txt)
  set(flags -std=c++20 -DREFLECT_TOOL -I${root}
            "-I$<JOIN:$<TARGET_PROPERTY:${target},INCLUDE_DIRECTORIES>,$<SEMICOLON>-I>"
            "-D$<JOIN:$<TARGET_PROPERTY:packages,INTERFACE_COMPILE_DEFINITIONS>,$<SEMICOLON>-D>")
  if(NOT TARGET refl_precompiled)
    reflect_precompile(libraries "${flags}")
    reflect_precompile(common "${flags}" ${CMAKE_SOURCE_DIR}/tools/reflect/common.h)
    add_custom_target(refl_precompiled DEPENDS refl/libraries.pch refl/common.pch)
  endif()

  # One registration a folder.
  file(GLOB_RECURSE headers CONFIGURE_DEPENDS RELATIVE ${root} ${root}/*.h)
  set(folders)
  foreach(header IN LISTS headers)
    reflect_classify(header)
    if(NOT isRead)
      continue()
    endif()
    list(APPEND folders ${folder})
    string(MAKE_C_IDENTIFIER ${folder} id)
    list(APPEND headers_${id} ${header})
  endforeach()
  list(REMOVE_DUPLICATES folders)
  list(SORT folders)
  set(expected)
  foreach(folder IN LISTS folders)
    string(MAKE_C_IDENTIFIER ${folder} id)
    list(GET headers_${id} 0 header)
    reflect_classify(header)
    set(registration ${copies}/${folder}.reg.cpp)
    set(outputs ${registration})
    set(slots)
    if(hasSlots)
      set(slots --copies ${copies} --patchable ${patchable})
      list(TRANSFORM headers_${id} PREPEND ${copies}/ OUTPUT_VARIABLE headerCopies)
      list(APPEND outputs ${headerCopies})
    endif()
    list(TRANSFORM headers_${id} PREPEND ${root}/)
    add_custom_command(
      OUTPUT ${outputs}
      COMMAND refgen module --root ${root} --name registry_${id} --out ${registration} --libraries refl/libraries.pch
              ${slots} ${headers_${id}} -- ${flags}
      DEPENDS refgen ${patchable} refl/libraries.pch ${headers_${id}}
      DEPFILE ${registration}.d
      COMMENT "Registering ${rootName}/${folder}"
      COMMAND_EXPAND_LISTS VERBATIM)
    list(APPEND expected ${outputs})
    list(APPEND registrations ${CMAKE_BINARY_DIR}/${registration})
  endforeach()
  set_source_files_properties(${registrations} PROPERTIES HEADER_FILE_ONLY ON)
  reflect_bundle(bundles ${copies} "${folders}")
  list(APPEND expected ${bundles})
  list(TRANSFORM bundles PREPEND ${CMAKE_BINARY_DIR}/)

  # Sources with slots are built from their copies, also those of a folder that has no header.
  get_target_property(sources ${target} SOURCES)
  set(built)
  set(names)
  foreach(source IN LISTS sources)
    cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${root} OUTPUT_VARIABLE name)
    reflect_classify(name)
    if(NOT hasSlots OR NOT source MATCHES "\\.cpp$")
      list(APPEND built ${source})
      continue()
    endif()
    list(APPEND names ${name})
    list(APPEND expected ${copies}/${name})
    list(APPEND built ${CMAKE_BINARY_DIR}/${copies}/${name})
  endforeach()
  # Each run of the tool takes several sources, since it takes as long to start as to read one.
  while(names)
    list(SUBLIST names 0 8 batch)
    list(REMOVE_ITEM names ${batch})
    list(GET batch 0 first)
    list(TRANSFORM batch PREPEND ${copies}/ OUTPUT_VARIABLE outputs)
    list(TRANSFORM batch PREPEND ${root}/)
    add_custom_command(
      OUTPUT ${outputs}
      COMMAND refgen patch --root ${root} --copies ${copies} --patchable ${patchable} --libraries refl/libraries.pch
              --common refl/common.pch ${batch} -- ${flags}
      DEPENDS refgen ${patchable} refl/libraries.pch refl/common.pch ${batch}
      DEPFILE ${copies}/${first}.d
      COMMENT "Placing slots in ${rootName}/${first} and its neighbours"
      COMMAND_EXPAND_LISTS VERBATIM)
  endwhile()
  set_source_files_properties(${bundles} PROPERTIES COMPILE_OPTIONS "${registrationOptions}")
  add_custom_target(${target}_headers DEPENDS ${registrations}) # written together with the headers' copies
  # The bundles last, so that the linker takes inline methods from the other objects.
  set_target_properties(${target} PROPERTIES SOURCES "${built};${registrations};${bundles}")
  use_precompiled(registration ${target} "\\.bundle\\.cpp$")
  target_include_directories(${target} BEFORE PUBLIC ${CMAKE_BINARY_DIR}/${copies})

  # Removes copies whose originals are gone: includes would still find them.
  file(GLOB_RECURSE existing RELATIVE ${CMAKE_BINARY_DIR} ${CMAKE_BINARY_DIR}/${copies}/*.h
       ${CMAKE_BINARY_DIR}/${copies}/*.cpp)
  list(REMOVE_ITEM existing ${expected})
  foreach(file IN LISTS existing)
    file(REMOVE ${CMAKE_BINARY_DIR}/${file} ${CMAKE_BINARY_DIR}/${file}.d ${CMAKE_BINARY_DIR}/${file}.omitted)
  endforeach()
endfunction()
