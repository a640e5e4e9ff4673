/*
 * Parses C++ sources through libclang and answers questions about the declarations found there. A
 * Unit owns the parsed source, and the free functions work on cursors and locations taken from it,
 * so these must not be used after the Unit is gone. Strings from clang pass through Text, which
 * copies and frees them. File names in spots, errors and file lists pass through RealPath, so they
 * can be compared with each other.
 */
#include "Ast.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <stdexcept>

namespace {

// A location without a file, such as that of a built-in declaration, gives an empty path.
std::string RealPath(CXFile file) {
    if (!file) return {};
    // This is asked for every declaration, so the answers are kept, by clang's name for the file.
    static std::map<std::string, std::string> known;
    const std::string name = Text(clang_getFileName(file));
    const auto found = known.find(name);
    if (found != known.end()) return found->second;
    std::error_code error;
    // Resolves links and "..", so a header reached by two include paths has one name. A file that
    // exists only as text in memory has no canonical path and keeps the name clang gave it.
    const std::filesystem::path path = std::filesystem::canonical(name, error);
    return known[name] = error ? name : path.string();
}

} // namespace

// The copy must be made before the string is disposed of, as the content belongs to clang. The
// caller must not use the CXString afterwards.
std::string Text(CXString text) {
    const char* content = clang_getCString(text);
    std::string result = content ? content : "";
    clang_disposeString(text);
    return result;
}

// Gives direct children only, because the visitor continues without descending. The lambda
// captures nothing, as a C callback requires, and gets the list through the client data.
std::vector<CXCursor> Children(CXCursor cursor) {
    std::vector<CXCursor> children;
    clang_visitChildren(
        cursor,
        [](CXCursor child, CXCursor, CXClientData list) {
            static_cast<std::vector<CXCursor>*>(list)->push_back(child);
            return CXChildVisit_Continue;
        },
        &children);
    return children;
}

// The expansion location is where a macro is used, the spelling location where its text stands. A
// macro used at offset 500 and defined at 40 gives two offsets. The files are compared too, since
// offsets in different files may happen to be equal.
Spot SpotOf(CXSourceLocation location) {
    CXFile file, spelled;
    Spot spot;
    unsigned offset;
    clang_getExpansionLocation(location, &file, nullptr, nullptr, &spot.offset);
    clang_getSpellingLocation(location, &spelled, nullptr, nullptr, &offset);
    spot.file = RealPath(file);
    spot.isMacro = offset != spot.offset || !clang_File_isEqual(file, spelled);
    return spot;
}

// Follows semantic parents, so a member defined outside its class still gets the class in its
// path. Extern "C" blocks are left out like inline namespaces.
std::vector<std::string> PathOf(CXCursor cursor) {
    std::vector<std::string> names;
    for (; !clang_Cursor_isNull(cursor) && clang_getCursorKind(cursor) != CXCursor_TranslationUnit;
         cursor = clang_getCursorSemanticParent(cursor)) {
        if (clang_getCursorKind(cursor) == CXCursor_Namespace && clang_Cursor_isInlineNamespace(cursor))
            continue;
        if (clang_getCursorKind(cursor) == CXCursor_LinkageSpec) continue;
        names.push_back(clang_Cursor_isAnonymous(cursor) ? "" : Name(cursor));
    }
    std::reverse(names.begin(), names.end());
    return names;
}

// The sign is left out only while the text is still empty. With "::", an empty name in front
// vanishes, while "N", "", "A" become "N::::A".
std::string Joined(const std::vector<std::string>& names, std::string_view sign) {
    std::string text;
    for (const std::string& name : names) {
        if (!text.empty()) text += sign;
        text += name;
    }
    return text;
}

bool IsClass(CXCursor cursor) {
    const CXCursorKind kind = clang_getCursorKind(cursor);
    return kind == CXCursor_ClassDecl || kind == CXCursor_StructDecl;
}

// Climbs from the declaration to the nearest namespace, so a plain method of a class template
// counts as well. Full specializations count too, through the template they specialize.
bool IsTemplate(CXCursor cursor) {
    for (; !clang_Cursor_isNull(cursor); cursor = clang_getCursorSemanticParent(cursor)) {
        const CXCursorKind kind = clang_getCursorKind(cursor);
        if (kind == CXCursor_TranslationUnit || kind == CXCursor_Namespace) return false;
        if (kind == CXCursor_FunctionTemplate || kind == CXCursor_ClassTemplate ||
            kind == CXCursor_ClassTemplatePartialSpecialization ||
            !clang_Cursor_isNull(clang_getSpecializedCursorTemplate(cursor)))
            return true;
    }
    return false;
}

bool HasMarker(CXCursor cursor, std::string_view marker) {
    // The marker is looked for among the declaration's own annotations, not those of its members:
    // "x" matches an annotation "refl:x".
    for (CXCursor child : Children(cursor))
        if (clang_getCursorKind(child) == CXCursor_AnnotateAttr &&
            Name(child) == "refl:" + std::string(marker))
            return true;
    return false;
}

// Errors in the source don't make this throw, they are kept for Errors(). KeepGoing lets clang
// read on after a fatal one, such as an include it can't find.
Unit::Unit(const std::string& file, const std::string* text, const std::vector<std::string>& flags)
    : index(clang_createIndex(/*excludeDeclarationsFromPCH=*/1, 0)) {
    std::vector<const char*> arguments;
    for (const std::string& flag : flags)
        arguments.push_back(flag.c_str());
    // Without a text the count of unsaved files is 0, so clang ignores this entry and reads the
    // file from the disk.
    CXUnsavedFile unsaved{file.c_str(), text ? text->data() : nullptr, text ? text->size() : 0};
    const CXErrorCode error = clang_parseTranslationUnit2(
        index, file.c_str(), arguments.data(), static_cast<int>(arguments.size()), &unsaved, text ? 1 : 0,
        CXTranslationUnit_SkipFunctionBodies | CXTranslationUnit_KeepGoing, &unit);
    // The destructor doesn't run when a constructor throws, so the index has to be freed here.
    if (error != CXError_Success || !unit) {
        clang_disposeIndex(index);
        throw std::runtime_error("clang can't read " + file);
    }
}

// The unit was made in the index, so it has to go first.
Unit::~Unit() {
    clang_disposeTranslationUnit(unit);
    clang_disposeIndex(index);
}

std::vector<Unit::Error> Unit::Errors() const {
    std::vector<Error> errors;
    for (unsigned i = 0; i < clang_getNumDiagnostics(unit); ++i) {
        CXDiagnostic diagnostic = clang_getDiagnostic(unit, i);
        // Fatal errors rank above plain ones and are taken too, warnings and notes are not.
        if (clang_getDiagnosticSeverity(diagnostic) >= CXDiagnostic_Error) {
            const Spot spot = SpotOf(clang_getDiagnosticLocation(diagnostic));
            errors.push_back(
                {spot.file, Text(clang_formatDiagnostic(diagnostic, CXDiagnostic_DisplaySourceLocation |
                                                                        CXDiagnostic_DisplayColumn))});
        }
        clang_disposeDiagnostic(diagnostic);
    }
    return errors;
}

std::set<std::string> Unit::Files() const {
    std::set<std::string> files;
    clang_getInclusions(
        unit,
        [](CXFile file, CXSourceLocation*, unsigned, CXClientData list) {
            static_cast<std::set<std::string>*>(list)->insert(RealPath(file));
        },
        &files);
    return files;
}

bool Unit::Save(const std::string& file) const {
    return clang_saveTranslationUnit(unit, file.c_str(), CXSaveTranslationUnit_None) == CXSaveError_None;
}
