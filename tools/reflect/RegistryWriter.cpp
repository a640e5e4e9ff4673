/*
 * Turns clang's cursors for classes and enumerations into the text of a C++ source. AddClass and
 * AddEnumeration append to shared strings, which Result then joins, so Result comes last. A number
 * ties the pieces of a class together: for class 0, C0 is the alias, b0, f0 and t0 are the tables
 * of bases, fields and methods, and classes[0] is the entry. Slots and weak symbols are gathered
 * while the tables are built. DefineSlot must be called before AddClass for the same class,
 * because the entry of a plain constructor depends on it.
 */
#include "RegistryWriter.h"

#include <algorithm>
#include <cstdio>

namespace {

// Nothing is escaped, so the text must hold no quotes or backslashes.
std::string Quoted(const std::string& text) { return "\"" + text + "\""; }
std::string Flag(bool on) { return on ? "true" : "false"; }

// The offset counts from the start of the file that holds the method, so "text" must be the
// content of that file.
bool IsInline(CXCursor method, const std::string& text) {
    return clang_Cursor_isFunctionInlined(method) ||
           FindBody(text, EndOf(method).offset).kind != Body::Kind::None;
}

bool IsConstructor(CXCursor method) { return clang_getCursorKind(method) == CXCursor_Constructor; }

// Whether the method is left out, since nobody calls it by name.
bool IsPassedOver(CXCursor method, const std::string& name) {
    return clang_CXXMethod_isDeleted(method) || name.starts_with("operator") ||
           clang_CXXConstructor_isCopyConstructor(method) || clang_CXXConstructor_isMoveConstructor(method) ||
           HasMarker(method, "hidden");
}

std::vector<CXType> ParametersOf(CXCursor method) {
    std::vector<CXType> types;
    // The count is negative for a cursor that isn't a function, and the list then stays empty.
    const int count = clang_Cursor_getNumArguments(method);
    for (int i = 0; i < count; ++i)
        types.push_back(clang_getCursorType(clang_Cursor_getArgument(method, static_cast<unsigned>(i))));
    return types;
}

} // namespace

struct RegistryWriter::Member {
    CXCursor cursor;
    std::string name;
    bool isAmbiguous; // "&Class::name" alone would not do
};

// The texts of which a class's table of methods is made.
struct RegistryWriter::MethodTable {
    std::string index, type; // of the class
    // The entries name the pointers and the bodies, so Methods writes these two out first.
    std::string pointers, bodies, entries;
    // Also the place of the next method. Each method adds one item to "bodies" and one to
    // "entries", so that the same place in both arrays belongs to the same method.
    int count = 0;
};

void RegistryWriter::MakeWeak(CXCursor cursor) {
    // A method that nobody has written yet must not keep the program from being linked.
    if (clang_getCursorKind(cursor) == CXCursor_Constructor ||
        clang_getCursorKind(cursor) == CXCursor_Destructor) {
        // One constructor or destructor can have several symbols, such as one for the complete
        // object and one for the base part, and each of them has to be weak.
        CXStringSet* names = clang_Cursor_getCXXManglings(cursor);
        if (!names) return;
        for (unsigned i = 0; i < names->Count; ++i)
            weak.push_back(clang_getCString(names->Strings[i]));
        // The names were copied into "weak" above, so the set can be freed here.
        clang_disposeStringSet(names);
        return;
    }
    const std::string name = Text(clang_Cursor_getMangling(cursor));
    // An empty name would leave a .weak directive without a symbol.
    if (!name.empty()) weak.push_back(name);
}

// Gives the slot's address as text and notes its name, so that Result declares it. The leading
// "::" is needed because slots are global while the tables stand in a nested namespace.
std::string RegistryWriter::SlotOf(CXCursor method, const std::string& slot) {
    const CXCursor owner = clang_getCursorSemanticParent(method);
    if (!patchable.Contains(owner)) return "nullptr";
    slots.push_back(slot);
    return "&::" + slot;
}

