#pragma once

// Notes for the build tool that reads the headers; the compiler sees nothing.
//   REFL(noslot)  before a method, or after "class": scripts can't replace it
//   REFL(hidden)  before a method or field, or after "class": not in the registry
#ifdef REFLECT_TOOL
#define REFL(mark) __attribute__((annotate("refl:" #mark)))
#else
#define REFL(mark)
#endif
