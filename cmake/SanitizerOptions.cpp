// Linked into every program that is built with the sanitizers.

// The address sanitizer guesses the size of a library's thread-local storage from the bytes before it whenever that
// storage begins 16 bytes into a page. They are its own bookkeeping, so the search for leaks then reads a wild range
// and dies ("Tracer caught signal 11"). The graphics driver's threads meet this now and then. Leaks are found without
// the guess.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}

// The ogg decoder forgets the head of a file that turns out to be damaged; SDL leaves a text with the library dbus, which
// it loads for windows; and the graphics driver of Debian 13 now and then some lists of its own.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:vorbis_info_init\nleak:libdbus\nleak:libgallium";
}
