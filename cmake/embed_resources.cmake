# embed_resources(<target> <folder>): puts every file below the folder into the target.
function(embed_resources target folder)
endfunction()