// A member pointer to a virtual method would lead to whatever overrides it. So the method's own body is found
// by its name for the linker.
std::string RegistryWriter::BodyOf(CXCursor method, const std::string& name) {
    // The char gets the method's mangled name as its symbol, so its address is where the method's
    // code starts. It goes into "parts" at once and so stands ahead of the table that refers to
    // it.
    parts +=
        "extern const char " + name + " __asm__(" + Quoted(Text(clang_Cursor_getMangling(method))) + ");\n";
    return "&" + name;
}

// Collects methods and constructors in the order of declaration. Destructors aren't listed, but
// their symbols are made weak on the way.
std::vector<RegistryWriter::Member> RegistryWriter::MembersOf(CXCursor definition) {
    std::vector<Member> members;
    std::vector<std::string> otherNames; // of templates and names taken from bases
    for (CXCursor child : Children(definition)) {
        const CXCursorKind kind = clang_getCursorKind(child);
        if (kind == CXCursor_CXXMethod || kind == CXCursor_Constructor)
            members.push_back({child, Name(child), false});
        else if (kind == CXCursor_FunctionTemplate || kind == CXCursor_UsingDeclaration)
            otherNames.push_back(Name(child));
        else if (kind == CXCursor_Destructor)
            MakeWeak(child);
    }
    // This needs a second pass, since a later member can make an earlier one ambiguous. The inner
    // count includes the member itself, hence "> 1": two methods named Get give 2 for both, while
    // a single Get beside a template named Get is caught by otherNames.
    for (Member& one : members)
        one.isAmbiguous = std::count(otherNames.begin(), otherNames.end(), one.name) > 0 ||
                          std::count_if(members.begin(), members.end(),
                                        [&](const Member& other) { return other.name == one.name; }) > 1;
    return members;
}

// The first reason found is the one reported.
std::string RegistryWriter::WhyOmitted(CXCursor method) {
    if (clang_Type_getCXXRefQualifier(clang_getCursorType(method)) == CXRefQualifier_RValue)
        return "for temporaries only";
    // A result that IsMoved accepts isn't put to Reason. AddMethod marks such a method with
    // "<true>" instead.
    if (!IsConstructor(method) && !fitness.IsMoved(clang_getCursorResultType(method)))
        if (std::string reason = fitness.Reason(clang_getCursorResultType(method)); !reason.empty())
            return reason;
    if (clang_Cursor_isVariadic(method)) return "variadic";
    for (const CXType& type : ParametersOf(method))
        if (std::string reason = fitness.Reason(type); !reason.empty()) return reason;
    return "";
}

void RegistryWriter::AddConstructor(MethodTable& table, CXCursor method, int overload) {
    ++table.count;
    std::string types;
    // Each type brings its own comma, so a constructor of class 0 that takes int and float gives
    // "R::New<C0, int, float>", and one without parameters "R::New<C0>".
    for (const CXType& type : ParametersOf(method))
        types += ", " + Canonical(type);
    table.entries += "    R::ConstructorOf(R::New<" + table.type + types + ">::info, " +
                     std::to_string(overload) + ", classes[" + table.index + "], " +
                     SlotOf(method, SlotName(method)) + "),\n";
    // Constructors have no entry in the table of bodies, but the place must be filled to keep
    // later numbers right.
    table.bodies += "nullptr, ";
}

// The constructor without arguments that the compiler writes.
void RegistryWriter::AddPlainConstructor(MethodTable& table, CXCursor definition) {
    ++table.count;
    // The slot exists only if DefineSlot has been told of it. A patchable class without one is
    // reported, and its entry gets nullptr.
    const bool hasSlot = std::count(ownSlots.begin(), ownSlots.end(), SlotNameOfNew(definition)) > 0;
    if (!hasSlot && patchable.Contains(definition))
        omissions.Add(Joined(PathOf(definition), ".") + ".new#0", kNoBody);
    table.entries += "    R::ConstructorOf(R::New<" + table.type + ">::info, 0, classes[" + table.index +
                     "], " + (hasSlot ? "&::" + SlotNameOfNew(definition) : "nullptr") + "),\n";
    table.bodies += "nullptr, ";
}

