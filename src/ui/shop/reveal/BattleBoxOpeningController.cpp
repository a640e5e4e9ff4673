/*
 * Queues the results granted to the player and passes them to the presenter one at a time. Refresh
 * takes new ones, from the opening of the menu or from "AddChest", and starts playing if nothing
 * is shown. The "Back" command leads to SetNextData, which moves on to the next result with
 * something to show, then to the unlocked slots, and finally leaves the menu. While a result is
 * shown, dataIndex is already one past it, and both Rewind and the sums of later items count on
 * that.
 */
#include "ui/shop/reveal/BattleBoxOpeningController.h"

#include <algorithm>
#include <charconv>

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "foundation/util/Numbers.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/tanks/TankModelStage.h"

using Engine::EngineLog;

namespace Client::UI::BattleBox {

namespace {

bool IsCurrentMenu() { return &MainUIMenuManager::Instance().CurrentMenu() == &MenuType::BattleBox; }

// Calls the action for each item given, with a flag that tells whether it replaces another. A
// source 10 that gave 20 is translated; a source 10 that gave 10, or an entry without a source, is
// not.
template <class Action>
void ForEachItem(const ChestResult::Entries& entries, Action action) {
    for (const Pb::ReplaceItem& entry : entries)
        for (const Pb::PlayerItem& item : entry.dest_items())
            action(item, entry.has_src_item() && entry.src_item().id() != item.id());
}

// Whether the tables know the item; otherwise there is no card for it.
bool CanBeShown(const Pb::PlayerItem& item) {
    if (ConfigManager::Instance()->ContainsItem(item.id())) return true;
    EngineLog::Error("There is no item {0} to be shown", item.id());
    return false;
}

} // namespace

// --- opening

// Opened a second time, the menu would lead back to itself and show the first rewards again.
void BattleBoxOpeningController::Open(Arguments args) {
    if (IsCurrentMenu())
        NotificationCenter::DefaultCenter().PostNotification("AddChest", args);
    else
        MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::BattleBox, std::move(args));
}

void BattleBoxOpeningController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    // Results that arrive while the menu is open take the same path as those it was opened with.
    events.AddObserver(this, "AddChest", &BattleBoxOpeningController::Refresh);
    events.AddObserver(this, "OnChangeShareBigin",
                       NotificationHandler0([this] { Presenter().ShowShareButton(false); }));
    events.AddObserver(this, "OnChangeShareEnd",
                       NotificationHandler0([this] { Presenter().ShowShareButton(true); }));
}

void BattleBoxOpeningController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    if (TankModelStage::Instance) TankModelStage::Instance->ShowMainBg(false);
    // Has to come before the arguments are read: it makes IsPlaying false, so that the calls below
    // start the interrupted result again instead of only adding to the queue.
    if (isInterrupted) Rewind();
    if (args.size() == 2) {
        AddUnlock(args[0].As<std::string>());
    } else if (args.size() == 1 || args.size() == 3) {
        const auto* list = args[0].Find<RecordList<Pb::ShowItem>>();
        if (!list) return;
        // The way back from another menu repeats results that are in the queue already.
        const bool isKnown = !list->empty() && std::ranges::find(allData, list->back()) != allData.end();
        // For known results the index is kept, as the result that starts anew still needs it.
        if (!isKnown) mainTokenindex = args.size() == 3 ? args[1].As<std::int32_t>() : 0;
        // Known results add nothing, but the call is still needed: with an empty list it starts
        // the rewound queue.
        SetAllData(isKnown ? RecordList<Pb::ShowItem>() : *list);
    }
}

void BattleBoxOpeningController::OnDisable() {
    // After the last result SetNextData has reset the state before leaving, so a normal end
    // doesn't count as an interruption.
    isInterrupted = IsPlaying();
    if (TankModelStage::Instance) TankModelStage::Instance->ShowMainBg(true);
}

// A result that another menu has interrupted starts anew.
void BattleBoxOpeningController::Rewind() {
    isInterrupted = false;
    // Drops the results before the interrupted one. With dataIndex 3, the result at index 2 was on
    // show, so two are erased and it becomes the first.
    if (dataIndex > 0) allData.erase(allData.begin(), allData.begin() + dataIndex - 1);
    dataIndex = 0;
    // The slot itself stays at the front of the list, so an interrupted unlock is shown again too.
    showsUnlock = false;
}

void BattleBoxOpeningController::AddUnlock(const std::string& slotId) {
    std::int32_t slot = 0;
    // A text that doesn't start with a number leaves the slot at 0.
    std::from_chars(slotId.data(), slotId.data() + slotId.size(), slot);
    // A slot that is already waiting isn't queued twice.
    if (std::ranges::find(unlockedSlots, slot) == unlockedSlots.end()) unlockedSlots.push_back(slot);
    if (!IsPlaying()) SetNextData();
}

void BattleBoxOpeningController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<BattleBoxOpeningController> commands{
        {"Back", &BattleBoxOpeningController::SetNextData}};
    commands.Run(*this, command, args);
}

// --- the queue

void BattleBoxOpeningController::SetAllData(const RecordList<Pb::ShowItem>& list) {
    allData.insert(allData.end(), list.begin(), list.end());
    if (!IsPlaying()) SetNextData();
}

// Moves on by one step, whether it is called to start the queue or to leave what is on show.
void BattleBoxOpeningController::SetNextData() {
    // The slot on show is the front one, as new slots are only added at the end. It is removed
    // here, once the player has moved on, and not when it is first shown.
    if (showsUnlock) unlockedSlots.erase(unlockedSlots.begin());
    showsUnlock = false;
    // Results that can't be decoded or have nothing to show are skipped. The index is raised
    // before Play runs, so Play sees it pointing at the result after its own.
    while (dataIndex < std::ssize(allData))
        if (Play(*allData[static_cast<std::size_t>(dataIndex++)])) return;
    // The queue is only emptied once it has run out. Index 0 then means that nothing is playing,
    // which has to be in place before the menu is left.
    allData.clear();
    dataIndex = 0;
    if (!PlayUnlock()) Leave();
}

