# Packs DATABASE into <digest>.zip beside STAMP, in place of the zip of an earlier build.

get_filename_component(folder ${STAMP} DIRECTORY)
get_filename_component(source ${DATABASE} DIRECTORY)
get_filename_component(name ${DATABASE} NAME)
file(GLOB old ${folder}/*.zip)
file(REMOVE ${old} ${STAMP})
file(MAKE_DIRECTORY ${folder})
execute_process(COMMAND ${CMAKE_COMMAND} -E tar cf ${folder}/new.part --format=zip ${name}
                WORKING_DIRECTORY ${source} COMMAND_ERROR_IS_FATAL ANY)
file(MD5 ${folder}/new.part digest)
string(TOUPPER ${digest} digest)
file(RENAME ${folder}/new.part ${folder}/${digest}.zip)
file(TOUCH ${STAMP})
