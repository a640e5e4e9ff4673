#pragma once

#include <string>

namespace Corvane::Ironvale::Common {

// Notes what a hit met on its way, to explain why it did no more. The latest of these that lives gets the
// notes; without any, a note costs a look at a pointer.
class HitNotes {
public:
    HitNotes();
    ~HitNotes();
    HitNotes(const HitNotes&) = delete;
    HitNotes& operator=(const HitNotes&) = delete;

    static void Because(const char* reason); // there may be several
    static void Compare(double penetration, double armor);

    std::string Reasons;
    double Penetration = 0, Armor = 0; // as they were compared; both 0 when it didn't come to that

private:
    HitNotes* outer;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::HitNotes;
