/*
 * Translates the login and logout calls into named methods of the publisher's kit, and its text
 * events back into calls on the callback object.
 */
#include "program/channels/SorelSdk.h"

#include "program/channels/VendorKits.h"

using Client::SDK::VendorKits;

namespace Sorel::SDK {

void SorelGlobal::UILogin(const std::shared_ptr<SorelLoginCallback>& callback) {
    // The lambda shares ownership of the callback, so it outlives this call however late the kit
    // reports.
    VendorKits::Current().Call(VendorKits::Kit::Publisher, "sorelUiLogin", {},
                               [callback](const std::string& event, const VendorKits::Texts& values) {
                                   // The count is checked before indexing; an event with another
                                   // name or number of values is ignored.
                                   if (event == "onLoginSuccess" && values.size() == 1)
                                       callback->onLoginSuccess(values[0]);
                                   if (event == "onLoginFailed" && values.size() == 2)
                                       callback->onLoginFailed(values[0], values[1]);
                               });
}

void SorelGlobal::UILogout() { VendorKits::Current().Call(VendorKits::Kit::Publisher, "sorelUiLogout"); }

} // namespace Sorel::SDK
