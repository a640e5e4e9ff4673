#pragma once

// The libraries that few headers under src include. The tool reads every source, so it gets them precompiled;
// the compiler is quicker without.

#include <asio/executor_work_guard.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
