# Tells CPack how to make the Debian package. CMake fills in the @VARIABLES@.
set(CPACK_GENERATOR DEB)
set(CPACK_CMAKE_GENERATOR "@CMAKE_GENERATOR@")
set(CPACK_INSTALL_CMAKE_PROJECTS "@CMAKE_BINARY_DIR@;dromvex;ALL;/")
set(CPACK_PACKAGE_NAME dromvex)
set(CPACK_PACKAGE_FILE_NAME dromvex)
string(TIMESTAMP CPACK_PACKAGE_VERSION %Y.%m.%d.%H%M UTC) # so that each package upgrades all earlier ones
set(CPACK_PACKAGE_CONTACT "The developers of Dromvex")
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "vehicular combat with armoured toy cars")
set(CPACK_PACKAGE_DESCRIPTION "Race, play football, hunt for treasure and haul a trailer, against bots or online.")
set(CPACK_DEBIAN_PACKAGE_SECTION games)
set(CPACK_DEBIAN_COMPRESSION_TYPE xz)
set(CPACK_THREADS 0) # all cores
set(CPACK_STRIP_FILES ON)

find_program(SHLIBDEPS_EXECUTABLE dpkg-shlibdeps REQUIRED) # otherwise CPack leaves out the dependencies without an error
set(CPACK_DEBIAN_PACKAGE_SHLIBDEPS ON)
set(CPACK_DEBIAN_PACKAGE_DEPENDS "fonts-play, libegl1, libgl1, libgl1-mesa-dri") # loaded at run time
