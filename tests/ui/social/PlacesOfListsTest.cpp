// Pages are kept, and lists stay where he has left them: as long as they show the same.

#include <functional>

#include "data/config/ConfigManager.h"
#include "engine/ui/ScrollView.h"
#include "session/player/FriendData.h"
#include "ui/social/group/GroupScreen.h"

using Engine::Format;

namespace {

// Each Show function fills its page when given 1 and brings something else when given 2, so the
// test can treat all the pages alike.
class PlacesOfLists : public GroupScreen {
protected:
    // Forty entries, each with its number in place of "{0}".
    static std::string Many(const std::string& entry) {
        std::string all;
        // Doubled braces come out as single ones: for i = 3, "groups {{ id: {0} }} " adds "groups
        // { id: 3 } ".
        for (int i = 1; i <= 40; ++i)
            all += Format(entry, i);
        return all;
    }
    void ShowFriends(int search) {
        // Only the first search opens the page; the second result reaches it while it is open.
        // Both bring the ids 1 to 40, and only the names differ, P1 or P2.
        if (search == 1) Open(MainTabMenu::SearchFriendUI, MenuType::SearchFriendUI);
        const auto found = MakePtr<Pb::SearchPlayerResponse>();
        for (int i = 1; i <= 40; ++i)
            found->add_players(BytesOf<Pb::PlayerInfo>(Format("id: {0} name: 'P{1}' status: 1", i, search)));
        Post("OnSearchFriendResult", found);
    }
    void ShowGroups(int search) {
        if (search == 1) Open(MainTabMenu::SearchGroupUI, MenuType::SearchGroupUI);
        // The same forty groups come both times, so the list has to begin anew because a result
        // has arrived, not because its entries differ.
        Post("SearchGroup", FromText<Pb::PbGroupAbstracts>(Many("groups {{ id: {0} name: 'G{0}' }} ")));
    }
    void ShowGroup(int id) {
        const std::string members = Many("members {{ id: {0} name: 'M{0}' cups: {0} }} ");
        Open(MainTabMenu::GroupInfoUI, MenuType::GroupInfoUI,
             {FromText<Pb::PbGroupProfile>(Format("info {{ id: {0} name: 'Owls' badge_id: 120001 }} ", id) +
                                           members)});
    }
    void ShowPlayer(int id) {
        std::string profile = Format("basic_info {{ info {{ id: {0} name: 'P' }} created_at: 1 }} ", id);
        for (const Ptr<TankPrototype>& tank : *tables.TankTree)
            profile += Format("tanks {{ prototype_id: {0} level: 3 cups: 1 }} ", tank->Id);
        Open(MainTabMenu::PlayerInfoUI, MenuType::PlayerInfoUI, {FromText<Pb::PlayerProfile>(profile)});
    }
    void ShowNotices(int day) {
        constexpr const char* kNotice = "notices {{ id: {0} type: 1 text: 'Tonight!' created_at: {0} members "
                                        "{{ id: 2002 name: 'M1' }} }} ";
        // The first day sets forty notices; the second adds one, whose id 99 is not among them.
        // Either way the page is then opened again.
        if (day == 1)
            Player().GroupData->SetGroupNotices(FromText<Pb::PbGroupNotices>(Many(kNotice)));
        else
            Player().GroupData->AddGroupNotice(FromText<Pb::PbGroupNotices>(Format(kNotice, 99)));
        Post("FlushGroupNotice");
        Open(MainTabMenu::GroupOperate, MenuType::GroupOperateUI);
        Tap("notice");
    }
};

} // namespace

TEST_F(PlacesOfLists, BeginAnewForSomethingElse) {
    Join(Pb::Leader);
    struct Page {
        const char *menu, *list;
        std::function<void(int)> show; // something else each time
    };
    for (const Page& page : {Page{"SearchFriendUI", "list", [this](int search) { ShowFriends(search); }},
                             {"SearchGroup", "list", [this](int search) { ShowGroups(search); }},
                             {"GroupInfoUI", "list", [this](int id) { ShowGroup(id); }},
                             {"PlayerInfoUI", "tankPage", [this](int id) { ShowPlayer(id); }},
                             {"GroupOperateUI", "lines", [this](int day) { ShowNotices(day); }}}) {
        SCOPED_TRACE(page.menu);
        page.show(1);
        stage.Step(2);
        // Fetched once and still used after the second show, so the page and its list have to be
        // the same objects throughout.
        const auto list =
            stage.canvas->ChildByName(page.menu)->Descendant(page.list)->Get<Engine::ScrollView>();
        list->SetVerticalPosition(0.4f);
        stage.Step(2);
        // Another page covers this one and is left again, which must not move the list from 0.4.
        Open(MainTabMenu::SelectBadge, MenuType::SelectBadge);
        menus.Back();
        stage.Step(2);
        EXPECT_NEAR(list->VerticalPosition(), 0.4f, 0.01f) << "he has only looked elsewhere";
        page.show(2);
        stage.Step(2);
        // 1 is where a list begins. From 0.4 it gets there only if the new content has reset it.
        EXPECT_NEAR(list->VerticalPosition(), 1, 0.01f);
    }
}
