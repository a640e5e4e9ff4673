#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <vector>

// The publisher's account kit: its entry points, and its answers as events.
namespace Sorel::SDK {

struct EventArgsString {
    std::string value;
};
struct SorelError {
    std::string errorCode;
    std::string errorMsg;
};
struct NoArgs {};

// Raised on the kit's thread. Handlers may be added and removed on any other one meanwhile.
template <class Args>
class SorelEvent {
public:
    using Handler = std::function<void(const void* sender, const Args& args)>;

    // Gives the number with which Remove takes the handler out again.
    int Add(Handler handler) {
        const int number = ++lastNumber;
        Change([&](List& list) { list.push_back({number, handler}); });
        return number;
    }
    void Remove(int number) {
        Change([&](List& list) { std::erase_if(list, [&](const Entry& e) { return e.number == number; }); });
    }
    void Raise(const void* sender, const Args& args) const {
        // Keeps the list alive while others change it.
        const std::shared_ptr<const List> list = handlers.load();
        for (const Entry& entry : *list)
            entry.handler(sender, args);
    }

private:
    struct Entry {
        int number;
        Handler handler;
    };
    using List = std::vector<Entry>;

    template <class Edit>
    void Change(Edit edit) {
        std::shared_ptr<const List> old = handlers.load();
        std::shared_ptr<List> changed;
        do {
            changed = std::make_shared<List>(*old);
            edit(*changed);
        } while (!handlers.compare_exchange_weak(old, changed));
    }

    std::atomic<int> lastNumber = 0;
    std::atomic<std::shared_ptr<const List>> handlers = std::make_shared<const List>();
};

// The kit calls these methods by their names.
class SorelLoginCallback {
public:
    void onLoginSuccess(const std::string& userJson) { OnLoginSuccess.Raise(this, {userJson}); }
    void onLoginFailed(const std::string& code, const std::string& message) {
        OnLoginFailed.Raise(this, {code, message});
    }

    SorelEvent<EventArgsString> OnLoginSuccess; // what the kit knows about the user, as JSON; a secret
    SorelEvent<SorelError> OnLoginFailed;
};

class SorelSignupCallback {
public:
    void onSignUpSuccess() { OnSignupSuccess.Raise(this, {}); }
    void onSignUpFailed(const std::string& code, const std::string& message) {
        OnSignupFailed.Raise(this, {code, message});
    }

    SorelEvent<NoArgs> OnSignupSuccess;
    SorelEvent<SorelError> OnSignupFailed;
};

class SorelChangePasswordCallback {
public:
    void onChangeSuccess() { OnChangeSuccess.Raise(this, {}); }
    void onChangeFailed(const std::string& code, const std::string& message) {
        OnChangeFailed.Raise(this, {code, message});
    }

    SorelEvent<NoArgs> OnChangeSuccess;
    SorelEvent<SorelError> OnChangeFailed;
};

// The entry points. Without the kit they do nothing.
class SorelGlobal {
public:
    // The kit shows an interface of its own; the callback is kept until it has answered.
    void UILogin(const std::shared_ptr<SorelLoginCallback>& callback);
    void UILogout();
};

} // namespace Sorel::SDK