void RegistryWriter::AddMethod(MethodTable& table, const Member& member, int overload) {
    const CXCursor method = member.cursor;
    // The number is taken before the count goes up. The fourth item of class 0 gets "3", its
    // pointer is m0_3 and its body is found at d0[3].
    const std::string number = std::to_string(table.count++);
    const std::string pointer = "m" + table.index + "_" + number;
    std::string address = "&" + table.type + "::" + member.name;
    // The cast to the exact type picks one overload, which the bare address can't do.
    if (member.isAmbiguous)
        address = std::string("static_cast<R::") + (clang_CXXMethod_isStatic(method) ? "Static" : "Member") +
                  "<" + table.type + ", " + Canonical(clang_getCursorType(method)) + ">>(" + address + ")";
    table.pointers += "constexpr auto " + pointer + " = " + address + ";\n";
    const bool isVirtual = clang_CXXMethod_isVirtual(method) != 0;
    const bool isPure = clang_CXXMethod_isPureVirtual(method) != 0;
    // The own body is looked up just for virtual methods that aren't pure. The others put in
    // nullptr to keep their place.
    table.bodies += (isVirtual && !isPure ? BodyOf(method, "own" + pointer) : "nullptr") + ", ";
    table.entries += "    R::MethodOf(" + Quoted(member.name) + ", " + std::to_string(overload) +
                     ", classes[" + table.index + "], R::Sign" +
                     (fitness.IsMoved(clang_getCursorResultType(method)) ? "<true>(" : "(") + pointer +
                     "), &" + pointer + ", &d" + table.index + "[" + number + "], " +
                     SlotOf(method, SlotName(method)) + ", " +
                     (clang_CXXMethod_isStatic(method) ? "R::kStatic"
                      : isPure                         ? "R::kPure"
                      : isVirtual                      ? "R::kVirtual"
                                                       : "R::kPlain") +
                     "),\n";
}

// Writes the tables of a class and returns the name of the method table, or "{}" when there is
// nothing to list.
std::string RegistryWriter::Methods(CXCursor definition, const std::string& index) {
    MethodTable table{index, "C" + index};
    bool hasConstructor = false;
    for (const Member& member : MembersOf(definition)) {
        const CXCursor method = member.cursor;
        // Noted before anything is skipped: a deleted or hidden constructor also keeps the
        // compiler from writing the default one.
        hasConstructor |= IsConstructor(method);
        if (IsPassedOver(method, member.name)) continue;
        const MethodKey key = KeyOf(method);
        // Methods omitted for a reason are reported, while those passed over above leave no trace.
        if (const std::string reason = WhyOmitted(method); !reason.empty()) {
            omissions.Add(key.Text(), "not in the registry: " + reason);
            continue;
        }
        // Done only for methods that get an entry, as the entry is what refers to the symbol.
        MakeWeak(method);
        if (IsConstructor(method))
            AddConstructor(table, method, key.overload);
        else
            AddMethod(table, member, key.overload);
    }
    if (!hasConstructor && CanCreate(definition)) AddPlainConstructor(table, definition);
    // An array can't be empty, so no tables are written and the class entry gets "{}".
    if (table.count == 0) return "{}";
    parts += table.pointers;
    parts += "const void* const d" + index + "[] = {" + table.bodies + "};\n";
    parts += "constexpr R::Method t" + index + "[] = {\n" + table.entries + "};\n";
    return "t" + index;
}

