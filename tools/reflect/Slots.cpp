/*
 * Inserts a test of a slot into the bodies of patchable methods, so that a set slot is entered
 * before the method's own code, or at the end of a constructor. AddMethod finds the body, asks
 * Reason whether it can take a slot, and queues the insertions. AddNew does the like for a class
 * through an extra member. Offsets refer to the unchanged text, and Result applies the insertions
 * at the end. KeyOf and the slot names are shared with RegistryWriter, so both sides must keep
 * deriving them the same way.
 */
#include "Slots.h"

#include <algorithm>

namespace {

// Whether an argument is passed in a register. The slot then gets a copy: taking the argument's own address
// would force every call to store it.
bool IsCopied(CXType type) {
    switch (clang_getCanonicalType(type).kind) {
    case CXType_LValueReference:
    // The address taken is then that of the object referred to.
    case CXType_RValueReference: return false;
    // Other records are used in place, since copying one would run its copy constructor, or not
    // compile for a type that can only be moved.
    case CXType_Record: return clang_isPODType(type) != 0;
    default: return true;
    }
}

// "size_" and "box.width" pass, while "items.size()" fails on its parentheses and an empty text
// fails too.
bool IsPlainMember(std::string_view expression) {
    return !expression.empty() && std::all_of(expression.begin(), expression.end(), [](char c) {
        return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '.';
    });
}

} // namespace

bool IsMethod(CXCursor cursor) {
    switch (clang_getCursorKind(cursor)) {
    case CXCursor_CXXMethod:
    case CXCursor_Constructor:
    case CXCursor_Destructor:
    case CXCursor_ConversionFunction: return true;
    // A function template can also stand outside a class, so its parent decides.
    case CXCursor_FunctionTemplate: return IsClass(clang_getCursorSemanticParent(cursor));
    default: return false;
    }
}

// Overloads are told apart by how many members of the same kind and name the class declares ahead
// of this one. A third Set has two ahead of it. Moving overloads around in the class therefore
// changes their keys.
MethodKey KeyOf(CXCursor method) {
    const CXCursor owner = clang_getCursorSemanticParent(method);
    MethodKey key;
    key.className = Joined(PathOf(owner), ".");
    key.name = clang_getCursorKind(method) == CXCursor_Constructor ? "new" : Name(method);
    // The method may be given by its definition outside the class, so canonical cursors are
    // compared.
    const CXCursor wanted = clang_getCanonicalCursor(method);
    CXCursor definition = clang_getCursorDefinition(owner);
    // Without a definition, the declaration at hand is searched.
    if (clang_Cursor_isNull(definition)) definition = owner;
    for (CXCursor child : Children(definition)) {
        if (clang_equalCursors(clang_getCanonicalCursor(child), wanted)) break;
        if (clang_getCursorKind(child) == clang_getCursorKind(method) && Name(child) == Name(method))
            ++key.overload;
    }
    return key;
}

// The mangled name keeps overloads apart: "_ZN1A3GetEv" gives "slot_ZN1A3GetEv".
std::string SlotName(CXCursor method) { return "slot" + Text(clang_Cursor_getMangling(method)); }

std::string SlotNameOfNew(CXCursor classCursor) { return "slot_new_" + Joined(PathOf(classCursor), "_"); }

std::string Omissions::Text() const {
    std::string text;
    for (const auto& [name, reason] : reasons)
        text += name + "\t" + reason + "\n";
    return text;
}

// The parameter has been moved from when "insertions" is made, so that one reads the member. This
// relies on "text" being declared ahead of "insertions" in the class.
SlotWriter::SlotWriter(std::string text, const std::string& shownName, Place place, const PatchSet& patchable,
                       Omissions& omissions)
    : text(std::move(text)),
      place(place),
      patchable(patchable),
      omissions(omissions),
      insertions(this->text, shownName) {}

