#pragma once
// Includes the HTTP library with the options that its package was built with. Other options would change the layout of
// its classes. Include this in source files only.
#define CPPHTTPLIB_OPENSSL_SUPPORT
#define CPPHTTPLIB_ZLIB_SUPPORT
#define CPPHTTPLIB_BROTLI_SUPPORT
#include <httplib.h>
