/*
 * Counts bracket depth before parsing, so that text nested beyond 64 levels never reaches the
 * parser.
 */
#include "foundation/util/Json.h"

namespace {

constexpr int kDeepest = 64;

bool IsTooDeep(std::string_view text) {
    int depth = 0;
    bool isInString = false;
    for (std::size_t at = 0; at < text.size() && depth <= kDeepest; ++at) {
        const char letter = text[at];
        // Brackets inside strings don't count, and a backslash there skips the next letter, so an
        // escaped quote doesn't end the string.
        if (letter == '"')
            isInString = !isInString;
        else if (isInString && letter == '\\')
            ++at;
        else if (!isInString)
            depth += (letter == '[' || letter == '{') - (letter == ']' || letter == '}');
    }
    return depth > kDeepest;
}

} // namespace

Json ReadForeignJson(std::string_view text) {
    return IsTooDeep(text) ? Json(Json::value_t::discarded) : Json::parse(text, nullptr, false);
}
