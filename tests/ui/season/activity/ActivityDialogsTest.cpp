// The line that a player types for an activity, and the activity that is a web page.

#include "engine/device/Device.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextInput.h"
#include "session/service/OnlineManager.h"
#include "ui/season/activity/ActivityBase.h"
#include "ui/season/activity/ActivityStage.h"
#include "ui/season/activity/ConfirmInputDialogController.h"

using namespace Client::UI::Activity;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;

namespace {

// Ask() shows the dialog and keeps it in the fixture, where the other helpers and the callback
// find it. A second Ask() replaces it, while the list of sent lines goes on.
class ActivityDialogs : public ActivityStage {
protected:
    Ref<Object> Ask(std::int32_t limit) {
        ConfirmInputDialogController::Show("L731-WriteCDK", "L732-OK", limit,
                                           [this](const std::string& text) {
                                               // The state is read at the moment of sending: a
                                               // dialog that sent first and closed afterwards would
                                               // leave "邀请码 (open)" in the list.
                                               sent.push_back(text + (dialog->IsActive() ? " (open)" : ""));
                                           });
        stage.Step();
        return dialog = stage.overlay->Descendant("ConfirmInputDialog");
    }
    std::string Typed() { return dialog->Descendant("input")->Get<Engine::TextInput>()->GetText(); }
    bool IsGrey() { return dialog->Descendant("send")->Get<Engine::Image>()->IsGrey(); }

    Ref<Object> dialog;
    std::vector<std::string> sent;
};

// Stands in for the device as long as it lives and takes itself out at the end, so a test has to
// keep it in scope. Shown and hidden pages share one list, which keeps their order; pages opened
// in the browser have their own.
struct Phone : Engine::Device {
    Phone() { Install(this); }
    ~Phone() override { Install(nullptr); }
    void ShowPage(std::string_view address) override { pages.emplace_back(address); }
    void HidePage() override { pages.emplace_back("hidden"); }
    void OpenPage(std::string_view address) override { browsed.emplace_back(address); }
    std::vector<std::string> pages, browsed;
};

} // namespace

TEST_F(ActivityDialogs, AskForALineOfLimitedLength) {
    // Three wide characters at two each fill the limit of 6 exactly, so a further "x" would make 7
    // and is left out.
    Ask(6);
    EXPECT_TRUE(IsGrey());
    Tap(dialog->Descendant("send"));
    EXPECT_TRUE(dialog->IsActive()) << "there is nothing to send";

    const Ref<Object> input = dialog->Descendant("input");
    stage.Type(input, "邀请码");
    EXPECT_EQ(Typed(), "邀请码");
    EXPECT_FALSE(IsGrey());
    stage.Type(input, "x");
    EXPECT_EQ(Typed(), "邀请码") << "a wide character counts two";
    Tap(dialog->Descendant("send"));
    EXPECT_THAT(sent, ElementsAre("邀请码")) << "closed before";

    // Asking again must start with an empty line, whatever was sent before.
    Ask(200);
    EXPECT_EQ(Typed(), "");
    EXPECT_TRUE(IsGrey());
    Tap(dialog->Descendant("close"));
    EXPECT_FALSE(dialog->IsActive());
    EXPECT_EQ(sent.size(), 1u);
}

TEST_F(ActivityDialogs, AWebPageIsShownWhileItsActivityIs) {
    Phone phone;
    OnlineManager::ShareManager().UsingSeverId = "3";
    // In the link {1} becomes the server id "3" from above, and {0} becomes 1001 at both of its
    // places.
    Configure(Open(1, "a_type: 12 link_url: 'http://news/{1}?me={0}&again={0}'") +
              Open(2, "link_url: 'http://plain'"));
    const Ref<Object> object = stage.Open("UI/Activity/WebActivity");
    const Ref<ActivityBase> page = object->Get<ActivityBase>();
    page->FlushUI(Player().ActivityData->GetActivityPrototype(1));
    Tap(object->Descendant("open"));
    EXPECT_THAT(phone.browsed, ElementsAre("http://news/3?me=1001&again=1001"));
    object->SetActive(false);
    object->SetActive(true);
    page->FlushUI(Player().ActivityData->GetActivityPrototype(2));
    // Switching the page off hides it, but switching it on shows nothing yet: the next entry comes
    // only from FlushUI, with the second activity. The tap on "open" has left no entry here
    // either.
    EXPECT_THAT(phone.pages, ElementsAre("http://news/3?me=1001&again=1001", "hidden", "http://plain"));
}
