#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "localworld/web/WebService.h"

namespace LocalWorld {

// What the client downloads before it signs in, from one folder: the game tables as "*.zip", the patch code
// as "patch.lua" and the notice as "notice.txt", each if it is there. They are read anew for each request, so
// an exchanged file is a new version. Addresses hold the digest of what they give.
class Resources {
public:
    // Answers under /resources/ of the web service, which has to outlive this.
    Resources(WebService& web, std::filesystem::path folder);

    // Empty without a notice.
    std::string NoticeUrl() const;
    std::string ListUrl() const;
    std::string PictureUrl(const std::string& place) const; // of a place, for notices

private:
    struct File {
        std::string name; // its digest and kind
        std::string content;
    };
    std::optional<File> Tables() const;
    std::optional<File> Code() const; // encrypted as the client expects it
    std::optional<File> Notice() const;
    File List() const; // names the tables and the code

    std::string UrlOf(const File& file) const;
    WebReply Give(const WebRequest& request) const;
    static WebReply GivePicture(const WebRequest& request);

    WebService& web;
    std::filesystem::path folder;
};

} // namespace LocalWorld
