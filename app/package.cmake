set(CONTENT
    splashLogo.png windowIcon.png
    ui/common/*
    ui/page/titlePage/* ui/page/myPage/*
    animation/myPage/* animation/tutorial/cursorTap.skel
    tutorial/bg/*
    item/*
    scenario/character_00001.skel
    sound/bgm/bgm_1.mp3 sound/bgm/bgm_2.mp3 sound/bgm/bgm_25.mp3
    sound/se/commonSE_1.mp3 sound/se/commonSE_2.mp3)

function(package root)
    foreach(pattern ${ARGN})
        file(GLOB_RECURSE files RELATIVE ${root} ${root}/${pattern})
        foreach(file ${files})
            get_filename_component(folder ${TARGET}/${file} DIRECTORY)
            file(MAKE_DIRECTORY ${folder})
            file(COPY_FILE ${root}/${file} ${TARGET}/${file} ONLY_IF_DIFFERENT)
        endforeach()
    endforeach()
endfunction()

package(${SOURCE}/assets *)
package(${SOURCE}/build/content ${CONTENT})
