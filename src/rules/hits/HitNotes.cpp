/*
 * Keeps a chain of open notes for each thread: a new object becomes the current one and its
 * destructor restores the one before, so they must end in reverse order, as locals do.
 */
#include "rules/hits/HitNotes.h"

#include <utility>

namespace Corvane::Ironvale::Common {

namespace {

thread_local HitNotes* openNotes = nullptr;

} // namespace

HitNotes::HitNotes() : outer(std::exchange(openNotes, this)) {}

HitNotes::~HitNotes() { openNotes = outer; }

void HitNotes::Because(const char* reason) {
    if (!openNotes) return;
    std::string& reasons = openNotes->Reasons;
    if (reasons.find(reason) != std::string::npos) return; // several modules may give the same one
    if (!reasons.empty()) reasons += ", ";
    reasons += reason;
}

void HitNotes::Compare(double penetration, double armor) {
    if (!openNotes) return;
    // A later comparison replaces an earlier one, while reasons add up.
    openNotes->Penetration = penetration;
    openNotes->Armor = armor;
}

} // namespace Corvane::Ironvale::Common
