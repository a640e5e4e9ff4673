#pragma once

#include <string>
#include <vector>

#include "Ast.h"
#include "Fitness.h"
#include "Slots.h"

// Writes the source that registers the classes and enumerations of one directory.
class RegistryWriter {
public:
    RegistryWriter(const PatchSet& patchable, Omissions& omissions)
        : patchable(patchable),
          omissions(omissions) {}

    void AddClass(CXCursor definition);
    void AddEnumeration(CXCursor definition);
    // For slots that headers only declare, and for that of a class without a constructor of its own.
    void DefineSlot(const std::string& name) { ownSlots.push_back(name); }

    Fitness& Types() { return fitness; }
    // "name" is that of its namespace: registrations with different ones can be compiled as one.
    std::string Result(const std::string& name, const std::vector<std::string>& headers) const;

private:
    struct Member;
    struct MethodTable;

    std::vector<Member> MembersOf(CXCursor definition);
    std::string WhyOmitted(CXCursor method); // empty when it isn't omitted
    void AddConstructor(MethodTable& table, CXCursor method, int overload);
    void AddPlainConstructor(MethodTable& table, CXCursor definition);
    void AddMethod(MethodTable& table, const Member& member, int overload);
    std::string Methods(CXCursor definition, const std::string& index);
    std::string Fields(CXCursor definition, const std::string& index);
    std::string Bases(CXCursor definition, const std::string& index);
    static std::vector<CXType> ArgumentsOf(CXType type, const std::vector<CXType>& outer);
    static CXType Resolved(CXType type, const std::vector<CXType>& arguments);
    void FindBases(CXCursor definition, const std::vector<CXType>& arguments, std::vector<std::string>& names,
                   std::vector<CXCursor>* between = nullptr) const;
    bool CanCreate(CXCursor definition);
    std::string SlotOf(CXCursor method, const std::string& slot);
    std::string BodyOf(CXCursor method, const std::string& name);
    void MakeWeak(CXCursor cursor);

    const PatchSet& patchable;
    Omissions& omissions;
    Fitness fitness;
    int classCount = 0;
    std::string parts, classes, enumerationMembers, enumerations;
    int enumerationCount = 0;
    std::vector<std::string> weak, slots, ownSlots;
};
