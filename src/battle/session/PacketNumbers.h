#pragma once

#include <google/protobuf/message.h>

#include "engine/core/Ptr.h"

namespace Client::Battle {

// Limits the numbers of a battle packet to those that the battle can calculate with: times to the calendar,
// whole numbers so that the sum of two still fits, lengths and speeds to far outside every map.
void BoundNumbers(google::protobuf::Message& message);

template <class T>
Ptr<T> Bounded(const Ptr<T>& message) {
    BoundNumbers(*message);
    return message;
}

} // namespace Client::Battle
