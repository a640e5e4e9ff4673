# C++ classes of the message schema. They are generated code: built plainly, without warnings or sanitizers.

add_library(messages STATIC)
set(half 0)
set(messagesDir ${CMAKE_BINARY_DIR}/messages)
file(MAKE_DIRECTORY ${messagesDir}/proto ${messagesDir}/new/proto)
foreach(file IN LISTS protoFiles)
  get_filename_component(name ${file} NAME_WE)
  set(outputs ${messagesDir}/proto/${name}.pb.cc ${messagesDir}/proto/${name}.pb.h)
  # Nearly everything includes these files, so they are only replaced when they differ: not for a comment in the schema.
  add_custom_command(
    OUTPUT ${outputs}
    COMMAND protobuf::protoc --cpp_out=${messagesDir}/new --proto_path=${CMAKE_SOURCE_DIR} ${file}
    COMMAND ${CMAKE_COMMAND} -E copy_if_different ${messagesDir}/new/proto/${name}.pb.cc
            ${messagesDir}/new/proto/${name}.pb.h ${messagesDir}/proto
    DEPENDS ${protoFiles}
    VERBATIM)
  target_sources(messages PRIVATE ${outputs})
  set_source_files_properties(${outputs} PROPERTIES HEADER_FILE_ONLY ON)
  list(APPEND messageHeaders ${messagesDir}/proto/${name}.pb.h)
  string(APPEND allMessages "#include \"proto/${name}.pb.h\"\n")
  # All messages are compiled as two sources, in a third of the time. Each generated file has tables with these two
  # names, so they are renamed.
  math(EXPR half "1 - ${half}")
  string(APPEND text_${half} "#define schemas schemas_${name}\n#define file_default_instances instances_${name}\n"
                             "#include \"proto/${name}.pb.cc\"\n#undef schemas\n#undef file_default_instances\n")
endforeach()
foreach(half 0 1)
  file(CONFIGURE OUTPUT ${messagesDir}/messages${half}.cpp CONTENT "${text_${half}}")
  target_sources(messages PRIVATE ${messagesDir}/messages${half}.cpp)
endforeach()
file(CONFIGURE OUTPUT ${messagesDir}/proto/all.h CONTENT "${allMessages}")
add_custom_target(message_headers DEPENDS ${messageHeaders}) # all that the linter needs
target_include_directories(messages SYSTEM PUBLIC ${messagesDir})
target_link_libraries(messages PUBLIC protobuf::libprotobuf)
target_compile_options(messages PRIVATE -w -O1 $<$<NOT:$<CONFIG:Debug>>:-g0> -fno-sanitize=all)
