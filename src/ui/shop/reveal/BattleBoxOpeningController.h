#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/config/RecordLists.h"
#include "data/records/battles/BattleModeSlotPrototype.h"
#include "data/records/items/ItemList.h"
#include "proto/item.pb.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/shop/reveal/BattleBoxOpeningPresenter.h"
#include "ui/shop/reveal/ChestResult.h"

namespace Client::UI::BattleBox {

// The menu that shows the player all that he is granted, result by result. What comes while it is open waits
// for its turn; after the last one the menu goes back.
class BattleBoxOpeningController : public PanelController<BattleBoxOpeningPresenter, MenuBaseController> {
public:
    // Opens the menu, or adds to what it shows already. The arguments are
    // - a RecordList<Pb::ShowItem>, for a token chest with its index (1 medals, 0 stars) and a 0 behind it,
    // or
    // - the id of a mode slot as a text, and "unlock".
    static void Open(Arguments args);

    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

    void SetAllData(const RecordList<Pb::ShowItem>& list);
    void SetNextData();

protected:
    void Initialize() override;
    void OnDisable() override;

private:
    bool IsPlaying() const { return dataIndex != 0 || showsUnlock; }
    void Rewind();
    void AddUnlock(const std::string& slotId);
    bool Play(const Pb::ShowItem& result); // false when there is nothing to be seen in it
    bool PlayUnlock();
    void Leave();

    // The items of both lists: those given in place of what was rolled (translated), or all others.
    static ItemList GetListPlayerItem(const ChestResult::Entries& list,
                                      const ChestResult::Entries& secondList, bool translated);
    static ItemList GetSingleItems(const ChestResult::Entries& list, bool translated); // nothing is summed up
    static void AddList(ItemList& list, const Pb::PlayerItem& item);
    static void CaculateNum(const Pb::ShowItem& result, ItemAmounts& totals);

    void SetChestData(const ItemList& basic, const ItemList& translated, std::int32_t chestId,
                      std::int32_t index, const ItemAmounts& later);
    void SetSingleData(const ItemList& kept, const ItemList& translated, const ItemAmounts& later);
    void SetLockData(const BattleModeSlotPrototype& slot);

    RecordList<Pb::ShowItem> allData;
    std::int32_t dataIndex = 0; // index of the next result; 0 while nothing is played
    std::int32_t mainTokenindex = 0;
    std::vector<std::int32_t> unlockedSlots; // shown after all results
    bool showsUnlock = false;                // the first unlocked slot is shown
    bool isInterrupted = false;              // another menu came between
};

} // namespace Client::UI::BattleBox
