// The address sanitizer asks a program for its defaults by this name. Long allocation stacks and a large store
// of freed memory take a third of the tests' time; ASAN_OPTIONS brings them back for a fault that hides.
extern "C" __attribute__((visibility("default"))) const char *__asan_default_options()
{
    return "malloc_context_size=5:quarantine_size_mb=16";
}

// What the system's fonts keep until the end of the process is not ours to free.
extern "C" __attribute__((visibility("default"))) const char *__lsan_default_suppressions()
{
    return "leak:libfontconfig";
}
