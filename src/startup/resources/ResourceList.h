#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Client {

enum class ResourceType : std::int32_t { sqlite = 0, code = 1, notice = 2, assetbundle = 3 };

struct DownLoadInfo {
    std::int32_t Size = 0; // as the list says; nobody relies on it
    std::string Url;
    ResourceType Type = ResourceType::sqlite;
};

// What the services offer for download:
//   <res><doc min-version="12"><url type="sqlite" size="100">http://...</url></doc></res>
struct ResourceList {
    std::string version; // the last min-version
    std::vector<DownLoadInfo> files;

    // Throws std::runtime_error, with what is wrong, for a text of another form.
    static ResourceList Read(std::string_view xml);
};

} // namespace Client
