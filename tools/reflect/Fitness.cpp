/*
 * Decides from clang's types whether a value can be handed over, looked into, copied or moved.
 * Reason is the main entry: it turns down types by their spelling first, then asks IsWhole for
 * definitions and IsOpen for the elements of containers. The questions call each other down
 * through template arguments, bases and fields. Standard and engine templates are judged by name
 * from the tables below, other classes by their members. One Fitness keeps the copy answers and
 * the names of missing classes over all calls.
 */
#include "Fitness.h"

#include <array>

namespace {

// Made canonical twice, since both the type and what the reference points to may be aliases.
// Pointers stay as they are.
CXType Bare(CXType type) {
    type = clang_getCanonicalType(type);
    if (type.kind == CXType_LValueReference || type.kind == CXType_RValueReference)
        type = clang_getCanonicalType(clang_getPointeeType(type));
    return type;
}

// "std::vector" for std::vector<int>, empty for what is no record.
std::string RecordName(CXType type) {
    // PathOf drops inline namespaces and the name carries no arguments, so the tables below match
    // whatever namespace the library nests its classes in.
    if (type.kind != CXType_Record) return {};
    return Joined(PathOf(clang_getTypeDeclaration(type)), "::");
}

template <std::size_t N>
bool IsOneOf(const std::string& name, const std::array<const char*, N>& names) {
    for (const char* one : names)
        if (name == one) return true;
    return false;
}

// These only point to an object, so its class needn't be known.
constexpr std::array kHandles = {"Engine::Ptr", "Engine::Ref", "std::shared_ptr", "std::weak_ptr"};
// For these only the leading arguments count, as ArgumentsOf tells. A template that isn't listed
// has all its type arguments checked for copying, and IsOpen doesn't look into it.
constexpr std::array kContainers = {
    "std::vector",        "std::deque",    "std::map",           "std::unordered_map",
    "Engine::OrderedMap", "std::optional", "std::pair",          "std::array",
    "std::set",           "std::list",     "std::unordered_set", "google::protobuf::RepeatedPtrField"};
// Without this list they would pass as copyable: std::unique_ptr<int> because int is, std::thread
// because IsCopyable accepts std classes unseen.
constexpr std::array kMoveOnly = {"std::unique_ptr",   "std::thread",
                                  "std::jthread",      "std::mutex",
                                  "std::atomic",       "std::future",
                                  "std::unique_lock",  "std::recursive_mutex",
                                  "std::promise",      "std::condition_variable",
                                  "std::packaged_task"};

// Looks for clang's wording anywhere in the spelling, so a vector of such a type is found too.
bool HasNoName(const std::string& text) {
    return text.find("(anonymous") != text.npos || text.find("(unnamed") != text.npos ||
           text.find("(lambda") != text.npos;
}

// Layouts need no files, and scripts must not get at them.
bool LeadsToFiles(const std::string& text) {
    for (const char* name : {"std::filesystem::", "std::basic_ifstream", "std::basic_ofstream",
                             "std::basic_fstream", "_IO_FILE"})
        if (text.find(name) != text.npos) return true;
    return false;
}

// The containers' arguments that matter: comparers, hashes and allocators don't.
int ArgumentsOf(const std::string& container) {
    // A map has a key and a value to check, a vector just its element. The second argument of
    // std::array is a number, no type.
    return container == "std::map" || container == "std::unordered_map" ||
                   container == "Engine::OrderedMap" || container == "std::pair"
               ? 2
               : 1;
}

} // namespace

// A template is judged by its arguments, not by its own definition. The search stops at the first
// class that isn't whole, so one call adds at most one name to the missing ones.
bool Fitness::IsWhole(CXType type) {
    type = clang_getCanonicalType(type);
    if (type.kind == CXType_ConstantArray) return IsWhole(clang_getArrayElementType(type));
    if (type.kind != CXType_Record) return true;
    const std::string name = RecordName(type);
    if (IsOneOf(name, kHandles)) return true;
    const CXCursor declaration = clang_getTypeDeclaration(type);
    const int count = clang_Type_getNumTemplateArguments(type);
    // Clang gives -1 for a type that is no template.
    if (count <= 0) {
        if (!clang_Cursor_isNull(clang_getCursorDefinition(declaration))) return true;
        missing.insert(name);
        return false;
    }
    // Its argument is a signature, not a value that is held. Reason checks the result and
    // parameters instead.
    if (name == "std::function") return true;
    for (int i = 0; i < count; ++i) {
        const CXType argument = clang_Type_getTemplateArgumentAsType(type, static_cast<unsigned>(i));
        if (argument.kind != CXType_Invalid && !IsWhole(argument)) return false;
    }
    return true;
}

