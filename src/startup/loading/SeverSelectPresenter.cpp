/*
 * Shows the chosen server and the list of all servers, and turns clicks into the commands "login",
 * "selectServer" and "refresh servers". SetCurrentServerName keeps the state by which
 * OnLoginButtonClick later decides. While the chosen server is closed, a delayed call asks for the
 * list again. Rows for servers and lines of the agreement are hidden and reused rather than
 * destroyed.
 */
#include "startup/loading/SeverSelectPresenter.h"

#include <algorithm>
#include <charconv>

#include <glib.h>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/core/Text.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "foundation/util/Numbers.h"
#include "startup/GameResUpdateManager.h"
#include "ui/framework/tips/TipsUIController.h"

using namespace Engine;

namespace Client::UI::Loading {

namespace {

constexpr const char* kIsAccepted = "redYinsi";
constexpr const char* kCheckAgain = "CheckServerAgain";
constexpr float kCheckSeconds = 2;

constexpr Color Rgb(int red, int green, int blue) {
    return {static_cast<float>(red) / 255, static_cast<float>(green) / 255, static_cast<float>(blue) / 255,
            1};
}

// Reads the leading digits: "12a" gives 12. An id that doesn't begin with a number, or is too
// large for 32 bits, leaves 0.
std::int32_t Number(const std::string& id) {
    std::int32_t number = 0;
    std::from_chars(id.data(), id.data() + id.size(), number);
    return number;
}

// Goes on behind the inserted text, so a replacement that contains the searched text isn't
// replaced again. The searched text must not be empty: it would be found everywhere and the loop
// would not end.
void Replace(std::string& text, std::string_view what, std::string_view with) {
    for (std::size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += with.size())
        text.replace(at, what.size(), with);
}

// Relies on the order of GLib's enum, where all kinds of punctuation stand together between these
// two. Symbols such as '+' and '$' lie outside.
bool IsPunctuation(char32_t letter) {
    const GUnicodeType type = g_unichar_type(letter);
    return type >= G_UNICODE_CONNECT_PUNCTUATION && type <= G_UNICODE_OPEN_PUNCTUATION;
}

} // namespace

void SeverSelectPresenter::Initialize() { toggle->SetOn(Preferences::Current().GetInt(kIsAccepted) != 0); }

// --- the server in use

void SeverSelectPresenter::SetCurrentServerName(const Server& server) {
    serverNameText->SetText(Phrases::Get(server.Name));
    SetStatusColor(*serverStatus, server.Status, server.RunStatus);
    currentStatus = server.Status;
    currentRunStatus = server.RunStatus;
    currentNotice = server.Notice;
    // Cancelling first keeps it to one waiting call, however often the server is shown. If the new
    // list still has the server closed, this method runs again and sets the next call. The call
    // holds a bare this, so OnDestroy has to cancel it.
    CancelCalls(kCheckAgain);
    if (currentStatus == ServerStatus::Close)
        CallLater(kCheckAgain, kCheckSeconds, [this] { Send("refresh servers"); });
    ShowNotice();
}

void SeverSelectPresenter::ShowNotice() {
    // A reference, so the replaced spaces stay in the manager's text; at the next call there are
    // none left to replace.
    std::string& notice = GameResUpdateManager::Instance()->NoticeText;
    Replace(notice, " ", "\u00a0"); // so that lines break only where their writer wanted it
    std::string shown;
    // The lines are views into the notice, which must not change before the loop ends.
    // "2\nHello\nBye" looks up "Hello" and "Bye".
    const std::vector<std::string_view> lines = Split(notice, '\n');
    for (std::size_t i = 1; i < lines.size(); ++i) // the first line is the number of notices
        shown.append(Phrases::Get(lines[i])).append("\n");
    noticeText->SetText(shown);
    objNotice->SetActive(!Trimmed(shown).empty()); // text editors put a line break even after the first line
}

void SeverSelectPresenter::SetStatusColor(Image& dot, ServerStatus status, ServerRunStatus runStatus) {
    // Closed counts before the run status. A run status not named here leaves the colour alone,
    // which in a reused row is the previous server's.
    if (status == ServerStatus::Close)
        dot.SetColor(Rgb(177, 177, 177));
    else if (runStatus == ServerRunStatus::Busy || runStatus == ServerRunStatus::Full)
        dot.SetColor(Rgb(255, 6, 0));
    else if (runStatus == ServerRunStatus::Crowding)
        dot.SetColor(Rgb(255, 252, 0));
    else if (runStatus == ServerRunStatus::Fluent)
        dot.SetColor(Rgb(0, 255, 54));
}

// The first condition that isn't met shows its tip and ends the attempt. The controller also calls
// this after it has waited for a new list, so the same conditions apply to the new state.
void SeverSelectPresenter::OnLoginButtonClick() {
    if (!toggle->IsOn()) {
        TipsUIController::ShowTips(Phrases::Get("L718"));
    } else if (currentStatus == ServerStatus::Close) {
        TipsUIController::ShowTips(currentNotice.empty() ? Phrases::Get("Start-ServerClosed")
                                                         : currentNotice);
    } else if (currentRunStatus == ServerRunStatus::Full) {
        TipsUIController::ShowTips(Phrases::Get("L720-ServerFull"));
        Send("refresh servers"); // for the next try
    } else {
        // Stored only here, when the player goes in: turning the toggle on and leaving isn't
        // remembered.
        Preferences::Current().SetInt(kIsAccepted, 1);
        CancelCalls(kCheckAgain);
        Send("login");
    }
}

// --- all servers

void SeverSelectPresenter::CreateServerList(Servers servers) {
    const std::string& used = OnlineManager::ShareManager().UsingSeverId;
    // Sorts by a pair, in which false comes before true. With "7" in use, 3, 7 and 10 become 7, 3,
    // 10. The ids are compared as numbers, because as texts "10" would come before "3".
    std::ranges::stable_sort(servers, {}, [&](const Ptr<Server>& server) {
        return std::pair(server->ServerId != used, Number(server->ServerId));
    });
    MyServers = std::move(servers);
    // After a list of five servers, a list of three leaves two rows hidden for later use. New rows
    // are added one at a time, so the index is at most the number of rows.
    for (const Ref<Object>& row : serversGo)
        row->SetActive(false);
    for (std::size_t i = 0; i < MyServers.size(); ++i) {
        if (i == serversGo.size()) serversGo.push_back(Instantiate(serverProtoGo, allServersRt));
        const Server& server = *MyServers[i];
        Object& row = *serversGo[i];
        row.SetActive(true);
        // The row's name carries the id, by which OnSeverSelcect finds the server again.
        row.SetName(server.ServerId);
        row.ChildByName("name")->Get<Text>()->SetText(Phrases::Get(server.Name));
        SetStatusColor(*row.ChildByName("statepoint")->Get<Image>(), server.Status, server.RunStatus);
        const Ref<Text> mark = row.ChildByName("new")->Get<Text>();
        mark->SetText(server.IsNew ? Phrases::Get("L133-New") : "");
        mark->SetAlpha(server.IsNew ? 1 : 0);
    }
}

void SeverSelectPresenter::ShowAllServers() {
    allSeversGo->SetActive(true);
    loginInfoGo->SetActive(false);
    // The panel opens with the rows it has; the new list replaces them when it comes.
    Send("refresh servers");
}

void SeverSelectPresenter::HideAllServers() {
    allSeversGo->SetActive(false);
    loginInfoGo->SetActive(true);
}

void SeverSelectPresenter::OnSeverSelcect(const Ref<Object>& row) {
    const std::string id = row->Name();
    const auto server = std::ranges::find_if(MyServers, [&](const auto& one) { return one->ServerId == id; });
    if (server == MyServers.end()) return;
    // A full server isn't selected and the list stays open. A closed one can be selected, and
    // SetCurrentServerName then keeps asking for it.
    if ((*server)->RunStatus == ServerRunStatus::Full) {
        TipsUIController::ShowTips(Phrases::Get("L720-ServerFull"));
        Send("refresh servers");
        return;
    }
    HideAllServers();
    Send("selectServer", id);
}

// --- agreements

void SeverSelectPresenter::ClickYinSi() { objYinSi->SetActive(true); }

void SeverSelectPresenter::ClickShouCe() {
    ObjShouCe->SetActive(true);
    // Hides the lines of the last showing, so that a shorter text, or one that can't be read,
    // leaves none of them behind.
    for (const Ref<Text>& line : LabList)
        line->GetObject()->SetActive(false);
    ShowUserAgreement();
}

void SeverSelectPresenter::ShowUserAgreement() {
    const std::string file = "Configs/UserAgreement/" + Phrases::Language() + ".txt";
    std::optional<std::string> text = Files::Read(Files::Asset(file));
    if (!text) {
        EngineLog::Error("Can not read UserAgreement File:{0}", Phrases::Language());
        return;
    }
    // The pair has to go first: otherwise "a\r\nb" would get two line breaks.
    Replace(*text, "\r\n", "\n");
    Replace(*text, "\r", "\n");
    const std::vector<std::string_view> lines = Split(*text, '\n');
    const Ref<Object> original = UserAgreement->GetObject();
    for (std::size_t i = 0; i < lines.size(); ++i) {
        if (i == LabList.size()) LabList.push_back(Instantiate(original, original->Parent())->Get<Text>());
        LabList[i]->SetText(lines[i]);
        LabList[i]->GetObject()->SetActive(true);
    }
}

void SeverSelectPresenter::ClickSure() {
    toggle->SetOn(true);
    ClickReturn();
}

void SeverSelectPresenter::ClickReturn() {
    objYinSi->SetActive(false);
    ObjShouCe->SetActive(false);
}

// Lets the widget lay the text out, then reads where its lines begin and adds breaks. The
// arguments are copies because the routine goes on after its caller has returned.
Routine SeverSelectPresenter::MClearUpExplainMode(Ref<Text> widget, std::string text) {
    widget->SetText(text);
    co_await Seconds(0.001f);
    // The widget may have been destroyed during the wait.
    if (!widget) co_return;
    std::string working = text;
    const std::vector<TextLayout::Line>& lines = widget->Lines().Lines();
    // Backwards: insertions don't move earlier places.
    for (auto line = lines.rbegin(); line != lines.rend(); ++line) {
        std::size_t at = line->firstByte;
        if (at == 0 || at >= text.size() || !IsPunctuation(NextCharacter(text, at))) continue;
        // Breaks before the last character of the line above, so that it goes down with the mark.
        std::size_t before = line->firstByte - 1;
        // Bytes of the form 10xxxxxx continue a UTF-8 character, so this steps back to its first
        // byte. With "ab好" before a comma at byte 5, the place goes from 4 to 2, and the break
        // lands before "好".
        while (before > 0 && (text[before] & 0xC0) == 0x80)
            --before;
        working.insert(before, "\n");
    }
    widget->SetText(working);
}

} // namespace Client::UI::Loading
