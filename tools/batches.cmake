# Most of a file's compiling is the reading of its headers, so the files of one folder are compiled together. Their
# private names must therefore differ. game_debug is compiled file by file and finds the missing includes of our headers.
#
# A file that was edited after the build folder was made leaves its batch: work on it costs no more than it alone. This has
# two catches. It leaves only when CMake runs the next time, so the first build after an edit may compile the whole batch.
# And it stays away, as does what a merge has touched: the folder grows slower, and names that clash are found by nobody but
# a new clone. So the full ./check removes first.configured before CMake runs, and all files return; "quick" leaves it.
#
# CMake's own UNITY_BUILD was measured against it: the programs cost 8 % more, as each batch reads the common headers again,
# and the tests 2.7 times as much, as it can't give each of their files a namespace.
set(BATCHED platform_fast assets_fast assets_debug objects_release objects_final platform_tests game_tests quick_tests)

set(FIRST_CONFIGURED ${CMAKE_BINARY_DIR}/first.configured)
if(NOT EXISTS ${FIRST_CONFIGURED})
    file(TOUCH ${FIRST_CONFIGURED})
endif()

# The name of the source's batch in this target, or nothing.
function(batch_of target source result)
    set(batch)
    if(target IN_LIST BATCHED AND ${FIRST_CONFIGURED} IS_NEWER_THAN ${source})
        cmake_path(GET source PARENT_PATH folder)
        cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
        string(MAKE_C_IDENTIFIER ${folder} batch)
    endif()
    set(${result} ${batch} PARENT_SCOPE)
endfunction()

# Gives the target its sources. With APART each file of a batch stands in a namespace of its own, behind the includes
# of all: that suits tests, which like to call their helpers alike.
function(target_batches target)
    cmake_parse_arguments(PARSE_ARGV 1 arg APART "" SOURCES)
    set(batches)
    foreach(source ${arg_SOURCES})
        batch_of(${target} ${source} batch)
        if(batch AND arg_APART)
            file(STRINGS ${source} named_namespaces REGEX "^namespace [A-Za-z_:]+ {")
            if(named_namespaces OR NOT source MATCHES "Test\\.cpp$")
                set(batch)  # it defines something for others, or would open a namespace of the game inside its own
            endif()
        endif()
        if(NOT batch)
            target_sources(${target} PRIVATE ${source})
            continue()
        endif()
        list(APPEND batches ${batch})
        if(arg_APART)
            file(STRINGS ${source} includes REGEX "^#include")
            list(JOIN includes "\n" includes)
            cmake_path(GET source STEM name)
            string(APPEND head_${batch} "${includes}\n")
            string(APPEND body_${batch} "namespace In${name} {\n#include \"${source}\"\n}\n")
        else()
            string(APPEND body_${batch} "#include \"${source}\"\n")
        endif()
    endforeach()
    list(REMOVE_DUPLICATES batches)
    foreach(batch ${batches})
        set(file ${CMAKE_BINARY_DIR}/batches/${target}/${batch}.cpp)
        string(REPLACE "\"${CMAKE_SOURCE_DIR}/" "\"" text "${head_${batch}}${body_${batch}}")
        file(CONFIGURE OUTPUT ${file} CONTENT "${text}" @ONLY)
        target_sources(${target} PRIVATE ${file})
        # The compiler takes a file's private types for those of a header.
        set_source_files_properties(${file} PROPERTIES COMPILE_OPTIONS $<$<CXX_COMPILER_ID:GNU>:-Wno-subobject-linkage>)
    endforeach()
endfunction()

# What nearly every file reads is read once, by the platform, and serves all that is compiled like it. So the compiler no
# longer misses these includes: tests/standard_includes does. ccache can't keep what is made so, and saves more.
set(COMMON_HEADERS <algorithm> <cmath> <memory> <span> <string> <vector>)

# Without a platform the target reads them by itself, and the further ones.
function(read_headers_once target)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" LIKE FURTHER)
    if(CCACHE)
        return()
    endif()
    if(arg_LIKE)
        target_precompile_headers(${target} REUSE_FROM ${arg_LIKE})
    else()
        target_precompile_headers(${target} PRIVATE ${COMMON_HEADERS} ${arg_FURTHER})
    endif()
endfunction()
