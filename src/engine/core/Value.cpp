/*
 * Builds the error for a Value read as the wrong type; an empty std::any reports void, hence
 * "nothing".
 */
#include "engine/core/Value.h"

#include <stdexcept>

#include "engine/core/Text.h"

namespace Engine {

void ThrowWrongValue(const std::type_info& wanted, const std::type_info& held) {
    const std::string content = held == typeid(void) ? "nothing" : TypeName(held);
    throw std::invalid_argument("a value holds " + content + " where " + TypeName(wanted) + " was expected");
}

} // namespace Engine
