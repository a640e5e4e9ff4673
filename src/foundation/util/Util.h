#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <iosfwd>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include <nlohmann/json_fwd.hpp>

#include "engine/core/Value.h"
#include "engine/reflect/Marks.h"
#include "foundation/util/Collections.h"
#include "foundation/util/RandomPicks.h"

namespace Engine::Reflect {
struct Class;
}
namespace pugi {
class xml_document;
class xml_node;
} // namespace pugi

namespace Corvane::Tidewire::Common {

enum class AddressFamily { Unspecified, IPv4, IPv6 };

// The tool box that the whole client uses, random picks and collection helpers included. Bytes are kept in
// strings. What draws random numbers belongs to the main thread; the rest may be called on any.
class Util : public RandomPicks, public Collections {
public:
    // Raw deflate at level 6, without header or checksum.
    static std::string CompressBytes(std::string_view bytes);
    // The most bytes that DecompressBytes gives. Read as a message, they can take thirty times as much.
    static constexpr std::size_t MostInflated = 4 << 20;
    // Throws std::runtime_error for bytes that are broken or cut, and for more than MostInflated.
    static std::string DecompressBytes(std::string_view bytes);
    static std::string ReadBytes(std::istream& source);
    static void CopyTo(std::istream& source, std::ostream& destination);
    static std::string ConvertToByteArray(const std::vector<std::string_view>& segments);

    // Elements of a JSON array, or the values of an object; empty for an empty text. Throws for any other
    // text. An element written with a decimal point counts 0 in the lists of integers and in the list of
    // doubles.
    static std::vector<std::int32_t> ToIntList(std::string_view text);
    static std::vector<std::int32_t> ToIntList(const nlohmann::ordered_json& list);
    static std::vector<std::int64_t> ToLongList(std::string_view text);
    static std::vector<float> ToFloatList(std::string_view text);
    static std::vector<float> ToFloatList(const nlohmann::ordered_json& list);
    static std::vector<double> ToDoubleList(std::string_view text);
    static std::string IntListToJsonString(const std::vector<std::int32_t>& list);

    // Hexadecimal digests.
    static std::string MD5(std::string_view bytes, bool lowercase = false);
    REFL(hidden) static std::string FileMD5(const std::string& fileName, bool lowercase = false);
    static std::string HmacMd5(std::string_view text, std::string_view key, bool lowercase = false);
    static std::string HmacSha1(std::string_view text, std::string_view key, bool lowercase = false);
    // AES of 16, 24 or 32 key bytes, block by block (ECB), as Base64. Equal blocks stay recognisable: only
    // for peers that ask for this form. Both throw for a wrong key length, AesDecrypt for a text that doesn't
    // fit the key.
    static std::string AesEncrypt(std::string_view text, std::string_view key);
    static std::string AesDecrypt(std::string_view text, std::string_view key);

    // Configuration files that come with the program. The root is the document_element() of the answer. Both
    // throw std::runtime_error for a file that is missing or no XML.
    static std::string ConfigPath();
    static pugi::xml_document LoadXmlConfig(const std::string& fileName);
    REFL(hidden) static pugi::xml_document LoadXmlFile(const std::string& path);
    // Throws std::invalid_argument when there is no such child.
    static pugi::xml_node GetSection(const pugi::xml_node& element, const std::string& name);
    static std::int32_t GetAttribute(const pugi::xml_node& element, const std::string& section,
                                     const std::string& attribute, std::int32_t otherwise);
    static std::string GetAttribute(const pugi::xml_node& element, const std::string& section,
                                    const std::string& attribute, const std::string& otherwise);
    static std::int32_t GetAttribute(const pugi::xml_node& element, const std::string& attribute,
                                     std::int32_t otherwise);
    static std::string FilePath(const std::string& relativePath);
    static std::string ExePath();
    static std::string ExeDir();

    // Classes of the registry by their full names; none when there is no such class. The second trims the
    // name, then tries it as it is and in each of the namespaces.
    static const Engine::Reflect::Class* GetType(std::string_view name);
    static const Engine::Reflect::Class* GetType(std::string_view name,
                                                 const std::vector<std::string>& namespaces);
    // Direct and indirect ones, sorted by name.
    static std::vector<const Engine::Reflect::Class*> GetSubClasses(const Engine::Reflect::Class* base);
    // Whether it is NamedValues, the type of records that callers make on the spot.
    static bool IsAnonymousType(const std::type_info& type);
    // A deep copy, as Engine::Reflect::Clone makes it.
    static Value CloneObject(const Value& original);

    // "a=1&b=x%20y"
    static std::string FormatHttpQueries(const NamedValues& queries);
    // The first address of a host as text; waits for the look-up. Without host or family: "0.0.0.0".
    static std::optional<std::string> DNS(const std::string& host, AddressFamily family);
    // Runs the action on a thread of the pool. Its error is logged.
    static void RunAction(std::function<void()> action);
};

} // namespace Corvane::Tidewire::Common

using Corvane::Tidewire::Common::AddressFamily;
using Corvane::Tidewire::Common::Util;
