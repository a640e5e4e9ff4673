# C++ classes of the message schema. They are generated code: built plainly, without warnings or sanitizers.

add_library(messages STATIC)
set(messagesDir ${CMAKE_BINARY_DIR}/messages)
file(MAKE_DIRECTORY ${messagesDir}/proto)
foreach(file IN LISTS protoFiles)
  get_filename_component(name ${file} NAME_WE)
  set(outputs ${messagesDir}/proto/${name}.pb.cc ${messagesDir}/proto/${name}.pb.h)
  add_custom_command(
    OUTPUT ${outputs}
    COMMAND protobuf::protoc --cpp_out=${messagesDir} --proto_path=${CMAKE_SOURCE_DIR} ${file}
    DEPENDS ${protoFiles}
    VERBATIM)
  target_sources(messages PRIVATE ${outputs})
  list(APPEND messageHeaders ${messagesDir}/proto/${name}.pb.h)
  string(APPEND allMessages "#include \"proto/${name}.pb.h\"\n")
endforeach()
file(CONFIGURE OUTPUT ${messagesDir}/proto/all.h CONTENT "${allMessages}")
add_custom_target(message_headers DEPENDS ${messageHeaders}) # all that the linter needs
target_include_directories(messages SYSTEM PUBLIC ${messagesDir})
target_link_libraries(messages PUBLIC protobuf::libprotobuf)
set_target_properties(messages PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE 14) # two at once, a third of the time
target_compile_options(messages PRIVATE -w -O1 -g0 -fno-sanitize=all)
