// Memory that the system's own libraries keep until the process ends, which a leak check would report as ours.
#if defined __has_feature && !defined __SANITIZE_ADDRESS__
#if __has_feature(address_sanitizer)
#define __SANITIZE_ADDRESS__  // which only g++ does by itself
#endif
#endif
#ifdef __SANITIZE_ADDRESS__

extern "C" {
const char* __asan_default_options();
const char* __lsan_default_suppressions();
const char* __lsan_default_options();

// The sanitizer's guess at where other threads' variables lie now and then leads its leak check into nowhere.
const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
// libsndfile forgets a record of each Ogg file whose head is damaged. Mesa's drivers lie in libgallium.
const char* __lsan_default_suppressions() {
    return "leak:libdbus-1\nleak:vorbis_info_init\nleak:libgallium\nleak:libEGL_mesa\n";
}
const char* __lsan_default_options() { return "print_suppressions=0"; }
}

#endif
