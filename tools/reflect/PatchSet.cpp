/*
 * Reads a list of namespaces and classes, and answers whether a class is covered by its own dotted
 * name or by the namespace right around it.
 */
#include "PatchSet.h"

#include <sstream>
#include <stdexcept>

#include "Text.h"

PatchSet::PatchSet(const std::string& file) {
    std::istringstream lines(ReadText(file));
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        // Without a '#', find gives npos and the whole line is kept. A blank or comment line is
        // skipped but still counted.
        std::istringstream words(line.substr(0, line.find('#')));
        std::string kind, name, rest;
        if (!(words >> kind)) continue;
        words >> name >> rest;
        std::set<std::string>* list = kind == "namespace" ? &namespaces
                                      : kind == "class"   ? &classes
                                                          : nullptr;
        if (!list || name.empty() || !rest.empty())
            throw std::runtime_error(file + ":" + std::to_string(number) +
                                     ": expected: namespace|class NAME");
        list->insert(name);
    }
}

bool PatchSet::Contains(CXCursor classCursor) const {
    // A class inside a class goes with the outermost one.
    for (CXCursor parent = clang_getCursorSemanticParent(classCursor); IsClass(parent);
         parent = clang_getCursorSemanticParent(parent))
        classCursor = parent;
    const std::string name = Joined(PathOf(classCursor), ".");
    if (classes.contains(name)) return true;
    // For "A.B.C" the set has to hold "A.B", as "A" alone doesn't match. Without a dot, only the
    // class's own name counts.
    const std::size_t dot = name.rfind('.');
    return dot != name.npos && namespaces.contains(name.substr(0, dot));
}