std::string RegistryWriter::Fields(CXCursor definition, const std::string& index) {
    std::string entries, values;
    const std::string type = "C" + index;
    std::vector<CXCursor> members = Children(definition);
    std::vector<std::string> bases;
    std::vector<CXCursor> templates;
    FindBases(definition, {}, bases, &templates);
    // Fields of the templates between are appended behind the class's own members, and this count
    // tells the two apart later.
    const std::size_t ownCount = members.size();
    for (CXCursor base : templates)
        for (CXCursor child : Children(base))
            if (clang_getCursorKind(child) == CXCursor_FieldDecl) members.push_back(child);
    for (std::size_t i = 0; i < members.size(); ++i) {
        const CXCursor child = members[i];
        const bool isOwn = i < ownCount;
        const CXCursorKind kind = clang_getCursorKind(child);
        if ((kind != CXCursor_FieldDecl && kind != CXCursor_VarDecl) || HasMarker(child, "hidden")) continue;
        const std::string name = Name(child);
        const CXType written = clang_getCursorType(child);
        const CXTypeKind typeKind = clang_getCanonicalType(written).kind;
        // These have no fixed address or offset to record: offsetof doesn't work on a bit-field, a
        // thread-local variable has one address per thread, and a pointer to a reference doesn't
        // exist.
        if (name.empty() || clang_Cursor_isBitField(child) || clang_getCursorTLSKind(child) != CXTLS_None ||
            typeKind == CXType_LValueReference || typeKind == CXType_RValueReference)
            continue;
        const std::string member = type + "::" + name;
        // A field from a template may be written in terms of the template's parameters, so its
        // type isn't judged here. The decltype below gives the real one.
        const std::string open = !isOwn || (fitness.IsOpen(written) && fitness.Reason(written).empty())
                                     ? "typeOf"
                                     : "closedTypeOf";
        std::string place;
        if (kind == CXCursor_FieldDecl) {
            // A field is given by offset with a null address, a static member by offset 0 with its
            // address.
            place = "offsetof(" + type + ", " + name + "), nullptr";
        } else {
            // A constant with an initializer in the class may have no definition elsewhere, and
            // taking its address would then fail to link. Its value is copied instead: for kMax in
            // class 2 the text is "const auto v2_kMax = C2::kMax;" and the address is that of
            // v2_kMax.
            const bool isValue = clang_isConstQualifiedType(written) && typeKind != CXType_Record &&
                                 typeKind != CXType_ConstantArray &&
                                 !clang_Cursor_isNull(clang_Cursor_getVarDeclInitializer(child));
            if (isValue) {
                const std::string copy = "v" + index + "_" + name;
                values += "const auto " + copy + " = " + member + ";\n";
                place = "0, R::AddressOf(&" + copy + ")";
            } else {
                // The class only declares this member, so its definition may be missing at link
                // time.
                if (!clang_isCursorDefinition(child)) MakeWeak(child);
                place = "0, R::AddressOf(&" + member + ")";
            }
        }
        // The const is taken off the type and passed on as a flag of its own.
        entries += "    R::FieldOf(" + Quoted(name) + ", R::" + open + "<std::remove_cv_t<decltype(" +
                   member + ")>>, classes[" + index + "], " + place + ", " +
                   Flag(clang_isConstQualifiedType(written)) + ", " + Flag(IsPublic(child)) + "),\n";
    }
    if (entries.empty()) return "{}";
    // The copies go first, since the table takes their addresses.
    parts += values + "constexpr R::Field f" + index + "[] = {\n" + entries + "};\n";
    return "f" + index;
}

// The template's arguments, "outer" being those of the template in which the type is written.
std::vector<CXType> RegistryWriter::ArgumentsOf(CXType type, const std::vector<CXType>& outer) {
    std::vector<CXType> arguments;
    // Types that aren't template specializations give a negative count and so an empty list.
    for (int i = 0; i < clang_Type_getNumTemplateArguments(type); ++i)
        arguments.push_back(
            Resolved(clang_Type_getTemplateArgumentAsType(type, static_cast<unsigned>(i)), outer));
    return arguments;
}

// What a template's parameter stands for.
CXType RegistryWriter::Resolved(CXType type, const std::vector<CXType>& arguments) {
    const CXType whole = clang_getCanonicalType(type);
    std::size_t number = 0;
    // With the arguments {Foo, Bar}, "type-parameter-0-1" reads as number 1 and gives Bar. A
    // number beyond the arguments leaves the type as it is.
    if (std::sscanf(Text(clang_getTypeSpelling(whole)).c_str(), "type-parameter-0-%zu", &number) == 1 &&
        number < arguments.size())
        return arguments[number];
    return whole;
}

