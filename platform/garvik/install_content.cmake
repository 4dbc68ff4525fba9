# Lays out the sample content as players have it. FROM: content/, TO: the folder of the programs, BMP: bmp_from_ppm.
file(COPY ${FROM}/ DESTINATION ${TO})

file(GLOB pictures ${TO}/mods/*/SidePics/*.ppm ${TO}/mods/*/unitpics/*.ppm ${TO}/site/*/mods/*/SidePics/*.ppm)
foreach(picture ${pictures})
    string(REGEX REPLACE "ppm$" "bmp" bmp ${picture})
    execute_process(COMMAND ${BMP} ${picture} ${bmp} COMMAND_ERROR_IS_FATAL ANY)
    file(REMOVE ${picture})
endforeach()

# Downloads are single files: all that the site offers, and one installed map and game.
file(GLOB offered RELATIVE ${FROM} ${FROM}/site/*/*/*)
foreach(item maps/twin_rivers mods/iron_dawn ${offered})
    execute_process(COMMAND ${CMAKE_COMMAND} -E tar cf ${TO}/${item}.zip --format=zip .
        WORKING_DIRECTORY ${TO}/${item} COMMAND_ERROR_IS_FATAL ANY)
    file(REMOVE_RECURSE ${TO}/${item})
endforeach()