// Returns the first reason against a slot, or an empty text if the method can have one.
std::string SlotWriter::Reason(CXCursor method, const Body& body) const {
    const CXCursorKind kind = clang_getCursorKind(method);
    if (kind == CXCursor_Destructor) return "destructor";
    const CXCursor owner = clang_getCursorSemanticParent(method);
    if (IsTemplate(method)) return "template";
    if (Name(method).starts_with("operator")) return "operator";
    const std::vector<std::string> path = PathOf(owner);
    if (std::find(path.begin(), path.end(), "") != path.end())
        return "class without a name or in a namespace without one";
    if (HasMarker(clang_getCanonicalCursor(method), "noslot") || HasMarker(owner, "noslot")) return "marked";
    if (clang_Cursor_isVariadic(method)) return "variadic";
    if (kind != CXCursor_Constructor && clang_getCursorResultType(method).kind == CXType_Auto)
        return "deduced result";
    if (StartOf(method).isMacro || EndOf(method).isMacro) return "written by a macro";
    // clang reads on into the bodies of constexpr functions, so the extent of these ends behind the body.
    const Spot start = StartOf(method);
    const std::string_view head =
        std::string_view(text).substr(start.offset, EndOf(method).offset - start.offset);
    // The keyword counts only ahead of the first parenthesis, so that a word in the parameters or
    // the body isn't mistaken for it. In "constexpr int Size()" it is at 0 and the parenthesis at
    // 18.
    if (const std::size_t at = head.find("consteval"); at != head.npos && at < head.find('('))
        return "constexpr";
    if (const std::size_t at = head.find("constexpr"); at != head.npos && at < head.find('('))
        return "constexpr";
    if (body.kind == Body::Kind::Try) return "its body is a try block";
    if (body.close == 0) return "the end of its body wasn't found";
    if (kind == CXCursor_Constructor && body.hasConditions) return "conditional compilation in a constructor";
    // The inserted code ends in a bare "co_return;", which can't deliver a value.
    if (body.isCoroutine && Canonical(clang_getCursorResultType(method)) != "Engine::Routine")
        return "coroutine with a value";
    if (!body.isCoroutine && kind != CXCursor_Constructor &&
        Canonical(clang_getCursorResultType(method)) == "Engine::Routine")
        return "routine of another method";
    // A getter such as "return count_;" is left out in a header only. The same method in a source
    // file gets a slot.
    if (place == Place::Header && !clang_CXXMethod_isVirtual(method) &&
        clang_Cursor_getNumArguments(method) == 0 && IsPlainMember(body.onlyReturn))
        return "plain accessor";
    return {};
}

// Names every parameter and gives the code that gathers their addresses in "refl_a".
std::string SlotWriter::Arguments(CXCursor method) {
    const int count = clang_Cursor_getNumArguments(method);
    // AddMethod takes the empty text as a sign to pass nullptr instead of "refl_a".
    if (count <= 0) return {};
    std::string copies, addresses;
    for (int i = 0; i < count; ++i) {
        const CXCursor parameter = clang_Cursor_getArgument(method, static_cast<unsigned>(i));
        std::string name = Name(parameter);
        // An argument without a name can't be referred to, so "int" as the first parameter becomes
        // "int refl_p0". This changes the text, so the method must already be sure to get its
        // slot.
        if (name.empty()) {
            name = "refl_p" + std::to_string(i);
            insertions.Add(SpotOf(clang_getCursorLocation(parameter)).offset, " " + name, true);
        }
        if (IsCopied(clang_getCursorType(parameter))) {
            const std::string copy = "refl_c" + std::to_string(i);
            copies += "auto " + copy + " = " + name + "; ";
            name = copy;
        }
        // For Set(int value) the result is "auto refl_c0 = value; void* const refl_a[] =
        // {(void*)__builtin_addressof(refl_c0)}; ". The builtin ignores an overloaded "&", and the
        // cast drops const.
        addresses += (i ? ", " : "") + ("(void*)__builtin_addressof(" + name + ")");
    }
    return copies + "void* const refl_a[] = {" + addresses + "}; ";
}