// A class template between two classes isn't in the registry. Its bases and fields then count as those of the
// derived class.
void RegistryWriter::FindBases(CXCursor definition, const std::vector<CXType>& arguments,
                               std::vector<std::string>& names, std::vector<CXCursor>* between) const {
    for (CXCursor child : Children(definition)) {
        if (clang_getCursorKind(child) != CXCursor_CXXBaseSpecifier) continue;
        // Take a class derived from Base<Foo>, where Base<T> derives from Inner<T>. The call for
        // Base carries {Foo}, so T in Inner<T> resolves to Foo, and Inner is then searched with
        // {Foo} in turn.
        const CXType type = Resolved(clang_getCursorType(child), arguments);
        const CXCursor base = clang_getTypeDeclaration(type);
        const CXCursor general = clang_getSpecializedCursorTemplate(base);
        if (!clang_Cursor_isNull(general)) {
            const CXCursor whole = clang_getCursorDefinition(general);
            // A template that is only declared has no bases or fields to look at.
            if (clang_Cursor_isNull(whole)) continue;
            // Only Fields asks for the templates. Bases needs just the names.
            if (between) between->push_back(whole);
            FindBases(whole, ArgumentsOf(type, arguments), names, between);
        } else if (IsClass(base) && !IsTemplate(base)) {
            names.push_back(Written(type));
        }
    }
}

std::string RegistryWriter::Bases(CXCursor definition, const std::string& index) {
    std::vector<std::string> names;
    FindBases(definition, {}, names);
    if (names.empty()) return "{}";
    // The trailing comma after the last base is allowed in an initializer.
    parts += "constexpr R::Base b" + index + "[] = {";
    for (const std::string& name : names)
        parts += "R::BaseOf<C" + index + ", ::" + name + ">(), ";
    parts += "};\n";
    return "b" + index;
}

// Implicit constructors and destructors are made in the registration, so it must know all parts of the class.
bool RegistryWriter::CanCreate(CXCursor definition) {
    // A field that IsWhole refuses does no harm if the default constructor and the destructor are
    // both declared without an inline body, as the registration then makes neither. With such a
    // field and just one of the two, the result is false.
    bool hasConstructor = false, hasDestructor = false, isWhole = true;
    const std::string text = ReadText(StartOf(definition).file);
    for (CXCursor child : Children(definition)) {
        switch (clang_getCursorKind(child)) {
        case CXCursor_Constructor:
            if (clang_CXXConstructor_isDefaultConstructor(child)) hasConstructor = !IsInline(child, text);
            break;
        case CXCursor_Destructor: hasDestructor = !IsInline(child, text); break;
        case CXCursor_FieldDecl: isWhole = isWhole && fitness.IsWhole(clang_getCursorType(child)); break;
        default: break;
        }
    }
    return isWhole || (hasConstructor && hasDestructor);
}

void RegistryWriter::AddClass(CXCursor definition) {
    const std::vector<std::string> path = PathOf(definition);
    // These leave before a number is taken, so the numbers have no gaps and match the places in
    // the "classes" array. A class inside something nameless can't be written as a qualified name.
    if (IsTemplate(definition) || HasMarker(definition, "hidden") ||
        std::find(path.begin(), path.end(), "") != path.end())
        return;
    const std::string index = std::to_string(classCount++);
    const std::string name = Joined(path, ".");
    // The alias must come first, because the tables that follow refer to the class by it.
    parts += "\nusing C" + index + " = ::" + Joined(path, "::") + ";\n";
    const bool canCreate = CanCreate(definition);
    if (!canCreate) omissions.Add(name, "can't be created by name: a part of it is only declared");
    // These three calls append their tables to "parts" and return what the entry refers to: the
    // name of a table, or "{}".
    const std::string bases = Bases(definition, index);
    const std::string fields = Fields(definition, index);
    const std::string methods = Methods(definition, index);
    // Exactly one entry is added per number, in the same order. The copy flag is set only for a
    // class that can also be created.
    classes += "    R::ClassOf<C" + index + ", " + Flag(canCreate) + ", " +
               Flag(canCreate && fitness.IsCopyable(definition)) + ">(" + Quoted(name) + ", " + bases + ", " +
               fields + ", " + methods + ", " + Flag(patchable.Contains(definition)) + "),\n";
}

