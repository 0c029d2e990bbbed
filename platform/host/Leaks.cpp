// Memory that the system's own libraries keep until the process ends, which a leak check would report as ours.
#ifdef __SANITIZE_ADDRESS__

extern "C" {
const char* __lsan_default_suppressions();
const char* __lsan_default_options();

const char* __lsan_default_suppressions() { return "leak:libdbus-1\n"; }
const char* __lsan_default_options() { return "print_suppressions=0"; }
}

#endif
