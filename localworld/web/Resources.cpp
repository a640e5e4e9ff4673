/*
 * Gives out a folder's files over HTTP under names made from their content. The constructor ties
 * three addresses to handlers; ListUrl and NoticeUrl hand out links, and Give finds the file
 * behind a link by packing everything again and comparing names. Nothing is cached, so a link
 * works just as long as the files still give the same digest. The pictures and the event page
 * stand apart from this and have fixed addresses.
 */
#include "localworld/web/Resources.h"

#include <pugixml.hpp>

#include <sstream>

#include "Settings.h"
#include "engine/core/Files.h"
#include "foundation/util/Util.h"

namespace LocalWorld {

namespace {

const std::string picturePath = "/pictures/";

// The web page that one of the activities shows.
const std::string eventPage = R"(<!doctype html>
<meta name="viewport" content="width=device-width">
<title>News from the front</title>
<style>body { background: #121816; color: #e9ede6; font: 1.4em sans-serif; margin: 2em }</style>
<h1>News from the front</h1>
<p>The snow has reached the station, and the tanks are warm. See you in battle!</p>
)";

} // namespace

Resources::Resources(WebService& web, std::filesystem::path folder) : web(web), folder(std::move(folder)) {
    web.On("/resources/", [this](const WebRequest& request) { return Give(request); });
    web.On(picturePath, [](const WebRequest& request) { return GivePicture(request); });
    web.On("/event", [](const WebRequest&) { return WebReply(200, eventPage, "text/html; charset=utf-8"); });
}

// The pictures in notices are among the client's own assets.
WebReply Resources::GivePicture(const WebRequest& request) {
    // The web service picks this handler by the same prefix, so the cut stays inside the path:
    // "/pictures/a.png" leaves "a.png".
    const std::string name = request.path.substr(picturePath.size());
    const bool leavesFolder = name.find('/') != name.npos;
    auto picture =
        leavesFolder ? std::nullopt : Engine::Files::Read(Engine::Files::Asset("AtlasPrefab/Places/" + name));
    if (!picture) return {404, "There is no such picture."};
    return {200, std::move(*picture), "image/png"};
}

std::string Resources::PictureUrl(const std::string& place) const {
    return "http://" + web.Host() + picturePath + place + ".png";
}

std::optional<Resources::File> Resources::Tables() const {
    // With an error code, a missing folder gives an empty loop instead of an exception. The first
    // archive that can be read wins, in the unspecified order of the directory.
    std::error_code none;
    for (const auto& entry : std::filesystem::directory_iterator(folder, none))
        if (entry.path().extension() == ".zip")
            if (auto content = Engine::Files::Read(entry.path()))
                return File{Util::MD5(*content) + ".zip", std::move(*content)};
    return std::nullopt;
}

std::optional<Resources::File> Resources::Code() const {
    const auto script = Engine::Files::Read(folder / "patch.lua");
    if (!script) return std::nullopt;
    std::string content = Util::AesEncrypt(*script, Settings::PatchCodeKey);
    // The digest is that of the encrypted bytes, which are what the client gets. Braces evaluate
    // from left to right, so it is taken before the content is moved away.
    return File{Util::MD5(content) + ".code", std::move(content)};
}

std::optional<Resources::File> Resources::Notice() const {
    auto content = Engine::Files::Read(folder / "notice.txt");
    if (!content) return std::nullopt;
    return File{Util::MD5(*content) + ".txt", std::move(*content)};
}

Resources::File Resources::List() const {
    pugi::xml_document list;
    pugi::xml_node resources = list.append_child("res").append_child("doc");
    std::string version;
    const auto add = [&](const char* type, const std::optional<File>& file) {
        if (!file) return;
        pugi::xml_node url = resources.append_child("url");
        url.append_attribute("type") = type;
        url.append_attribute("size") = static_cast<unsigned long long>(file->content.size());
        url.text() = UrlOf(*file).c_str();
        version += file->name;
    };
    add("sqlite", Tables());
    add("code", Code());
    // Comes after both calls of add, since each appends its file's name to the version. The notice
    // isn't among them, so a new notice leaves min-version as it is.
    resources.append_attribute("min-version") = Util::MD5(version).substr(0, 8).c_str();
    std::ostringstream text;
    list.save(text);
    return {Util::MD5(text.str()) + ".xml", text.str()};
}

std::string Resources::UrlOf(const File& file) const {
    return "http://" + web.Host() + "/resources/" + file.name;
}

std::string Resources::NoticeUrl() const {
    const auto notice = Notice();
    return notice ? UrlOf(*notice) : "";
}

std::string Resources::ListUrl() const { return UrlOf(List()); }

WebReply Resources::Give(const WebRequest& request) const {
    // The "/" makes the whole last part of the path count, not just its end. After a file has been
    // exchanged, an old link to it matches none of the four names.
    for (const std::optional<File>& file : {Tables(), Code(), Notice(), std::optional(List())})
        if (file && request.path.ends_with("/" + file->name))
            return {200, file->content, "application/octet-stream"};
    return {404, "This version is gone."};
}

} // namespace LocalWorld