void RegistryWriter::AddEnumeration(CXCursor definition) {
    const std::vector<std::string> path = PathOf(definition);
    if (IsTemplate(definition) || std::find(path.begin(), path.end(), "") != path.end()) return;
    // The canonical type is needed because the underlying type may be given through an alias such
    // as std::uint8_t.
    CXType number = clang_getCanonicalType(clang_getEnumDeclIntegerType(definition));
    // The unsigned integer kinds lie next to each other in CXTypeKind, so a range check covers
    // them.
    const bool isUnsigned =
        number.kind == CXType_Bool || (number.kind >= CXType_Char_U && number.kind <= CXType_UInt128);
    const std::string index = std::to_string(enumerationCount++);
    std::string members;
    for (CXCursor child : Children(definition)) {
        if (clang_getCursorKind(child) != CXCursor_EnumConstantDecl) continue;
        // Values are written unsigned and cast back, since the lowest long can't be written as a
        // minus sign and a literal. With a 64-bit long, -1 becomes "(long)18446744073709551615u".
        members +=
            "{" + Quoted(Name(child)) + ", " +
            (isUnsigned ? "(long)" + std::to_string(clang_getEnumConstantDeclUnsignedValue(child)) + "u"
                        : "(long)" +
                              std::to_string(
                                  static_cast<unsigned long long>(clang_getEnumConstantDeclValue(child))) +
                              "u") +
            "}, ";
    }
    // An enumeration without constants gets no array, and its entry holds "{}".
    if (!members.empty())
        enumerationMembers += "constexpr R::Enumeration::Member e" + index + "[] = {" + members + "};\n";
    enumerations += "    {" + Quoted(Joined(path, ".")) + ", &typeid(::" + Joined(path, "::") + "), " +
                    (members.empty() ? "{}" : "e" + index) + "},\n";
}

std::string RegistryWriter::Result(const std::string& name, const std::vector<std::string>& headers) const {
    std::string text = "// Written by the build.\n#include \"engine/reflect/Registration.h\"\n";
    for (const std::string& header : headers)
        text += "#include \"" + header + "\"\n";
    text += "\n";
    // Own slots are defined here. The others are weak declarations, so a slot that no source
    // defines has a null address instead of stopping the link.
    for (const std::string& slot : ownSlots)
        text += "constinit ::Engine::Reflect::Slot " + slot + ";\n";
    for (const std::string& slot : slots)
        if (std::find(ownSlots.begin(), ownSlots.end(), slot) == ownSlots.end())
            text += "extern ::Engine::Reflect::Slot " + slot + " __attribute__((weak));\n";
    if (!weak.empty()) {
        // The assembler directive makes a symbol weak without touching the header that declares
        // it.
        text += "asm(\n";
        for (const std::string& name : weak)
            text += "    \".weak " + name + "\\n\"\n";
        text += ");\n";
    }
    text += "\nnamespace {\nnamespace " + name + " {\nnamespace R = ::Engine::Reflect;\n";
    const std::string count = std::to_string(classCount);
    // The tables refer to classes[n] and the array refers to the tables, so it is declared ahead
    // and defined behind them. With no classes it is left out, as an array can't have size 0.
    if (classCount) text += "extern R::Class classes[" + count + "];\n";
    text += parts + "\n" + enumerationMembers;
    if (classCount) text += "constinit R::Class classes[" + count + "] = {\n" + classes + "};\n";
    if (enumerationCount) text += "constexpr R::Enumeration enumerations[] = {\n" + enumerations + "};\n";
    text += "constinit R::Module module{";
    text += classCount ? "classes" : "{}";
    text += enumerationCount ? ", enumerations" : ", {}";
    // Initializing isListed is what calls R::List, so the module is listed without anyone calling
    // into this source.
    text += "};\nconst bool isListed = R::List(module);\n}\n} // namespace\n";
    return text;
}
