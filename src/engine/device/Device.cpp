/*
 * Answers questions about the machine through SDL, uname and the file system, and does small
 * services such as the clipboard and the browser. Callers reach it through Current, which prefers
 * an installed device to the built-in desktop one. Clipboard, browser and screen saver are left
 * alone until SDL's video part runs; the clipboard then falls back on a string of its own.
 */
#include "engine/device/Device.h"

#include <algorithm>
#include <fstream>
#include <random>
#include <thread>

#include <SDL.h>
#include <sys/utsname.h>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Sandbox.h"
#include "engine/gpu/Gpu.h"

namespace Engine {

namespace {

constexpr std::string_view kIdDigits = "0123456789abcdef";
constexpr std::size_t kIdLength = 32;

Device*& Installed() {
    static Device* installed = nullptr;
    return Sandbox::Own(installed);
}

utsname SystemNames() {
    // Zeroed first, so the names are empty strings should uname fail.
    utsname names{};
    uname(&names);
    return names;
}

// Without a window there is nobody to copy for and no browser to open.
bool HasWindow() { return SDL_WasInit(SDL_INIT_VIDEO) != 0; }

} // namespace

Device& Device::Current() {
    // Made at the first call and kept to the end of the program, so taking an installed device out
    // needs no rebuilding.
    static Device desktop;
    return Installed() ? *Installed() : desktop;
}

void Device::Install(Device* device) { Installed() = device; }

std::string Device::Model() const {
    std::string model;
    // A file that is missing or can't be read leaves the line empty, and the processor's
    // architecture, such as x86_64, stands in.
    std::ifstream file("/sys/devices/virtual/dmi/id/product_name");
    std::getline(file, model);
    return model.empty() ? SystemNames().machine : model;
}

std::string Device::System() const {
    const utsname names = SystemNames();
    return std::string(names.sysname) + " " + names.release;
}

std::string Device::MachineName() const { return SystemNames().nodename; }

// The standard library may answer 0 when it can't tell.
int Device::Cores() const { return static_cast<int>(std::max(std::thread::hardware_concurrency(), 1u)); }

int Device::MemoryMegabytes() const { return SDL_GetSystemRAM(); }

// OpenGL ES doesn't tell what a card has. One without memory of its own may take half of the machine's.
int Device::GraphicsMegabytes() const { return Gpu::HasCard() ? MemoryMegabytes() / 2 : 0; }

// Looks in the member first, then in the file, and makes a new id if neither has one. The member
// is mutable so that this const method can keep it.
std::string Device::Id() const {
    if (!id.empty()) return id;
    const std::filesystem::path file = Folders::Current().data / "device-id";
    // Cutting to 32 characters drops a line break that an editor may have left at the end.
    id = Files::Read(file).value_or("").substr(0, kIdLength);
    // A short or damaged file isn't repaired: the id is made anew and written over it.
    if (id.size() == kIdLength && id.find_first_not_of(kIdDigits) == std::string::npos) return id;
    id.clear();
    std::random_device chance; // not the game's: a repeated battle must not repeat the name
    while (id.size() < kIdLength)
        id += kIdDigits[chance() % kIdDigits.size()];
    Files::Write(file, id);
    return id;
}

std::string Device::Language() const {
    SDL_Locale* const locales = SDL_GetPreferredLocales(); // the one liked best first
    std::string name;
    if (locales && locales->language) name = locales->language;
    if (locales && locales->country) name += std::string("_") + locales->country;
    // SDL hands out the list with its strings in one block, so the name has to be copied before
    // this.
    SDL_free(locales);
    return name;
}

// The game's services may run on this very machine.
bool Device::IsOnline() const { return true; }

std::string Device::Clipboard() const {
    if (!HasWindow()) return copied;
    char* const text = SDL_GetClipboardText();
    // Copied because the text belongs to SDL's allocator and is released right after.
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Device::SetClipboard(std::string_view text) {
    // Kept even with a window. It also provides the closing zero that a string_view needn't have
    // and SDL needs.
    copied = text;
    if (HasWindow()) SDL_SetClipboardText(copied.c_str());
}

void Device::OpenPage(std::string_view address) {
    if (!address.starts_with("https://") && !address.starts_with("http://")) {
        EngineLog::Error("'{0}' is no web page and isn't opened", address);
        return;
    }
    EngineLog::Normal("Opens {0}", address);
    if (HasWindow() && SDL_OpenURL(std::string(address).c_str()) != 0)
        EngineLog::Error("The browser can't be opened: {0}", SDL_GetError());
}

void Device::KeepScreenOn(bool on) {
    if (!HasWindow()) return;
    if (on)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

} // namespace Engine
