/*
 * Parses the JSON in table cells and options and takes it apart with a check at each step. The
 * Parse functions turn text into a value of the wanted form; JsonAt, JsonText and JsonWhole then
 * pick out single parts. A mismatch ends in std::invalid_argument, which Option in ConfigSettings
 * catches to use its default.
 */
#include "data/config/JsonReading.h"

#include <stdexcept>
#include <string>

namespace {

[[noreturn]] void Refuse(const std::string& text, const char* wanted) {
    throw std::invalid_argument(text + " is no " + wanted);
}

} // namespace

Json ParseJson(std::string_view text) {
    // This null value is why ParseJsonObject refuses an empty text.
    if (text.empty()) return Json();
    Json value = ReadForeignJson(text);
    if (value.is_discarded()) Refuse(std::string(text), "JSON");
    return value;
}

Json ParseJsonList(std::string_view text) {
    if (text.empty()) return Json::array();
    Json value = ParseJson(text);
    if (!value.is_array()) Refuse(std::string(text), "list");
    return value;
}

Json ParseJsonObject(std::string_view text) {
    Json value = ParseJson(text);
    if (!value.is_object()) Refuse('"' + std::string(text) + '"', "object");
    return value;
}

const Json& JsonAt(const Json& list, std::size_t index) {
    if (!list.is_array() || index >= list.size())
        Refuse(list.dump(), ("list of " + std::to_string(index + 1) + " or more").c_str());
    return list[index];
}

const Json& JsonAt(const Json& object, std::string_view member) {
    if (object.is_object())
        if (const auto place = object.find(std::string(member)); place != object.end()) return *place;
    throw std::invalid_argument('"' + std::string(member) + "\" is missing in " + object.dump());
}

const std::string& JsonText(const Json& text) {
    if (!text.is_string()) Refuse(text.dump(), "text");
    return text.get_ref<const std::string&>();
}

std::int32_t JsonWhole(const Json& number) {
    if (number.is_number_integer()) {
        // The cast back shows whether it fits: 3000000000 would become -1294967296, which differs,
        // and is refused.
        if (const auto whole = number.get<std::int64_t>(); whole == static_cast<std::int32_t>(whole))
            return static_cast<std::int32_t>(whole);
    } else if (number.is_number()) {
        // The limits lie one outside the 32-bit range because the cast cuts towards zero:
        // 2147483647.5 still gives 2147483647.
        if (const double real = number.get<double>(); real > -2147483649.0 && real < 2147483648.0)
            return static_cast<std::int32_t>(real);
    }
    Refuse(number.dump(), "number that fits");
}
