/*
 * Holds the one Phone that callers share: the plain base class until Install puts another in its
 * place.
 */
#include "startup/phone/Phone.h"

namespace Client {

namespace {

std::shared_ptr<Phone>& Installed() {
    static std::shared_ptr<Phone> phone = std::make_shared<Phone>();
    return phone;
}

} // namespace

Phone& Phone::Current() { return *Installed(); }

void Phone::Install(std::shared_ptr<Phone> phone) {
    Installed() = phone ? std::move(phone) : std::make_shared<Phone>();
}

} // namespace Client
