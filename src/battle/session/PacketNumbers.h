#pragma once

#include <google/protobuf/message.h>

#include "engine/core/Ptr.h"

namespace Client::Battle {

// Brings what a battle packet says to where the battle can calculate with it. Times end with the calendar,
// whole numbers far enough from the ends of their type that the sum of two fits, lengths and speeds far
// outside every map.
void BoundNumbers(google::protobuf::Message& message);

template <class T>
Ptr<T> Bounded(const Ptr<T>& message) {
    BoundNumbers(*message);
    return message;
}

} // namespace Client::Battle
