#include <algorithm>
#include <filesystem>
#include <iostream>
#include <map>
#include <set>
#include <stdexcept>

#include "Ast.h"
#include "PatchSet.h"
#include "RegistryWriter.h"
#include "Slots.h"
#include "Text.h"

// Makes the class registry and the patch slots out of the sources:
//   refgen pch --root DIR --out FILE HEADER
//   refgen module --root DIR --name NAME --out FILE --libraries PCH [--copies DIR --patchable FILE] HEADERS
//   refgen patch --root DIR --copies DIR --patchable FILE --libraries PCH --common PCH SOURCES
// Clang's flags follow each behind "--". What can't be handled never stops the build: it gets no slot or no
// entry, and the reason goes to OUTPUT.omitted. The files that were read go to the first OUTPUT.d.
namespace {

namespace fs = std::filesystem;

struct Options {
    std::map<std::string, std::string> named;
    std::vector<std::string> files, flags;

    Options(int count, char** words) {
        int i = 2;
        for (; i < count && std::string(words[i]) != "--"; ++i) {
            const std::string word = words[i];
            if (word.starts_with("--") && i + 1 < count)
                named[word.substr(2)] = words[++i];
            else
                files.push_back(word);
        }
        for (++i; i < count; ++i)
            if (*words[i]) flags.push_back(words[i]);
    }
    const std::string& operator[](const std::string& name) const {
        const auto found = named.find(name);
        if (found == named.end()) throw std::runtime_error("refgen: --" + name + " is missing");
        return found->second;
    }
    bool Has(const std::string& name) const { return named.contains(name); }
    std::string Root() const { return fs::canonical((*this)["root"]).string() + "/"; }
    // The flags, and the precompiled header that this option names.
    std::vector<std::string> FlagsWith(const std::string& name) const {
        std::vector<std::string> all = flags;
        all.insert(all.end(), {"-include-pch", (*this)[name]});
        return all;
    }
};

// As the compiler, which runs in the same directory, shall name the file: the copies are then the same in
// every checkout.
std::string Shown(const fs::path& file) { return fs::relative(file).string(); }

void WriteDependencies(const std::string& output, const std::set<std::string>& files,
                       const std::string& root) {
    std::string text = output + ":";
    for (const std::string& file : files) {
        if (!file.starts_with(root)) continue;
        text += " \\\n  ";
        for (const char c : file)
            text += c == ' ' ? "\\ " : std::string(1, c);
    }
    WriteText(output + ".d", text + "\n");
}

// Calls "visit" for every declaration at namespace or class level.
template <class Visit>
void Walk(CXCursor cursor, const Visit& visit) {
    for (CXCursor child : Children(cursor)) {
        if (!visit(child)) continue;
        const CXCursorKind kind = clang_getCursorKind(child);
        if (kind == CXCursor_Namespace || kind == CXCursor_LinkageSpec || kind == CXCursor_UnexposedDecl ||
            (IsClass(child) && clang_isCursorDefinition(child)))
            Walk(child, visit);
    }
}

bool HasVirtual(CXCursor definition) {
    for (CXCursor child : Children(definition)) {
        if (clang_CXXMethod_isVirtual(child)) return true;
        if (clang_getCursorKind(child) != CXCursor_CXXBaseSpecifier) continue;
        const CXCursor base = clang_getCursorDefinition(clang_getTypeDeclaration(clang_getCursorType(child)));
        if (!clang_Cursor_isNull(base) && HasVirtual(base)) return true;
    }
    return false;
}

bool HasConstructor(CXCursor definition) {
    for (CXCursor child : Children(definition))
        if (clang_getCursorKind(child) == CXCursor_Constructor) return true;
    return false;
}

int MakePch(const Options& options) {
    std::vector<std::string> flags = options.flags;
    flags.insert(flags.end(), {"-x", "c++-header"});
    const Unit unit(options.files.at(0), nullptr, flags);
    for (const Unit::Error& error : unit.Errors())
        std::cerr << error.text << "\n";
    if (!unit.Errors().empty() || !unit.Save(options["out"])) return 1;
    WriteDependencies(options["out"], unit.Files(), options.Root());
    return 0;
}

int MakeModule(const Options& options) {
    const std::string root = options.Root();
    const std::string out = options["out"];
    const bool hasSlots = options.Has("copies");
    std::vector<std::string> headers;
    for (const std::string& file : options.files)
        headers.push_back(fs::canonical(file).string());
    const auto includes = [&](const std::vector<std::string>& files) {
        std::vector<std::string> names;
        for (const std::string& file : files)
            names.push_back(file.substr(root.size()));
        return names;
    };
    const auto read = [&](const std::vector<std::string>& files) {
        std::string text;
        for (const std::string& name : includes(files))
            text += "#include \"" + name + "\"\n";
        return std::make_unique<Unit>("module.cpp", &text, options.FlagsWith("libraries"));
    };

    Omissions omissions;
    std::unique_ptr<Unit> unit = read(headers);
    std::set<std::string> files = unit->Files();
    std::vector<std::string> good = headers;
    if (!unit->Errors().empty()) {
        // The compiler reports a faulty header as well. The others still get their entries.
        good.clear();
        for (const std::string& header : headers) {
            const std::unique_ptr<Unit> alone = read({header});
            files.merge(alone->Files()); // a change in any of them may mend the header
            const std::vector<Unit::Error> errors = alone->Errors();
            if (errors.empty()) {
                good.push_back(header);
                continue;
            }
            std::cerr << errors.front().text << "\nrefgen: left out " << header << "\n";
            omissions.Add(header.substr(root.size()), "clang can't read it: " + errors.front().text);
        }
        unit = read(good);
    }

    const PatchSet patchable = hasSlots ? PatchSet(options["patchable"]) : PatchSet();
    std::map<std::string, SlotWriter> copies;
    if (hasSlots)
        for (const std::string& header : headers)
            copies.try_emplace(header, ReadText(header), Shown(header), SlotWriter::Place::Header, patchable,
                               omissions);

    RegistryWriter registry(patchable, omissions);
    const std::set<std::string> own(good.begin(), good.end());
    std::vector<CXCursor> classes;
    Walk(unit->Root(), [&](CXCursor cursor) {
        const CXCursorKind kind = clang_getCursorKind(cursor);
        const bool isDeclaration =
            IsClass(cursor) || kind == CXCursor_EnumDecl || IsMethod(cursor) || kind == CXCursor_Namespace;
        if (!isDeclaration) return kind == CXCursor_LinkageSpec || kind == CXCursor_UnexposedDecl;
        const std::string file = SpotOf(clang_getCursorLocation(cursor)).file;
        if (kind == CXCursor_Namespace) return file.starts_with(root);
        if (!own.contains(file)) return false;
        const auto copy = copies.find(file);
        if (IsClass(cursor) && clang_isCursorDefinition(cursor)) {
            classes.push_back(cursor);
            if (copy != copies.end() && patchable.Contains(cursor) && !IsTemplate(cursor) &&
                !HasConstructor(cursor) && HasVirtual(cursor))
                copy->second.AddNew(cursor);
        } else if (kind == CXCursor_EnumDecl && clang_isCursorDefinition(cursor)) {
            registry.AddEnumeration(cursor);
        } else if (copy != copies.end() && IsMethod(cursor)) {
            copy->second.AddMethod(cursor);
        }
        return true;
    });
    for (const auto& [header, copy] : copies)
        for (const std::string& slot : copy.Slots())
            registry.DefineSlot(slot);
    for (CXCursor cursor : classes)
        registry.AddClass(cursor);

    for (const auto& [header, copy] : copies)
        WriteText(fs::path(options["copies"]) / header.substr(root.size()), copy.Result());
    WriteText(out, registry.Result(options["name"], includes(good)));
    WriteText(out + ".omitted", omissions.Text());
    WriteDependencies(out, files, root);
    return 0;
}

// With the common headers precompiled, a source is read several times as fast. But it then meets names that
// it doesn't include and that may clash with its own, so an error counts only when it is there without them
// too.
std::unique_ptr<Unit> ReadSource(const std::string& source, const Options& options) {
    auto unit = std::make_unique<Unit>(source, nullptr, options.FlagsWith("common"));
    if (unit->Errors().empty()) return unit;
    return std::make_unique<Unit>(source, nullptr, options.FlagsWith("libraries"));
}

// Reads all sources as one, since neighbours include much the same; none when their names clash.
std::unique_ptr<Unit> ReadTogether(const Options& options) {
    std::string text;
    for (const std::string& file : options.files)
        text += "#include \"" + fs::canonical(file).string() + "\"\n";
    auto unit = std::make_unique<Unit>("sources.cpp", &text, options.FlagsWith("common"));
    if (!unit->Errors().empty()) unit.reset();
    return unit;
}

int PatchSources(const Options& options) {
    const std::string root = options.Root();
    const PatchSet patchable(options["patchable"]);
    std::unique_ptr<Unit> unit = ReadTogether(options);
    const bool isShared = unit != nullptr;
    std::set<std::string> read;
    std::string firstOut;
    for (const std::string& file : options.files) {
        const std::string source = fs::canonical(file).string();
        const std::string out = options["copies"] + "/" + source.substr(root.size());
        if (firstOut.empty()) firstOut = out;
        Omissions omissions;
        SlotWriter copy(ReadText(source), Shown(source), SlotWriter::Place::Source, patchable, omissions);
        if (!isShared) unit = ReadSource(source, options);
        const std::vector<Unit::Error> errors = unit->Errors();
        if (errors.empty()) {
            Walk(unit->Root(), [&](CXCursor cursor) {
                if (SpotOf(clang_getCursorLocation(cursor)).file != source) return false;
                if (IsMethod(cursor)) copy.AddMethod(cursor);
                return true;
            });
        } else {
            std::cerr << errors.front().text << "\n";
            omissions.Add(source.substr(root.size()), "clang can't read it: " + errors.front().text);
        }
        WriteText(out, copy.Result());
        WriteText(out + ".omitted", omissions.Text());
        read.merge(unit->Files());
    }
    WriteDependencies(firstOut, read, root);
    return 0;
}

} // namespace

int main(int count, char** words) {
    try {
        const std::string stage = count > 1 ? words[1] : "";
        const Options options(count, words);
        if (stage == "pch") return MakePch(options);
        if (stage == "module") return MakeModule(options);
        if (stage == "patch") return PatchSources(options);
        std::cerr << "refgen: pch, module or patch expected\n";
    } catch (const std::exception& error) {
        std::cerr << "refgen: " << error.what() << "\n";
    }
    return 1;
}
