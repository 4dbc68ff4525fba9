# What has to lie in one folder for a program to run. Each program is a component:
#   cmake --install build/release --component moxwell --prefix FOLDER

# install_program(<component> <target>...)
function(install_program component)
    install(TARGETS ${ARGN} DESTINATION . COMPONENT ${component})
    install(DIRECTORY ${CMAKE_BINARY_DIR}/locale DESTINATION . COMPONENT ${component}
        FILES_MATCHING PATTERN *.mo PATTERN CMakeFiles EXCLUDE)
    if(tavisk IN_LIST ARGN)
        install(FILES ${CMAKE_BINARY_DIR}/tavisk.exe DESTINATION . COMPONENT ${component})
    endif()
endfunction()

install_program(quennet quennet)
install_program(tavisk tavisk)
install_program(moxwell moxwell moxwell_browser downloader tavisk)
install(DIRECTORY ${CMAKE_SOURCE_DIR}/moxwell/data/ DESTINATION lobby COMPONENT moxwell)
install(DIRECTORY ${CMAKE_BINARY_DIR}/lobby/SPThemes DESTINATION lobby COMPONENT moxwell)
