// Part of every program in sanitizer builds: it hides reports about the graphics driver's own threads and memory. The
// driver's library is swrast_dri.so on Debian 12 and libgallium-*.so on Debian 13. Reports about the system's time
// zones and its list of network addresses are hidden, too, since the tools don't see their locks.

extern "C" {

// Switches off the thread sanitizer's search for deadlocks: the graphics driver holds more locks at once than the
// sanitizer can follow, and that would stop the program. Tests run the services in a child process, which starts
// threads.
const char* __tsan_default_options() { return "detect_deadlocks=0:die_after_fork=0"; }
const char* __tsan_default_suppressions() {
  return "called_from_lib:swrast_dri.so\n"
         "called_from_lib:libgallium\n"
         "called_from_lib:libSDL2-2.0.so.0\n"
         "race:tzset_internal\n"
         "race:__check_pf\n";
}
const char* __lsan_default_suppressions() { return "leak:swrast_dri.so\nleak:libgallium\n"; }

// Replaces the system function that unloads a library by one that does nothing: the leak sanitizer can only name the
// library from which a leak comes while it is loaded.
int dlclose(void*) { return 0; }
}
