/*
 * Leads a client to this machine in two steps: the first answer holds the address of the server
 * list, and the list has a single entry, which points back to the web service. The serverTag of
 * the first request travels in that address and comes back as the tag of the entry.
 */
#include "localworld/web/Gate.h"

#include "foundation/util/Util.h"

namespace LocalWorld {

namespace {

// Used for the entry and for the recommendation, which have to name the same server.
constexpr const char* kServerId = "1";

WebReply ResourceUrl(const WebService& web, const Resources& resources, const WebRequest& request) {
    const std::string query = Util::FormatHttpQueries({{"serverTag", request.Query("serverTag")}});
    return Json{{"errorCode", "OK"},
                {"gateAddress", "http://" + web.Host() + "/gate/servers?" + query},
                {"noticeUrl", resources.NoticeUrl()},
                {"resourceUrl", resources.ListUrl()}};
}

WebReply Servers(const WebService& web, const WebRequest& request) {
    const Json server = {{"status", "Open"},        {"ping", ""},
                         {"address", web.Host()},   {"tag", request.Query("serverTag")},
                         {"name", "Local_Machine"}, {"isNew", false},
                         {"runstatus", "Fluent"},   {"serverid", kServerId}};
    // Json::array keeps the list an array although it has one entry only.
    return Json{{"servers", Json::array({server})}, {"recommend-serverId", kServerId}};
}

} // namespace

void AddGate(WebService& web, const Resources& resources) {
    web.On("/gate/get-resource-url.php",
           [&](const WebRequest& request) { return ResourceUrl(web, resources, request); });
    web.On("/country", [](const WebRequest&) { return Json{{"countryCode", "CN"}}; });
    web.On("/gate/servers", [&](const WebRequest& request) { return Servers(web, request); });
}

} // namespace LocalWorld
