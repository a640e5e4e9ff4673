// One frame in which a conversation of 5,000 lines is scrolled, with and without its picture; and what it
// takes to show it again when a line has come.

#include <memory>
#include <vector>

#include <benchmark/benchmark.h>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/draw/PaintedLayer.h"
#include "engine/draw/Screen.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "fixtures/GameTables.h"
#include "fixtures/Paths.h"
#include "foundation/util/Protobuf.h"
#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"
#include "session/player/chat/ChatData.h"
#include "ui/social/chat/ChatUIController.h"

namespace {

constexpr int kLines = 5000;
constexpr std::int64_t kOwn = 1001, kFriend = 5;

// Makes the messages from "from" up to but without "to". Ids and times are one higher than the
// index, so they start at 1 and grow together: Lines(5000, 5001) gives one message with the id
// 5001, sent by the friend because 5000 is even.
Ptr<Pb::TextMessages> Lines(int from, int to) {
    const auto messages = MakePtr<Pb::TextMessages>();
    for (int i = from; i < to; ++i) { // in turns, so that none are joined
        Pb::TextMessage& line = *messages->add_messages();
        line.mutable_channel()->set_channel(static_cast<std::int32_t>(ChannelKind::P2P));
        line.set_msg_cached_id(i + 1);
        line.set_sender_id(i % 2 ? kOwn : kFriend);
        line.set_receiver_id(i % 2 ? kFriend : kOwn);
        line.set_timestamp(i + 1);
        Pb::PbString text;
        text.set_value("Line " + std::to_string(i) +
                       ": meet me at the old mill, and bring the others along. " +
                       std::string(static_cast<std::size_t>(i % 7) * 20, 'a'));
        // The content field holds a serialized message of its own, not the bare text.
        line.set_content(Protobuf::Serialize(text));
    }
    return messages;
}

class LongTalk {
public:
    // The own player is set up first, then the friend and his info, and then the lines between the
    // two. The window is opened last, so it finds the whole conversation there.
    LongTalk() {
        tables.Load();
        const auto login = MakePtr<Pb::LoginResponse>();
        login->mutable_player_data()->mutable_info()->set_id(kOwn);
        login->mutable_extra_data();
        PlayerData::Instance().InitData(login);
        const auto friends = MakePtr<Pb::PbFriendData>();
        friends->add_friends(kFriend);
        PlayerData::Instance().FriendData->SetFriendData(friends);
        const auto info = MakePtr<Pb::PlayerInfo>();
        info->set_id(kFriend);
        PlayerData::Instance().FriendData->UpdateFriendInfos({info});
        PlayerData::Instance().FriendData->IsInitData = true;
        PlayerData::Instance().ChatData->AddMessages(Lines(0, kLines));

        world.Part<Engine::Screen>().SetSize(1280, 720);
        const auto canvas = world.Create("MainUICanvas");
        canvas->SetTag("MainUICanvas");
        canvas->Add<Engine::Canvas>();
        Engine::Instantiate(Engine::Template::Load("UI/TopMenu/TopMenu"), canvas);
        window = Client::UI::Chat::ChatUIController::ShowChatUI(Client::UI::Chat::ChatBtnType::FriendChat)
                     ->GetObject();
        world.Step();
        lines = window->Descendant("friendTab")->Descendant("lines")->Get<Engine::ScrollView>();
    }
    // PlayerData is shared by the whole process. Without this, the next benchmark would start with
    // the lines of this one.
    ~LongTalk() { PlayerData::Clear(); }

    // Moves the content by 60 a call and jumps back to its height less 1000 once 60 or less is
    // left: 130 becomes 70, then 10, and then the far end again. So every frame scrolls, however
    // many are run.
    void Scroll() {
        Engine::Rectangle& content = *lines->Content();
        const float place = content.AnchoredPosition().y;
        content.SetAnchoredPosition({0, place > 60 ? place - 60 : content.Height() - 1000});
    }

    Engine::LogCapture log;
    GameTables tables;
    Engine::World world;
    Engine::Ref<Engine::Object> window;
    Engine::Ref<Engine::ScrollView> lines;
};

// Paints as a window does: what looks as before isn't painted again.
void ScrollChat(benchmark::State& state) {
    LongTalk talk;
    Engine::PaintedLayer layer;
    for (auto _ : state) {
        talk.Scroll();
        talk.world.Step();
        // With 0, the frame is still scrolled and stepped, but nothing is painted. The difference
        // between the two runs is the picture.
        if (state.range(0))
            layer.Update(1280, 720, [&](Engine::Painter& painter) {
                talk.world.Part<Engine::Screen>().PaintCanvases(painter);
            });
    }
}
BENCHMARK(ScrollChat)->ArgName("painted")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

void HearOneMore(benchmark::State& state) {
    LongTalk talk;
    // Goes on where the first lines ended, so each message has a new id and a later time. The
    // conversation therefore grows by one line per iteration.
    int line = kLines;
    for (auto _ : state) {
        PlayerData::Instance().ChatData->AddMessages(Lines(line, line + 1));
        ++line;
        talk.world.Step();
    }
}
BENCHMARK(HearOneMore)->Unit(benchmark::kMillisecond);

} // namespace
