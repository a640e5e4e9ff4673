#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/core/Value.h"

// The arguments of a post: the same array for every handler, which may change its elements.
using NotificationArgs = std::vector<Value>;
using NotificationHandler0 = std::function<void()>;
using NotificatonHandlerN = std::function<void(NotificationArgs&)>;

// An observer. Scene objects and components count as gone once they are destroyed; other objects never do and
// must be removed before they go.
class NotificationSubject {
public:
    // For scripts, which can't use the constructors below.
    static NotificationSubject Of(Engine::Tracked* observer) { return observer; }

    NotificationSubject(std::nullptr_t) {}
    template <class T>
    NotificationSubject(T* observer) {
        if constexpr (std::derived_from<T, Engine::Tracked>) {
            tracked = Engine::Ref<Engine::Tracked>(const_cast<std::remove_const_t<T>*>(observer));
            identity = static_cast<const Engine::Tracked*>(observer);
        } else if constexpr (std::is_polymorphic_v<T>) {
            identity = dynamic_cast<const void*>(observer);
        } else {
            identity = observer;
        }
        isTracked = std::derived_from<T, Engine::Tracked>;
    }

    const void* Identity() const { return identity; }
    bool IsGone() const { return isTracked && !tracked; }

private:
    const void* identity = nullptr;
    Engine::Ref<Engine::Tracked> tracked;
    bool isTracked = false;
};

// The event bus of the client. Everybody who observes a key is called at once, inside the post. Main thread
// only. The Events.md beside the code that posts lists its keys, with their arguments in order and the exact
// type that each Value holds.
class NotificationCenter {
public:
    static NotificationCenter& DefaultCenter();

    // An observer has one handler a key: a second one for the same key is dropped.
    void AddObserver(const NotificationSubject& observer, std::string_view key, NotificationHandler0 handler);
    void AddObserver(const NotificationSubject& observer, std::string_view key, NotificatonHandlerN handler);
    template <class T, class Base>
        requires std::derived_from<T, Base>
    void AddObserver(T* observer, std::string_view key, void (Base::*method)()) {
        AddObserver(NotificationSubject(observer), key,
                    NotificationHandler0([observer, method] { (observer->*method)(); }));
    }
    template <class T, class Base>
        requires std::derived_from<T, Base>
    void AddObserver(T* observer, std::string_view key, void (Base::*method)(NotificationArgs&)) {
        AddObserver(
            NotificationSubject(observer), key,
            NotificatonHandlerN([observer, method](NotificationArgs& args) { (observer->*method)(args); }));
    }

    void RemoveObserver(const NotificationSubject& observer);
    void RemoveObserver(const NotificationSubject& observer, std::string_view key);

    // An exception of a handler ends the post and reaches the caller.
    void PostNotification(std::string_view key) { Post(key, NoArgs()); }
    void PostNotification(std::string_view key, NotificationArgs& args) { Post(key, args); }
    template <class First, class... Rest>
        requires(!std::is_same_v<std::remove_cvref_t<First>, NotificationArgs>)
    void PostNotification(std::string_view key, First&& first, Rest&&... rest) {
        NotificationArgs args;
        args.reserve(1 + sizeof...(rest));
        args.emplace_back(std::forward<First>(first));
        (args.emplace_back(std::forward<Rest>(rest)), ...);
        Post(key, args);
    }

    // Keys that somebody observes; for diagnosis.
    std::size_t KeyCount() const { return notifications.size(); }

private:
    struct Handler {
        NotificationHandler0 plain;
        NotificatonHandlerN withArgs;
        bool takesArgs;
    };
    struct Entry {
        NotificationSubject observer = nullptr; // none: a freed place
        std::shared_ptr<const Handler> handler;
        std::uint64_t number = 0;
    };
    struct Table {
        std::vector<Entry> entries;
        std::vector<std::size_t> freed; // the last freed place is used again first
        std::size_t count = 0;

        Entry* Find(const NotificationSubject& observer);
        void Remove(Entry* entry); // none changes nothing
    };
    struct KeyHash {
        using is_transparent = void;
        std::size_t operator()(std::string_view key) const { return std::hash<std::string_view>()(key); }
    };

    static NotificationArgs& NoArgs();
    void AddObserverFunc(const NotificationSubject& observer, std::string_view key, Handler handler);
    void Post(std::string_view key, NotificationArgs& args);

    std::unordered_map<std::string, std::shared_ptr<Table>, KeyHash, std::equal_to<>> notifications;
    std::uint64_t nextNumber = 0;
};

// The keys that one observer registered here, to be removed together.
class NotificationObserver {
public:
    explicit NotificationObserver(const NotificationSubject& observer) : Observer(observer) {}
    void Add(std::string_view subject, NotificationHandler0 handler);
    void Add(std::string_view subject, NotificatonHandlerN handler);
    void Remove();

private:
    void Record(std::string_view subject);

    NotificationSubject Observer;
    std::vector<std::string> _subjects;
};
