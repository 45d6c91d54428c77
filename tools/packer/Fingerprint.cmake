# Writes the digest of each of the packer's sources to OUTPUT, as a string for Cache.cpp.
file(GLOB_RECURSE files RELATIVE ${CMAKE_CURRENT_LIST_DIR} ${CMAKE_CURRENT_LIST_DIR}/*.cpp ${CMAKE_CURRENT_LIST_DIR}/*.h)
foreach(file ${files})
    file(MD5 ${CMAKE_CURRENT_LIST_DIR}/${file} digest)
    string(APPEND lines "\"${digest} ${file}\\n\"\n")
endforeach()
file(CONFIGURE OUTPUT ${OUTPUT} CONTENT "${lines}")  # touches it only after a change
