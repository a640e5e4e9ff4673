# Neighbouring sources include much the same, so up to eight are compiled as one: that takes half the time. They share
# their nameless namespaces, so what stands there has a name that no neighbour gives to something else.

option(UNITS "Compile several sources as one. Off to have an object for each" ON)

# Does so with the target's sources, but for those whose paths match ALONE and those that have options of their own.
function(unite target)
  if(NOT UNITS OR NOT PATCH_SLOTS)
    return()
  endif()
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "ALONE" "")
  set(most 8)
  get_target_property(sources ${target} SOURCES)
  set(result)
  set(units)
  set(count ${most})
  foreach(source IN LISTS sources)
    list(APPEND result ${source})
    string(REGEX REPLACE "^(${CMAKE_BINARY_DIR}/refl|${CMAKE_SOURCE_DIR})/" "" name ${source})
    get_source_file_property(isSettled ${source} SKIP_PRECOMPILE_HEADERS)
    get_source_file_property(isHeader ${source} HEADER_FILE_ONLY)
    if(isSettled OR isHeader OR NOT name MATCHES "\\.cpp$" OR name MATCHES "\\.bundle\\.cpp$"
       OR (arg_ALONE AND source MATCHES "${arg_ALONE}"))
      continue()
    endif()
    # A folder goes on with the unit of the one before when that is less than half full.
    cmake_path(GET name PARENT_PATH folder)
    string(REGEX MATCH "^[^/]+/[^/]+(/core)?" room ${folder}) # check_shapes takes the engine's core alone
    math(EXPR twice "${count} * 2")
    if(count EQUAL most OR NOT room STREQUAL "${lastRoom}" OR (NOT folder STREQUAL lastFolder AND NOT twice LESS most))
      set(unit ${CMAKE_BINARY_DIR}/units/${name})
      list(APPEND units ${unit})
      set(count 0)
    endif()
    math(EXPR count "${count} + 1")
    set(lastRoom ${room})
    set(lastFolder ${folder})
    # The path is the same in every checkout, so that the shared compiler cache knows the unit.
    string(REGEX REPLACE "^(${CMAKE_BINARY_DIR}/refl/[^/]+|${CMAKE_SOURCE_DIR}/src|${CMAKE_SOURCE_DIR})/" "" included ${source})
    string(APPEND text_${unit} "#include \"${included}\"\n")
    set_source_files_properties(${source} PROPERTIES HEADER_FILE_ONLY ON)
  endforeach()
  foreach(unit IN LISTS units)
    file(CONFIGURE OUTPUT ${unit} CONTENT "${text_${unit}}")
  endforeach()
  set_target_properties(${target} PROPERTIES SOURCES "${units};${result}")
endfunction()
