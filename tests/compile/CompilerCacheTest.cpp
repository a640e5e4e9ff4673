/*
 * Builds and runs a tiny C program twice through tools/compile with one cache folder, while its
 * header changes during the first compile, and expects the newer value from the second.
 */
#include <cstdlib>

#include "engine/core/Files.h"
#include "engine/core/Format.h"
#include "fixtures/Paths.h"

using Engine::Files::Write;

// Somebody saves a header while the build still compiles what includes it.
TEST(CompilerCache, KeepsNothingThatWasCompiledFromAnOlderHeader) {
    const TemporaryFolder folder;
    Write(folder / "value.h", "#define VALUE 1\n");
    Write(folder / "main.c", "#include \"value.h\"\nint main() { return VALUE; }\n");
    // The first object is compiled with VALUE 1, but value.h already says 2 when the compiler
    // returns.
    Write(folder / "slow", "#!/bin/sh\n\"$@\" || exit\necho '#define VALUE 2' >value.h\n");
    Write(folder / "build",
          Engine::Format(R"(
        cd '{0}' && chmod +x slow
        export CCACHE_DIR=$PWD/cache CCACHE_PREFIX=$PWD/slow
        for time in first second; do
            '{1}' clang-19 -MD -MF main.d -c main.c -o main.o || exit 3
        done
        clang-19 main.o -o main && ./main)",
                         folder.Path().string(), (ProjectDir() / "tools/compile").string()));
    const int status = std::system(("sh " + (folder / "build").string()).c_str());
    // A stale object would give 1, a failed compile 3.
    EXPECT_EQ(WEXITSTATUS(status), 2);
}
