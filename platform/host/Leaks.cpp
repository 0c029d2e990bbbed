// Memory that the system's own libraries keep until the process ends, which a leak check would report as ours.
#ifdef __SANITIZE_ADDRESS__

extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus-1\n"; }

#endif
