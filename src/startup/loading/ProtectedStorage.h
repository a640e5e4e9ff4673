#pragma once

#include <string>

namespace Client {

// Keeps what must never lie in a file that others can read. This system has no such storage of its own: the
// texts last as long as the program runs.
class ProtectedStorage {
public:
    static std::string Get(const std::string& name);
    static void Set(const std::string& name, const std::string& text); // an empty one clears it
};

} // namespace Client
