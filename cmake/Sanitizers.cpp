// Part of every program in sanitizer builds: what the graphics driver does wrong in its own threads and memory is not
// told.

extern "C" {

const char* __tsan_default_suppressions() { return "called_from_lib:swrast_dri.so\n"; }
const char* __lsan_default_suppressions() { return "leak:swrast_dri.so\n"; }

// Libraries stay loaded, so that their leaks can be told by name.
int dlclose(void*) { return 0; }
}
