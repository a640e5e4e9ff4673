#pragma once

// The libraries that headers under src include, beside those of precompiled.h. The tool reads every source,
// so it gets them precompiled; the compiler is quicker without.

#include <any>
#include <atomic>
#include <charconv>
#include <chrono>
#include <condition_variable>
#include <coroutine>
#include <deque>
#include <filesystem>
#include <list>
#include <mutex>
#include <random>
#include <ranges>
#include <set>
#include <sstream>
#include <thread>
#include <unordered_set>

#include <asio/executor_work_guard.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <nlohmann/json.hpp>
