/*
 * Hands a page's address to the device and keeps it, so that a later click can open the same page.
 */
#include "ui/season/activity/web/WebViewFrame.h"

#include "engine/device/Device.h"

namespace Client::UI::Activity {

void WebViewFrame::Show(const std::string& page) {
    address = page;
    Engine::Device::Current().ShowPage(address);
}

void WebViewFrame::OnOpenClick() { Engine::Device::Current().OpenPage(address); }

void WebViewFrame::OnDisable() { Engine::Device::Current().HidePage(); }

} // namespace Client::UI::Activity
