# The game service: its enumerations (protocol/Enums.h), the short names of its messages (protocol/Messages.h) and the
# messages themselves (protocol/P….pb.h), all made from src/protocol. What links protocol_headers may include them.
find_package(Python3 REQUIRED COMPONENTS Interpreter)
block()
set(source ${CMAKE_SOURCE_DIR}/src/protocol)
set(generated ${CMAKE_BINARY_DIR}/generated/protocol)
file(GLOB inputs CONFIGURE_DEPENDS ${source}/Enums.txt ${source}/*.proto ${source}/*.proto.in)

set(made ${generated}/Enums.h ${generated}/Enums.cpp ${generated}/Messages.h)
set(schemas ${inputs})
list(FILTER schemas INCLUDE REGEX "proto$")
foreach(template ${inputs})
    if(template MATCHES "/([^/]+[.]proto)[.]in$")
        list(APPEND made ${generated}/${CMAKE_MATCH_1})
        list(APPEND schemas ${generated}/${CMAKE_MATCH_1})
    endif()
endforeach()
add_custom_command(OUTPUT ${made}
    COMMAND Python3::Interpreter ${CMAKE_SOURCE_DIR}/cmake/protocol.py ${source} ${generated}
    DEPENDS ${CMAKE_SOURCE_DIR}/cmake/protocol.py ${inputs}
    COMMENT "Making the enumerations of the game service" VERBATIM)

# Four sources hold all messages, since protobuf's own headers take longer to compile than most schemas. Each schema
# defines these two names for itself.
set(compiled "")
set(turn 0)
foreach(schema ${schemas})
    get_filename_component(name ${schema} NAME_WE)
    list(APPEND compiled ${generated}/${name}.pb.h ${generated}/${name}.pb.cc)
    string(APPEND group${turn} "#define schemas schemas_${name}\n#define file_default_instances instances_${name}\n"
           "#include \"${name}.pb.cc\"\n#undef schemas\n#undef file_default_instances\n")
    math(EXPR turn "(${turn} + 1) % 4")
endforeach()
# The schemas are the service's, with some imports that they don't use.
add_custom_command(OUTPUT ${compiled}
    COMMAND bash -c [["$@" 2> >(grep -v "Import .* is unused" >&2)]] bash
            $<TARGET_FILE:protobuf::protoc> -I${source} -I${generated} --cpp_out=${generated} ${schemas}
    DEPENDS ${schemas}
    COMMENT "Making the messages of the game service" VERBATIM)
foreach(turn RANGE 3)
    file(CONFIGURE OUTPUT ${generated}/Messages${turn}.cpp CONTENT "${group${turn}}" @ONLY)
    list(APPEND messages ${generated}/Messages${turn}.cpp)
endforeach()
set_source_files_properties(${messages} PROPERTIES
    COMPILE_OPTIONS "-w;-O1;-fno-sanitize=undefined" SKIP_PRECOMPILE_HEADERS ON OBJECT_DEPENDS "${compiled}")

add_custom_target(generate_protocol DEPENDS ${made} ${compiled})
add_library(protocol_headers INTERFACE)
add_dependencies(protocol_headers generate_protocol)
target_include_directories(protocol_headers SYSTEM INTERFACE ${CMAKE_BINARY_DIR}/generated)
target_link_libraries(protocol_headers INTERFACE protobuf::libprotobuf)
target_sources(protocol PRIVATE ${generated}/Enums.cpp ${messages})
endblock()
