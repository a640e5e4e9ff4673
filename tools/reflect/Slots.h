#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Ast.h"
#include "PatchSet.h"
#include "Text.h"

// How scripts address a method: the "overload" counts the methods of one name in their class.
struct MethodKey {
    std::string className, name;
    int overload = 0;
    std::string Text() const { return className + "." + name + "#" + std::to_string(overload); }
};
MethodKey KeyOf(CXCursor method);

// Whatever has a body in a class: methods, constructors, destructors, operators and templates of them.
bool IsMethod(CXCursor cursor);

// The variable that holds a method's slot; the same from the header and from the source file.
std::string SlotName(CXCursor method);
// The slot's variable for a class without a constructor of its own.
std::string SlotNameOfNew(CXCursor classCursor);

// Why a constructor that the compiler writes has no slot.
inline constexpr std::string_view kNoBody = "constructor without a body";

// What got no slot or isn't in the registry, and why.
class Omissions {
public:
    void Add(const std::string& name, std::string_view reason) { reasons[name] = reason; }
    std::string Text() const;

private:
    std::map<std::string, std::string> reasons;
};

// Puts the slots into the text of one file.
class SlotWriter {
public:
    enum class Place { Header, Source };

    SlotWriter(std::string text, const std::string& shownName, Place place, const PatchSet& patchable,
               Omissions& omissions);

    // "method" is a definition or declaration in this file. Without a body it gets no slot.
    void AddMethod(CXCursor method);
    // For a class with virtual methods and no constructor of its own.
    void AddNew(CXCursor classCursor);

    // The whole text with its slots. A header only declares them; a source file defines them.
    std::string Result() const;
    const std::vector<std::string>& Slots() const { return slots; }

private:
    std::string Reason(CXCursor method, const Body& body) const;
    std::string Arguments(CXCursor method);

    std::string text;
    Place place;
    const PatchSet& patchable;
    Omissions& omissions;
    Insertions insertions;
    std::vector<std::string> slots;
};
