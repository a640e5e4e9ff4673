/*
 * Both methods add to one shared sum and return the new total.
 */
#include "ground/Patched.h"

namespace Client::Battle {

int Patched::Plain(int a) { return sum += a; }
int Patched::Slotted(int a) { return sum += a; }

} // namespace Client::Battle