void SlotWriter::AddMethod(CXCursor method) {
    const CXCursor owner = clang_getCursorSemanticParent(method);
    if (!IsClass(owner) && clang_getCursorKind(owner) != CXCursor_ClassTemplate) return;
    if (!patchable.Contains(owner) || clang_CXXMethod_isDeleted(method)) return;
    // There is no body to insert into. Only a default constructor is reported.
    if (clang_CXXMethod_isDefaulted(method)) {
        if (clang_CXXConstructor_isDefaultConstructor(method)) omissions.Add(KeyOf(method).Text(), kNoBody);
        return;
    }
    Body body = FindBody(text, EndOf(method).offset);
    const bool readBody = clang_isCursorDefinition(method); // then the extent holds the body
    if (body.kind == Body::Kind::None && !readBody) return;
    const std::string reason =
        readBody && !IsTemplate(method) ? "constexpr or deduced result" : Reason(method, body);
    if (!reason.empty()) {
        omissions.Add(KeyOf(method).Text(), reason);
        return;
    }

    const CXCursorKind kind = clang_getCursorKind(method);
    const std::string slot = SlotName(method);
    const std::string self = clang_CXXMethod_isStatic(method) ? "nullptr" : "this";
    const std::string arguments = Arguments(method);
    const int noexceptKind = clang_getCursorExceptionSpecificationType(method);
    // Functions that promise not to throw enter through EnterQuietly.
    const bool isQuiet = noexceptKind == CXCursor_ExceptionSpecificationKind_BasicNoexcept ||
                         noexceptKind == CXCursor_ExceptionSpecificationKind_ComputedNoexcept ||
                         noexceptKind == CXCursor_ExceptionSpecificationKind_DynamicNone ||
                         noexceptKind == CXCursor_ExceptionSpecificationKind_NoThrow;
    const std::string enter = std::string("::Engine::Reflect::") + (isQuiet ? "EnterQuietly" : "Enter") +
                              "(::" + slot + ", " + self + ", " + (arguments.empty() ? "nullptr" : "refl_a") +
                              ")";
    // The brace opened here stays open, and each branch below has to close it.
    const std::string test = " if (::" + slot + ") [[unlikely]] { " + arguments;
    if (kind == CXCursor_Constructor) {
        // A return would jump past code at the closing brace. So the entry is handed as a lambda
        // to an object made at the top of the body.
        if (body.hasReturn)
            insertions.Add(body.open + 1,
                           " const ::Engine::Reflect::AtEnd refl_e([&] {" + test + enter + "; } });");
        else
            insertions.Add(body.close, test + enter + "; }");
    } else if (body.isCoroutine) {
        // The routine that the patch goes on with, if any.
        insertions.Add(body.open + 1,
                       test + "if (void* refl_r = " + enter +
                           ") { if (auto* refl_w = ::Engine::Reflect::Take<::Engine::Routine*>(refl_r)) "
                           "co_await static_cast<::Engine::Routine&&>(*refl_w); co_return; } }");
    } else {
        // A null from the entry lets the method's own body run. Otherwise the result is taken from
        // the pointer and returned.
        const std::string result = Written(clang_getCursorResultType(method));
        insertions.Add(body.open + 1, test + "if (void* refl_r = " + enter +
                                          ") return ::Engine::Reflect::Take<" + result + ">(refl_r); }");
    }
    slots.push_back(slot);
}

void SlotWriter::AddNew(CXCursor classCursor) {
    if (StartOf(classCursor).isMacro || HasMarker(classCursor, "noslot")) return;
    const std::size_t close = EndOf(classCursor).offset - 1;
    // The extent of a class ends right behind its closing brace. If something else is found there,
    // the class is left as it is.
    if (close >= text.size() || text[close] != '}') return;
    const std::string slot = SlotNameOfNew(classCursor);
    // As the last member it is initialized after the class's other fields. The attribute lets it
    // take up no space if its type is empty.
    insertions.Add(close,
                   " public: [[no_unique_address]] ::Engine::Reflect::AtNew refl_new{::" + slot + ", this};");
    slots.push_back(slot);
}

std::string SlotWriter::Result() const {
    std::string head;
    if (!slots.empty()) {
        head = "#include \"engine/reflect/Slot.h\"\n";
        // A header can be included many times, so it only declares its slots, while a source
        // defines them.
        for (const std::string& slot : slots)
            head += place == Place::Header ? "extern ::Engine::Reflect::Slot " + slot + ";\n"
                                           : "constinit ::Engine::Reflect::Slot " + slot + ";\n";
    }
    return insertions.Apply(head);
}
