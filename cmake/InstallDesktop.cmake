# Part of `cmake --install`: the entry of the system's menu, and its icon, the little lantern of the game's own window.
get_filename_component(prefix ${CMAKE_INSTALL_PREFIX} ABSOLUTE)
set(share $ENV{DESTDIR}${prefix}/share)
set(sources ${CMAKE_CURRENT_LIST_DIR}/../content)

file(READ ${sources}/interface/saving.svg icon)
file(READ ${sources}/screens/theme.ui.json theme)
foreach(color accent accent-light ink)
    string(JSON value GET "${theme}" colors ${color})
    string(REPLACE "{${color}}" ${value} icon "${icon}")
endforeach()
file(WRITE ${share}/icons/hicolor/scalable/apps/lumoran.svg "${icon}")

# With whole paths it also works from folders where the system looks for neither programs nor icons. In quotes, these
# characters need a backslash, and a backslash in this file is written twice.
string(REGEX REPLACE "([\"`$\\])" "\\\\\\\\\\1" program ${prefix}/bin/lumoran)
string(REPLACE "%" "%%" program ${program})
file(WRITE ${share}/applications/lumoran.desktop "[Desktop Entry]
Type=Application
Name=Lumoran: Sundermoor
Comment=Catch, raise and befriend little monsters
Comment[es]=Captura, cría y hazte amigo de pequeños monstruos
Comment[ja]=ちいさな モンスターを つかまえて、そだてて、ともだちに なろう
Exec=\"${program}\"
Icon=${prefix}/share/icons/hicolor/scalable/apps/lumoran.svg
Categories=Game;RolePlaying;
StartupWMClass=lumoran
")

file(CHMOD ${share}/icons/hicolor/scalable/apps/lumoran.svg ${share}/applications/lumoran.desktop
     PERMISSIONS OWNER_READ OWNER_WRITE GROUP_READ WORLD_READ)
