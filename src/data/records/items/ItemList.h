#pragma once

#include <google/protobuf/repeated_field.h>

#include "proto/item.pb.h"

// Items with amounts: costs, rewards, contents. The same type as in messages.
using ItemList = google::protobuf::RepeatedPtrField<Pb::PlayerItem>;
