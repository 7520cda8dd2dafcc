# The game service: its enumerations (protocol/Enums.h) and messages (protocol/*.pb.h), made from src/protocol.
# Whoever links protocol_headers may include them.
find_package(Python3 REQUIRED COMPONENTS Interpreter)
set(schemas ${CMAKE_SOURCE_DIR}/src/protocol)
set(generated ${CMAKE_BINARY_DIR}/generated/protocol)

file(GLOB templates CONFIGURE_DEPENDS ${schemas}/*.proto.in)
set(made ${generated}/Enums.h ${generated}/Enums.cpp)
foreach(template ${templates})
    get_filename_component(schema ${template} NAME_WLE)
    list(APPEND made ${generated}/${schema})
endforeach()
add_custom_command(OUTPUT ${made}
    COMMAND Python3::Interpreter ${CMAKE_SOURCE_DIR}/cmake/protocol_enums.py ${schemas}/Enums.txt ${generated} ${templates}
    DEPENDS ${CMAKE_SOURCE_DIR}/cmake/protocol_enums.py ${schemas}/Enums.txt ${templates}
    COMMENT "Making the enumerations of the game service" VERBATIM)

add_custom_target(generate_protocol DEPENDS ${made})
add_library(protocol_headers INTERFACE)
add_dependencies(protocol_headers generate_protocol)
target_include_directories(protocol_headers INTERFACE ${CMAKE_BINARY_DIR}/generated)
target_link_libraries(protocol_headers INTERFACE protobuf::libprotobuf)
target_sources(protocol PRIVATE ${generated}/Enums.cpp)