// Checks run from the spelling to the structure, and the first that fails gives the text.
std::string Fitness::Reason(CXType type) {
    const CXType canonical = clang_getCanonicalType(type);
    const bool isReference =
        canonical.kind == CXType_LValueReference || canonical.kind == CXType_RValueReference;
    const CXType bare = Bare(type);
    const std::string text = Written(bare);
    if (HasNoName(text)) return "a type without a name";
    if (LeadsToFiles(text)) return "files can't be reached by name";
    if (bare.kind == CXType_Auto || bare.kind == CXType_Dependent || bare.kind == CXType_Unexposed)
        return "a type that isn't fixed: " + text;
    // A container is looked into, so its elements must be whole even behind a reference.
    const bool isTemplate = clang_Type_getNumTemplateArguments(bare) > 0;
    // "const Tank&" passes with Tank only declared, while Tank by value or a reference to
    // std::vector<Tank> doesn't.
    if ((!isReference || isTemplate) && !IsWhole(bare)) return text + " is only declared here";
    if (RecordName(bare) == "std::function") {
        const CXType signature = clang_getCanonicalType(clang_Type_getTemplateArgumentAsType(bare, 0));
        // The result and each parameter must pass by themselves: std::function<void(Tank)> fails
        // with Tank's own reason when Tank is only declared.
        if (const std::string reason = Reason(clang_getResultType(signature)); !reason.empty()) return reason;
        for (int i = 0; i < clang_getNumArgTypes(signature); ++i)
            if (const std::string reason = Reason(clang_getArgType(signature, static_cast<unsigned>(i)));
                !reason.empty())
                return reason;
    } else if (!IsOpen(bare)) {
        // Reached for std::vector<std::unique_ptr<int>>, for instance: it is whole, but its
        // element can't be copied.
        return "elements of " + text + " can't be copied";
    }
    return {};
}

// True for a vector of a class that holds a std::unique_ptr, if nothing but copying stands against
// the class. Elements that are templates themselves don't qualify, nor does a reference to such a
// vector.
bool Fitness::IsMoved(CXType type) {
    type = clang_getCanonicalType(type);
    if (!IsOneOf(RecordName(type), std::array{"std::optional", "std::vector"})) return false;
    const CXType element = clang_getCanonicalType(clang_Type_getTemplateArgumentAsType(type, 0));
    return element.kind == CXType_Record && clang_Type_getNumTemplateArguments(element) <= 0 &&
           Reason(element).empty() && !CanCopy(element);
}

bool Fitness::CanCopy(CXType type) {
    type = clang_getCanonicalType(type);
    if (type.kind == CXType_ConstantArray) return CanCopy(clang_getArrayElementType(type));
    // So a class with a reference among its fields counts as one that can't be copied.
    if (type.kind == CXType_LValueReference || type.kind == CXType_RValueReference) return false;
    if (type.kind != CXType_Record) return true;
    const std::string name = RecordName(type);
    if (IsOneOf(name, kHandles) || name == "std::function") return true;
    if (IsOneOf(name, kMoveOnly)) return false;
    const int count = clang_Type_getNumTemplateArguments(type);
    if (count > 0) {
        // Allocators and comparers of known containers are passed over here.
        const int checked = IsOneOf(name, kContainers) ? std::min(count, ArgumentsOf(name)) : count;
        for (int i = 0; i < checked; ++i) {
            const CXType argument = clang_Type_getTemplateArgumentAsType(type, static_cast<unsigned>(i));
            if (argument.kind != CXType_Invalid && !CanCopy(argument)) return false;
        }
        return true;
    }
    const CXCursor definition = clang_getCursorDefinition(clang_getTypeDeclaration(type));
    // A class without a visible definition counts as not copyable, since its parts can't be
    // checked.
    return !clang_Cursor_isNull(definition) && IsCopyable(definition);
}

bool Fitness::IsCopyable(CXCursor classCursor) {
    const std::string name = Canonical(clang_getCursorType(classCursor));
    if (name == "Engine::Tracked") return false;
    if (name.starts_with("std::")) return true;
    const auto known = copyable.find(name);
    if (known != copyable.end()) return known->second;
    // Node with a field std::vector<Node> asks for Node again while it is being checked. This
    // entry ends that recursion, and the result replaces it below.
    copyable[name] = true; // for a class that holds a container of itself
    bool result = true;
    for (CXCursor child : Children(classCursor)) {
        switch (clang_getCursorKind(child)) {
        case CXCursor_CXXBaseSpecifier:
        // Bases and fields must all be copyable. Static members have another cursor kind and don't
        // count.
        case CXCursor_FieldDecl: result = result && CanCopy(clang_getCursorType(child)); break;
        // Such a constructor settles the answer at once, whatever the fields gave. A defaulted one
        // leaves it to the parts, and a deleted or non-public one means no.
        case CXCursor_Constructor:
            // A copy constructor that somebody wrote, as in messages, copes with parts that can't be copied.
            if (clang_CXXConstructor_isCopyConstructor(child) && !clang_CXXMethod_isDefaulted(child))
                return copyable[name] = IsPublic(child) && !clang_CXXMethod_isDeleted(child);
            break;
        default: break;
        }
    }
    return copyable[name] = result;
}

bool Fitness::IsOpen(CXType type) {
    type = Bare(type);
    if (type.kind == CXType_Pointer) return true;
    if (type.kind != CXType_Record) return true;
    const std::string name = RecordName(type);
    const int count = clang_Type_getNumTemplateArguments(type);
    if (count <= 0 || IsOneOf(name, kHandles)) return true;
    // Reason handles std::function before it would ask IsOpen, so the two don't call each other
    // endlessly over the same type.
    if (name == "std::function") return Reason(type).empty();
    if (name == "Engine::Lazy") return Reason(clang_Type_getTemplateArgumentAsType(type, 0)).empty();
    if (!IsOneOf(name, kContainers)) return true; // the run time keeps it closed
    // Goes down through nested containers: a map from std::string to
    // std::vector<std::unique_ptr<int>> is closed because its value is.
    for (int i = 0; i < std::min(count, ArgumentsOf(name)); ++i) {
        const CXType argument = clang_Type_getTemplateArgumentAsType(type, static_cast<unsigned>(i));
        if (argument.kind != CXType_Invalid &&
            (!IsOpen(argument) || !IsWhole(argument) || !CanCopy(argument)))
            return false;
    }
    return true;
}
