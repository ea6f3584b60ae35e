# How folders of sources become libraries, programs and tests.

# Headers that most files of a library need are read once for all of them. Of our own only those belong here that most of
# them include anyway: whoever touches one compiles every library again that shares the set. It is a matter of speed
# alone: every file still names what it uses. The build with sanitizers, which reads only those of others beforehand,
# shows who forgets one of our own.
set(COMMON_HEADERS <algorithm> <functional> <map> <memory> <optional> <span> <string> <string_view> <unordered_map>
    <utility> <vector> <fmt/format.h>)
function(prepare_headers name)
    if(ALONE)
        return()
    endif()
    cmake_parse_arguments(ARG "" "SHARES" "HEADERS" ${ARGN})
    if(SANITIZE)
        list(FILTER ARG_HEADERS INCLUDE REGEX "^<")
    endif()
    if(ARG_SHARES)
        target_precompile_headers(${name} REUSE_FROM ${ARG_SHARES})
    else()
        list(TRANSFORM ARG_HEADERS REPLACE "^([^<].*)$" "\"\\1\"")
        target_precompile_headers(${name} PRIVATE ${COMMON_HEADERS} ${ARG_HEADERS})
    endif()
endfunction()

# The sources of some folders, noted as belonging to a target. Release builds compile up to twelve of a folder as one
# file, since most of the time goes into the headers that they share.
function(claim_sources result)
    set(found)
    set(headers)
    foreach(folder ${ARGN})
        file(GLOB sources ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
        file(GLOB more ${CMAKE_SOURCE_DIR}/${folder}/*.h)
        list(APPEND headers ${more})
        # As many groups as needed, all about equally large.
        string(MAKE_C_IDENTIFIER ${folder} group)
        list(LENGTH sources count)
        math(EXPR groups "(${count} + 11) / 12")
        set(index 0)
        foreach(source ${sources})
            math(EXPR number "${index} * ${groups} / ${count} + 1")
            math(EXPR index "${index} + 1")
            set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${group}_${number})
        endforeach()
        list(APPEND found ${sources})
    endforeach()
    set_property(GLOBAL APPEND PROPERTY CLAIMED_SOURCES ${found})
    # Editors would guess how a header is compiled that has no source of its name.
    if(ALONE)
        set_source_files_properties(${headers} PROPERTIES LANGUAGE CXX COMPILE_OPTIONS -xc++-header)
        list(APPEND found ${headers})
    endif()
    # Headers that have no source of their name are compiled by themselves, too.
    if(SANITIZE)
        foreach(header ${headers})
            file(RELATIVE_PATH header ${CMAKE_SOURCE_DIR} ${header})
            string(REGEX REPLACE "h$" "cpp" source ${header})
            if(NOT EXISTS ${CMAKE_SOURCE_DIR}/${source})
                file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/alone/${source} CONTENT "#include \"${header}\"\n")
                list(APPEND found ${CMAKE_BINARY_DIR}/alone/${source})
            endif()
        endforeach()
    endif()
    set(${result} ${found} PARENT_SCOPE)
endfunction()

# Includes are written from the checkout's root, so every header can be found by everybody. What keeps dependencies from
# pointing the wrong way is this: a target isn't compiled while one of its files includes a header that lies neither in
# its own folders nor in those of the libraries it needs. Of its LAYERS, each may only use those before it.
function(check_includes name)
    cmake_parse_arguments(ARG "" "" "FOLDERS;LAYERS;NEEDS" ${ARGN})
    set(reach ${ARG_FOLDERS})
    foreach(library ${ARG_NEEDS})
        get_property(more GLOBAL PROPERTY REACH_${library})
        list(APPEND reach ${more})
    endforeach()
    list(REMOVE_DUPLICATES reach)
    set_property(GLOBAL PROPERTY REACH_${name} ${reach})

    set(patterns)
    foreach(folder ${ARG_FOLDERS})
        list(APPEND patterns ${folder}/*.cpp ${folder}/*.h)
    endforeach()
    file(GLOB files RELATIVE ${CMAKE_SOURCE_DIR} ${patterns})
    list(JOIN reach " " reach)
    list(JOIN ARG_LAYERS " " layers)
    set(stamp ${CMAKE_BINARY_DIR}/generated/${name}.includes)
    add_custom_command(OUTPUT ${stamp} DEPENDS ${files} cmake/check-includes.awk VERBATIM
                       WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Checking what ${name} includes"
                       COMMAND awk -v name=${name} -v "reach= ${reach} " -v "layers= ${layers} "
                               -f cmake/check-includes.awk ${files}
                       COMMAND ${CMAKE_COMMAND} -E touch ${stamp})
    # A target of its own: what a library runs itself waits until all libraries that it needs are built.
    add_custom_target(includes-${name} DEPENDS ${stamp})
    add_dependencies(${name} includes-${name})
endfunction()

# The README's table of folders tells strangers how the libraries and their layers lie upon each other: each may use those
# above it. This keeps it true.
function(read_table_of_folders)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS README.md)
    file(STRINGS README.md rows REGEX "^[|] `[a-z/]+/`")
    set(row 0)
    foreach(text ${rows})
        string(REGEX REPLACE "^([^|]*[|][^|]*)[|].*" "\\1" cell "${text}")
        string(REGEX MATCHALL "[a-z][a-z/]*/" folders "${cell}")
        foreach(folder ${folders})
            if(NOT IS_DIRECTORY ${CMAKE_SOURCE_DIR}/${folder})
                message(SEND_ERROR "README.md tells of ${folder}, which isn't there")
            endif()
            math(EXPR row "${row} + 1")
            set_property(GLOBAL PROPERTY ROW_${folder} ${row})
        endforeach()
    endforeach()
endfunction()

function(check_place name)
    cmake_parse_arguments(ARG "" "" "FOLDERS;NEEDS" ${ARGN})
    list(GET ARG_FOLDERS 0 folder)
    if(folder STREQUAL game)  # the program itself lies on top of all
        return()
    endif()
    string(APPEND folder /)
    get_property(row GLOBAL PROPERTY ROW_${folder})
    while(NOT row AND folder)
        string(REGEX REPLACE "[^/]+/$" "" folder "${folder}")
        get_property(row GLOBAL PROPERTY ROW_${folder})
    endwhile()
    if(NOT row)
        message(SEND_ERROR "README.md's table of folders lacks that of ${name}")
    elseif(folder MATCHES "^(engine|game)/")
        set_property(GLOBAL PROPERTY PLACE_${name} ${row})
        foreach(library ${ARG_NEEDS})
            get_property(place GLOBAL PROPERTY PLACE_${library})
            if(place AND place GREATER row)
                message(SEND_ERROR "README.md's table of folders has ${library} below ${name}, which needs it")
            endif()
        endforeach()
    endif()
endfunction()

# A library of some folders. Those given as LAYERS lie upon each other: each may use those before it.
function(add_module name)
    cmake_parse_arguments(ARG "" "SHARES" "FOLDERS;LAYERS;NEEDS;HEADERS" ${ARGN})
    foreach(layer ${ARG_LAYERS})
        check_place(${layer} FOLDERS ${layer} NEEDS ${ARG_NEEDS} ${ARG_FOLDERS})
        list(PREPEND ARG_FOLDERS ${layer})
    endforeach()
    claim_sources(sources ${ARG_FOLDERS})
    add_library(${name} STATIC ${sources})
    prepare_headers(${name} SHARES ${ARG_SHARES} HEADERS ${ARG_HEADERS})
    check_includes(${name} FOLDERS ${ARG_FOLDERS} LAYERS ${ARG_LAYERS} NEEDS ${ARG_NEEDS})
    check_place(${name} FOLDERS ${ARG_FOLDERS} NEEDS ${ARG_NEEDS})
    target_link_libraries(${name} PUBLIC ${ARG_NEEDS})
endfunction()

# The sources of some folders as one program.
function(add_program name)
    cmake_parse_arguments(ARG "" "SHARES" "FOLDERS;NEEDS;HEADERS" ${ARGN})
    claim_sources(sources ${ARG_FOLDERS})
    add_executable(${name} ${sources})
    check_includes(${name} FOLDERS ${ARG_FOLDERS} NEEDS ${ARG_NEEDS})
    check_place(${name} FOLDERS ${ARG_FOLDERS} NEEDS ${ARG_NEEDS})
    target_link_libraries(${name} PRIVATE ${ARG_NEEDS} $<TARGET_NAME_IF_EXISTS:sanitizer-options>)
    if(ARG_SHARES OR ARG_HEADERS)
        prepare_headers(${name} SHARES ${ARG_SHARES} HEADERS ${ARG_HEADERS})
    endif()
endfunction()

# All tests of a folder, however deep they lie in it.
function(add_tests name folder)
    cmake_parse_arguments(ARG "" "SHARES" "NEEDS;HEADERS" ${ARGN})
    file(GLOB_RECURSE below LIST_DIRECTORIES true RELATIVE ${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/${folder}/*/)
    list(FILTER below EXCLUDE REGEX "[.][a-z]+$")
    add_program(${name} FOLDERS ${folder} ${below} SHARES ${ARG_SHARES}
                HEADERS <gtest/gtest.h> ${ARG_HEADERS} NEEDS ${ARG_NEEDS} test-main)
    # They run for a moment only: compiling them quickly is worth more than running them quickly.
    target_compile_options(${name} PRIVATE $<$<CONFIG:Release>:-O1>)
    add_test(NAME ${name} COMMAND ${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
endfunction()

# Gives the content builder the hashes of its own code, so that a job runs again when its code has changed.
function(add_code_hashes name)
    file(GLOB_RECURSE code tools/*.cpp tools/*.h engine/core/* game/core/* game/data/* game/save/* game/map/*
                           game/battle/rules/*)
    set(table ${CMAKE_BINARY_DIR}/generated/CodeHashes.cpp)
    file(CONFIGURE OUTPUT ${table}.files CONTENT "${code}")
    add_custom_command(OUTPUT ${table} DEPENDS ${code} ${table}.files cmake/CodeHashes.cmake VERBATIM
                       COMMAND ${CMAKE_COMMAND} -DTABLE=${table} -DROOT=${CMAKE_SOURCE_DIR} -P ${CMAKE_SOURCE_DIR}/cmake/CodeHashes.cmake)
    # A library of its own: what a program runs itself waits until all libraries that it needs are built.
    add_library(code-hashes STATIC ${table})
    target_link_libraries(${name} PRIVATE code-hashes)
endfunction()

# Nothing is left out in silence: every source belongs to a target, and no two headers share a name.
function(check_sources)
    set(patterns)
    foreach(folder ${ARGN})
        list(APPEND patterns ${folder}/*.cpp ${folder}/*.h)
    endforeach()
    file(GLOB_RECURSE all CONFIGURE_DEPENDS ${patterns})
    get_property(claimed GLOBAL PROPERTY CLAIMED_SOURCES)
    list(REMOVE_ITEM all ${claimed})
    foreach(path ${all})
        cmake_path(GET path FILENAME file)
        if(file MATCHES "[.]cpp$")
            message(SEND_ERROR "${path} belongs to no target: name its folder in CMakeLists.txt")
        elseif(DEFINED header_${file})
            message(SEND_ERROR "Two headers share a name: ${header_${file}} and ${path}")
        endif()
        set(header_${file} ${path})
    endforeach()
endfunction()
