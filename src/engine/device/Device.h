#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

// The machine and the services of its system. This one is a desktop: what only phones have is absent. Other
// machines, and tests that want to know what was asked for, install a device that answers in its place.
class Device {
public:
    virtual ~Device() = default;

    static Device& Current();
    // The caller keeps the device alive; none restores the desktop.
    static void Install(Device* device);

    virtual std::string Model() const;
    virtual std::string System() const; // name, then version: "Linux 6.1.0"
    virtual std::string MachineName() const;
    virtual int Cores() const;
    virtual int MemoryMegabytes() const;
    virtual int GraphicsMegabytes() const; // 0 where pictures are drawn without a graphics card
    // An id that is made once for each data folder, so that several players can use one machine.
    virtual std::string Id() const;
    virtual std::string Language() const; // "zh_CN", "en_US"; empty when the system names none
    virtual bool IsOnline() const;

    virtual std::string Clipboard() const;
    virtual void SetClipboard(std::string_view text);
    // Opens the page in the system's browser. Anything but the address of a web page is refused and logged.
    virtual void OpenPage(std::string_view address);
    // Off gives the choice back to the system.
    virtual void KeepScreenOn(bool on);

    // --- what only phones have ---
    // A notch in one of the short edges. The side depends on how the phone is held.
    struct Notch {
        enum class Side { None, Left, Right } side = Side::None;
        int pixels = 0;
    };
    virtual Notch GetNotch() const { return {}; }
    virtual bool IsNotchMeasured() const { return true; } // some phones need a few frames for it
    // Whether pictures reach behind the notch.
    virtual void DrawBehindNotch(bool /*behind*/) {}
    virtual bool HasPermission(std::string_view /*name*/) const { return false; }
    virtual void AskPermission(std::string_view /*name*/) {}
    // Empty when the program's package says nothing about the key.
    virtual std::string ManifestValue(std::string_view /*key*/) const { return {}; }
    virtual std::string TelephonyId() const { return {}; }
    virtual std::string SecureSetting(std::string_view /*name*/) const { return {}; }
    virtual std::string NetworkCountry() const { return {}; }

    // A line that the system shows while the game doesn't run.
    struct Notice {
        std::string title, text;
        std::int64_t utcMilliseconds = 0;
        bool daily = false;
    };
    virtual void PlanNotice(const Notice& /*notice*/) {}
    virtual void CancelNotices() {}

    // A web page inside the game.
    virtual void ShowPage(std::string_view /*address*/) {}
    virtual void HidePage() {}

private:
    mutable std::string id;
    std::string copied; // when the system has no clipboard
};

} // namespace Engine
