#pragma once

#include <exception>
#include <functional>
#include <optional>
#include <utility>

namespace Engine {

// A value that is read at its first use. A failure is kept: every later use throws it again without reading.
template <class T>
class Lazy {
public:
    explicit Lazy(std::function<T()> load) : load(std::move(load)) {}

    T& operator*() const {
        if (failure) std::rethrow_exception(failure);
        if (!value) {
            try {
                value.emplace(load());
            } catch (...) {
                failure = std::current_exception();
                throw;
            }
        }
        return *value;
    }
    T* operator->() const { return &**this; }

    // The next use reads anew.
    void Forget() {
        value.reset();
        failure = nullptr;
    }

private:
    std::function<T()> load;
    mutable std::optional<T> value;
    mutable std::exception_ptr failure;
};

} // namespace Engine

using Engine::Lazy;
