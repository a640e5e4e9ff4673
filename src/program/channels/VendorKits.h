#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace Client::SDK {

// The kits of vendors that a build for phones carries: sign-ins, statistics, advertising, sharing. Everything
// goes through this one door. A desktop has none of them; tests install one that records what it is asked.
class VendorKits {
public:
    enum class Kit : std::int32_t {
        Publisher,
        Firm,
        PhoneAccount,
        Statistics,
        Attribution,
        Advertising,
        Sharing
    };
    using Texts = std::vector<std::string>;
    // What the kit tells later, perhaps several times and on a thread of its own.
    using Report = std::function<void(const std::string& event, const Texts& values)>;

    virtual ~VendorKits() = default;

    static VendorKits& Current();
    // The caller keeps the object alive. After nullptr there are no kits, as on a desktop.
    static void Install(VendorKits* kits);

    virtual bool Has(Kit /*kit*/) const { return false; }
    // The answer is empty for methods without one, and for a kit that isn't there.
    virtual std::string Call(Kit /*kit*/, const std::string& /*method*/, const Texts& /*arguments*/ = {},
                             const Report& /*report*/ = nullptr) {
        return {};
    }

    // For kits that call the client: runs that method of the object with that name. Main thread only. A
    // missing object or method is logged.
    static void Tell(const std::string& object, const std::string& method, const Texts& arguments);
};

} // namespace Client::SDK
