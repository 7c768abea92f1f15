# Installs what exists neither in the repository nor in the build: the command and the icon.
set(target "$ENV{DESTDIR}${CMAKE_INSTALL_PREFIX}")
file(MAKE_DIRECTORY ${target}/bin)
file(CREATE_LINK ../lib/dromvex/dromvex ${target}/bin/dromvex SYMBOLIC)

# Desktops can't read the CSS variables that hold the colors in icons.svg.
file(READ ${CMAKE_CURRENT_LIST_DIR}/../data/icons.svg icons)
string(REGEX MATCH "id=\"game\" style=\"--a:(#[^;]+);--b:(#[^\"]+)\"[^>]*>([^\n]+)</symbol>" icon "${icons}")
string(REPLACE "class=\"a\"" "fill=\"${CMAKE_MATCH_1}\"" icon "${CMAKE_MATCH_3}")
string(REPLACE "class=\"b\"" "fill=\"${CMAKE_MATCH_2}\"" icon "${icon}")
file(WRITE ${target}/share/icons/hicolor/scalable/apps/dromvex.svg
    "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 48 48\" fill-rule=\"evenodd\">${icon}</svg>\n")
