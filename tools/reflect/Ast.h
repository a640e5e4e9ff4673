#pragma once

#include <set>
#include <string>
#include <vector>

#include <clang-c/Index.h>

// A thin layer over the C interface of libclang.

std::string Text(CXString text); // frees it, too
inline std::string Name(CXCursor cursor) { return Text(clang_getCursorSpelling(cursor)); }
inline std::string Written(CXType type) { return Text(clang_getTypeSpelling(type)); }
// The type with full names, as it can be written anywhere.
inline std::string Canonical(CXType type) { return Written(clang_getCanonicalType(type)); }

std::vector<CXCursor> Children(CXCursor cursor);

struct Spot {
    std::string file; // canonical path; empty when there is no file
    unsigned offset = 0;
    bool isMacro = false; // comes out of a macro, so there is no such text in the file
};
Spot SpotOf(CXSourceLocation location);
inline Spot StartOf(CXCursor cursor) { return SpotOf(clang_getRangeStart(clang_getCursorExtent(cursor))); }
inline Spot EndOf(CXCursor cursor) { return SpotOf(clang_getRangeEnd(clang_getCursorExtent(cursor))); }

// The namespaces and classes around a declaration and its own name, outermost first. A namespace without a
// name gives an empty one, inline ones are left out.
std::vector<std::string> PathOf(CXCursor cursor);
std::string Joined(const std::vector<std::string>& names, std::string_view sign);

bool IsClass(CXCursor cursor);
inline bool IsPublic(CXCursor member) { return clang_getCXXAccessSpecifier(member) == CX_CXXPublic; }
bool IsTemplate(CXCursor cursor);                         // or something inside a template
bool HasMarker(CXCursor cursor, std::string_view marker); // REFL(marker)

// What clang read from one source or from a few headers together. Bodies are skipped: only declarations count
// here, and the compiler looks at the bodies anyway.
class Unit {
public:
    // "text" stands for the content of the file, which needn't be there.
    Unit(const std::string& file, const std::string* text, const std::vector<std::string>& flags);
    ~Unit();
    Unit(const Unit&) = delete;
    Unit& operator=(const Unit&) = delete;

    // Its children are what was read here, without the declarations of a precompiled header.
    CXCursor Root() const { return clang_getTranslationUnitCursor(unit); }
    struct Error {
        std::string file, text; // text with file, line and column before it
    };
    std::vector<Error> Errors() const;
    // Canonical paths of everything that was read.
    std::set<std::string> Files() const;
    bool Save(const std::string& file) const;

private:
    CXIndex index;
    CXTranslationUnit unit = nullptr;
};
