/*
 * Builds protobuf points and locations from flat lists of numbers, three for each point.
 */
#include "data/config/Locations.h"

#include "data/config/JsonReading.h"

Pb::PbPoint ToPoint(float x, float y, float z) {
    Pb::PbPoint point;
    point.set_x(x);
    point.set_y(y);
    point.set_z(z);
    return point;
}

// With first = 3 it takes elements 3, 4 and 5, the rotation in ReadLocation.
Pb::PbPoint ReadPoint(const Json& list, std::size_t first) {
    return ToPoint(JsonFloat(JsonAt(list, first)), JsonFloat(JsonAt(list, first + 1)),
                   JsonFloat(JsonAt(list, first + 2)));
}

Pb::PbLocation ReadLocation(const Json& list) {
    Pb::PbLocation location;
    *location.mutable_location() = ReadPoint(list);
    *location.mutable_rotation() = ReadPoint(list, 3);
    return location;
}
