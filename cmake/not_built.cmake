# fill_empty_bodies(<program>): while Moxwell is being built, a function that is only declared gets the body NotBuilt().
function(fill_empty_bodies program)
    set_property(TARGET ${program} PROPERTY RULE_LAUNCH_LINK ${CMAKE_CURRENT_FUNCTION_LIST_DIR}/not_built.sh)
    target_link_options(${program} PRIVATE LINKER:--undefined=NotBuilt)
endfunction()
