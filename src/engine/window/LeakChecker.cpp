// What the leak checker of the builds with sanitizers has to overlook.

#if __has_feature(address_sanitizer)
// The font library keeps what it has read until the process ends, where the checker can't see it. SDL loses a
// little of what it takes from D-Bus when it looks for the desktop, and so do some graphics drivers.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig\nleak:libdbus-1\nleak:libGLX_mesa\nleak:swrast_dri\nleak:libgallium\n";
}
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
#endif
