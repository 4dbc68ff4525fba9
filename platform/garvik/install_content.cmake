# Lays out the sample content as players have it. FROM: content/, TO: the folder of the programs, BMP: bmp_from_ppm.
file(COPY ${FROM}/ DESTINATION ${TO})

file(GLOB pictures ${TO}/mods/*/SidePics/*.ppm ${TO}/mods/*/unitpics/*.ppm ${TO}/site/*/mods/*/SidePics/*.ppm)
foreach(picture ${pictures})
    string(REGEX REPLACE "ppm$" "bmp" bmp ${picture})
    execute_process(COMMAND ${BMP} ${picture} ${bmp} COMMAND_ERROR_IS_FATAL ANY)
    file(REMOVE ${picture})
endforeach()

# Downloads are single files: all that the site offers, and one installed map and game.
file(GLOB offered RELATIVE ${FROM} ${FROM}/site/players/*/* ${FROM}/site/web/*/*)
foreach(item maps/twin_rivers mods/iron_dawn ${offered})
    execute_process(COMMAND ${CMAKE_COMMAND} -E tar cf ${TO}/${item}.zip --format=zip .
        WORKING_DIRECTORY ${TO}/${item} COMMAND_ERROR_IS_FATAL ANY)
    file(REMOVE_RECURSE ${TO}/${item})
endforeach()

# Moxwell's default skin.
file(MAKE_DIRECTORY ${TO}/lobby/SPThemes)
execute_process(COMMAND ${CMAKE_COMMAND} -E tar cf ${TO}/lobby/SPThemes/default.ssk --format=7zip .
    WORKING_DIRECTORY ${TO}/skin COMMAND_ERROR_IS_FATAL ANY)
file(REMOVE_RECURSE ${TO}/skin)

# The content site has the files that its index names, and a picture of one map.
set(files ${TO}/site/files)
execute_process(COMMAND ${BMP} ${files}/Reed_Delta/minimap.ppm ${files}/Reed_Delta.bmp COMMAND_ERROR_IS_FATAL ANY)
foreach(archive Reed_Delta.sdz Ash_Steps.sd7 glass_orchard.sdz)
    get_filename_component(item ${archive} NAME_WE)
    string(REGEX REPLACE ".*sdz" "zip" format ${archive})
    string(REGEX REPLACE ".*sd7" "7zip" format ${format})
    execute_process(COMMAND ${CMAKE_COMMAND} -E tar cf ${files}/${archive} --format=${format} .
        WORKING_DIRECTORY ${files}/${item} COMMAND_ERROR_IS_FATAL ANY)
    file(REMOVE_RECURSE ${files}/${item})
endforeach()