// An opened chest shows its basic and random items together, summed up by id. A chest that isn't
// opened shows one of its lists, and anything else shows its basic entries one by one. In each
// case the items are split into kept and translated ones.
bool BattleBoxOpeningController::Play(const Pb::ShowItem& result) {
    const std::optional<ChestResult> content = ChestResult::Decode(result);
    if (!content) return false;
    ItemList kept, translated;
    if (content->isOpened) {
        kept = GetListPlayerItem(content->basic, content->random, false);
        translated = GetListPlayerItem(content->basic, content->random, true);
    } else if (content->isChest) {
        // The random entries are used only when there are no basic ones.
        const ChestResult::Entries& shown = content->basic.empty() ? content->random : content->basic;
        kept = GetListPlayerItem(shown, {}, false);
        translated = GetListPlayerItem(shown, {}, true);
    } else {
        kept = GetSingleItems(content->basic, false);
        translated = GetSingleItems(content->basic, true);
    }
    if (kept.empty() && translated.empty()) {
        EngineLog::Error("Item {0} gave nothing that can be shown", result.item_id());
        return false;
    }
    ItemAmounts later;
    // Sums up what the waiting results will still bring. With the first of three results on show,
    // dataIndex is 1, and those at 1 and 2 are counted.
    for (std::size_t i = static_cast<std::size_t>(dataIndex); i < allData.size(); ++i)
        CaculateNum(*allData[i], later);
    if (content->isOpened)
        SetChestData(kept, translated, result.item_id(), mainTokenindex, later);
    else
        SetSingleData(kept, translated, later);
    return true;
}

bool BattleBoxOpeningController::PlayUnlock() {
    // Slots that the tables don't know are dropped on the way. The one found stays in the list
    // until SetNextData removes it.
    for (; !unlockedSlots.empty(); unlockedSlots.erase(unlockedSlots.begin())) {
        const auto slot = ConfigManager::Instance()->GetModeSlotPrototype(unlockedSlots.front());
        if (!slot) continue;
        showsUnlock = true;
        SetLockData(*slot);
        return true;
    }
    return false;
}

void BattleBoxOpeningController::Leave() {
    const auto back = [] {
        // Checked again when it runs, because by the time of the delayed call another menu may be
        // the current one, and that must not be closed.
        if (IsCurrentMenu()) MainUIMenuManager::Instance().Back(true);
    };
    // While the menu is being opened, it isn't the current one yet.
    if (IsCurrentMenu())
        back();
    else
        CallLater("Leave", 0, back);
}

// --- what is in a result

ItemList BattleBoxOpeningController::GetListPlayerItem(const ChestResult::Entries& list,
                                                       const ChestResult::Entries& secondList,
                                                       bool translated) {
    ItemList items;
    const auto add = [&](const Pb::PlayerItem& item, bool isTranslated) {
        // The callers run this once for each value of the flag, so an item lands in exactly one of
        // the two lists, and an unknown one in neither.
        if (isTranslated == translated && CanBeShown(item)) AddList(items, item);
    };
    ForEachItem(list, add);
    ForEachItem(secondList, add);
    return items;
}

ItemList BattleBoxOpeningController::GetSingleItems(const ChestResult::Entries& list, bool translated) {
    ItemList items;
    ForEachItem(list, [&](const Pb::PlayerItem& item, bool isTranslated) {
        if (isTranslated == translated && CanBeShown(item)) *items.Add() = item;
    });
    return items;
}

// An item that is in the list already moves to its end, with the sum of both.
void BattleBoxOpeningController::AddList(ItemList& list, const Pb::PlayerItem& item) {
    Pb::PlayerItem sum = item;
    const auto same = std::ranges::find(list, item.id(), &Pb::PlayerItem::id);
    if (same != list.end()) {
        // The old value has to be read before the erase, which invalidates the iterator. Adding 3
        // of A to [A 5, B 2] gives [B 2, A 8].
        sum.set_value(SaturatingSum(same->value(), item.value()));
        list.erase(same);
    }
    *list.Add() = sum;
}

void BattleBoxOpeningController::CaculateNum(const Pb::ShowItem& result, ItemAmounts& totals) {
    const std::optional<ChestResult> content = ChestResult::Decode(result);
    if (!content) return;
    // The flag is ignored: kept and translated items count alike towards the total of their id.
    const auto add = [&](const Pb::PlayerItem& item, bool) {
        std::int32_t& total = totals[item.id()];
        total = SaturatingSum(total, item.value());
    };
    ForEachItem(content->basic, add);
    ForEachItem(content->random, add);
}

// --- to the presenter

void BattleBoxOpeningController::SetChestData(const ItemList& basic, const ItemList& translated,
                                              std::int32_t chestId, std::int32_t index,
                                              const ItemAmounts& later) {
    // "basic" holds the kept items of both the basic and the random entries here.
    Presenter().SetData(basic, translated, chestId, index, later);
}

void BattleBoxOpeningController::SetSingleData(const ItemList& kept, const ItemList& translated,
                                               const ItemAmounts& later) {
    Presenter().SetSingleData(kept, translated, later);
}

void BattleBoxOpeningController::SetLockData(const BattleModeSlotPrototype& slot) {
    Presenter().SetLockModeData(slot);
}

} // namespace Client::UI::BattleBox
