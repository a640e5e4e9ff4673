/*
 * Delivers events: observers register a handler under a text key, and Post calls the handlers of
 * that key at once, in the order of their slots. Each key has a table whose freed slots are used
 * again, and a running number tells entries apart that have had the same slot. RemoveObserver
 * drops a table once it is empty. NotificationObserver notes the keys it has registered under, so
 * that it can leave them all in one go.
 */
#include "foundation/events/NotificationCenter.h"

#include <algorithm>

#include "engine/core/EngineLog.h"
#include "engine/core/Sandbox.h"
#include "engine/core/Text.h"

using Engine::EngineLog;

NotificationCenter& NotificationCenter::DefaultCenter() {
    static NotificationCenter defaultCenter;
    return Engine::Sandbox::Own(defaultCenter);
}

NotificationArgs& NotificationCenter::NoArgs() {
    static NotificationArgs none;
    none.clear(); // a handler may have put something in
    return none;
}

NotificationCenter::Entry* NotificationCenter::Table::Find(const NotificationSubject& observer) {
    // A new observer may have the address of one that is gone but still in the table.
    const auto found = std::ranges::find_if(entries, [&](const Entry& entry) {
        // A freed slot has no handler and is passed over before its observer is compared.
        return entry.handler && entry.observer.Identity() == observer.Identity() &&
               entry.observer.IsGone() == observer.IsGone();
    });
    return found == entries.end() ? nullptr : &*found;
}

void NotificationCenter::Table::Remove(Entry* entry) {
    if (!entry) return;
    // The slot is emptied, not erased, so the entries behind it keep their places while Post goes
    // through them by index.
    freed.push_back(static_cast<std::size_t>(entry - entries.data()));
    *entry = Entry();
    --count;
}

void NotificationCenter::AddObserver(const NotificationSubject& observer, std::string_view key,
                                     NotificationHandler0 handler) {
    // The flag records which kind of handler was meant, so that Post can tell an empty function
    // from one of the other kind.
    AddObserverFunc(observer, key, {std::move(handler), {}, false});
}

void NotificationCenter::AddObserver(const NotificationSubject& observer, std::string_view key,
                                     NotificatonHandlerN handler) {
    AddObserverFunc(observer, key, {{}, std::move(handler), true});
}

void NotificationCenter::AddObserverFunc(const NotificationSubject& observer, std::string_view key,
                                         Handler handler) {
    if (key.empty()) {
        EngineLog::Normal("Null notification specified for notification in AddObserver.");
        return;
    }
    if (!observer.Identity()) {
        EngineLog::Normal("Null observer specified for notification in AddObserver.");
        return;
    }
    auto place = notifications.find(key);
    if (place == notifications.end())
        place = notifications.emplace(std::string(key), std::make_shared<Table>()).first;
    Table& table = *place->second;
    // A second handler of the same observer for the same key is dropped; the first one stays.
    if (table.Find(observer)) return;
    Entry entry{observer, std::make_shared<const Handler>(std::move(handler)), ++nextNumber};
    if (table.freed.empty()) {
        table.entries.push_back(std::move(entry));
    } else {
        // Takes the slot that was freed last: after 1 and then 4 were freed, the next entry goes
        // to 4 and the one after it to 1. Handlers therefore don't always run in the order in
        // which they were added.
        table.entries[table.freed.back()] = std::move(entry);
        table.freed.pop_back();
    }
    ++table.count;
}

void NotificationCenter::RemoveObserver(const NotificationSubject& observer) {
    for (auto place = notifications.begin(); place != notifications.end();) {
        place->second->Remove(place->second->Find(observer));
        // The iterator of an erased table can't be advanced, so erase supplies the next one.
        place = place->second->count == 0 ? notifications.erase(place) : std::next(place);
    }
}

void NotificationCenter::RemoveObserver(const NotificationSubject& observer, std::string_view key) {
    const auto place = notifications.find(key);
    if (place == notifications.end()) {
        EngineLog::Warning("No need to remove notification not exist");
        return;
    }
    place->second->Remove(place->second->Find(observer));
    if (place->second->count == 0) notifications.erase(place);
}

void NotificationCenter::Post(std::string_view key, NotificationArgs& args) {
    const auto place = notifications.find(key);
    if (place == notifications.end()) return;
    // Handlers may change the table, and even drop it: it is kept to the end. Observers that come in
    // meanwhile wait for the next post, removed ones aren't called any more.
    const std::shared_ptr<Table> table = place->second;
    // If this is 7, an entry that a handler adds gets 8 and is skipped, even when it lands in a
    // freed slot further on.
    const std::uint64_t newest = nextNumber;
    std::vector<std::uint64_t> gone;
    // Goes by index and reads the size each time, since a handler that adds an observer may move
    // the vector's storage.
    for (std::size_t i = 0; i < table->entries.size(); ++i) {
        // This copy keeps the function alive while it runs, even if it removes its own entry.
        const std::shared_ptr<const Handler> handler = table->entries[i].handler;
        if (!handler || table->entries[i].number > newest) continue;
        if (table->entries[i].observer.IsGone()) {
            EngineLog::Error("Opps! Receive notification '{0}', but observer has been destroyed ", key);
            // Notes the number and not the slot, which a later handler may free and fill with
            // another observer.
            gone.push_back(table->entries[i].number);
        } else if (handler->takesArgs ? !handler->withArgs : !handler->plain) {
            EngineLog::Error("Opps! Receive notification '{0}', but handler has been destroyed ", key);
        } else if (handler->takesArgs) {
            handler->withArgs(args);
        } else {
            handler->plain();
            if (!args.empty())
                EngineLog::Warning("handler '{0}' receive useless paramter. notfication: {1}",
                                   Engine::TypeName(handler->plain.target_type()), key);
        }
    }
    // Clears out the observers found gone after the calls are over. An entry that has taken such a
    // slot meanwhile has another number and stays.
    for (const std::uint64_t number : gone)
        for (Entry& entry : table->entries)
            if (entry.number == number) table->Remove(&entry);
}

void NotificationObserver::Add(std::string_view subject, NotificationHandler0 handler) {
    NotificationCenter::DefaultCenter().AddObserver(Observer, subject, std::move(handler));
    Record(subject);
}

void NotificationObserver::Add(std::string_view subject, NotificatonHandlerN handler) {
    NotificationCenter::DefaultCenter().AddObserver(Observer, subject, std::move(handler));
    Record(subject);
}

void NotificationObserver::Record(std::string_view subject) {
    // One note for each key is enough, since the center keeps one handler for an observer and key.
    if (std::ranges::find(_subjects, subject) == _subjects.end()) _subjects.emplace_back(subject);
}

void NotificationObserver::Remove() {
    // The keys stay noted, so a later Add of the same key records nothing new and the next Remove
    // still covers it.
    for (const std::string& subject : _subjects)
        NotificationCenter::DefaultCenter().RemoveObserver(Observer, subject);
}
