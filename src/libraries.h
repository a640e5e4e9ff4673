#pragma once

// The libraries that take long to read. They are precompiled with precompiled.h and the messages' headers; a
// source still includes what it uses, since the linter reads it without them.

#include <any>
#include <atomic>
#include <charconv>
#include <chrono>
#include <cmath>
#include <condition_variable>
#include <coroutine>
#include <deque>
#include <filesystem>
#include <fstream>
#include <list>
#include <mutex>
#include <random>
#include <ranges>
#include <set>
#include <sstream>
#include <thread>
#include <unordered_set>

#include <fmt/format.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>
#include <nlohmann/json.hpp>
