# ccache and a fast linker, where they are installed.
find_program(ccache ccache)
if(ccache)
    # By default ccache refuses precompiled headers, and keeps apart what was built in different folders.
    # So __FILE__ may name a folder that is gone: it is for messages only.
    # It would also read the precompiled header anew for every source, which takes as long as compiling a small one.
    set(launcher env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1 CCACHE_INODECACHE=1
        CCACHE_SLOPPINESS=pch_defines,time_macros ${ccache})
    set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
    set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
    add_compile_options($<$<COMPILE_LANGUAGE:CXX>:-fpch-preprocess>)
endif()

find_program(mold mold)
if(mold)
    add_link_options(-fuse-ld=mold)
endif()
