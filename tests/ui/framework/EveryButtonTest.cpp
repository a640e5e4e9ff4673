// Somebody taps every button of the hall's menus: each does something, also after he has been everywhere
// else.

#include <algorithm>
#include <cmath>
#include <map>
#include <ranges>
#include <set>

#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "fixtures/Buttons.h"
#include "fixtures/WholeClient.h"

using Engine::Object;
using Engine::Ref;

namespace {

// The ways from the hall.
constexpr const char* kMenus[] = {
    "wait battle",
    "tap Pattern",
    "tap Garage",
    "tap Crew",
    "tap tank",
    "tap Shop",
    "tap Social",
    "tap Friend",
    "tap Rank",
    "tap Season",
    "tap Season \n tap all/SeasonTask",
    "tap Announcement",
    "tap Activity",
    "tap mail",
    "tap buttonmenue \n tap ReportBtn",
    "tap player",
    "tap player \n tap portrait",
    "tap hall",
    "tap buttonmenue \n tap SettingBtn",
};

// Rewards that are collected or still to come, what is in use, and cards that are only there to be read.
constexpr std::string_view kMayBeQuiet[] = {
    "/team/own",     "/cell/head[",  "/cell/top[",    "/cell/bottom[", "/milestone/bottom[",
    "/TaskProcess/", "/weeks/week[", "/AccountIcon/", "/detail/use[",  "/description/use[",
};

// Walks one client through the menus and taps the buttons it finds there, judging a tap by what
// changes on the screen. A button that does nothing gets a second chance after another of its
// group. What one menu leaves behind is carried into the next, since the client stays the same.
class Tapper {
public:
    Tapper() { game.EnterHall(); }

    void TapAll(const char* menu) {
        SCOPED_TRACE(menu);
        Open(menu);
        // The names are taken down first, because taps change what is in sight and where.
        std::vector<std::string> names;
        for (const auto& [name, button] : Buttons())
            names.push_back(name);
        for (const std::string& name : names) {
            // An earlier tap may have led elsewhere; then the menu is opened again from the hall.
            if (!Find(name)) Open(menu);
            const auto button = Find(name); // none if it was bought or collected meanwhile
            const bool leadsHere = name.ends_with("/row/mail[1]") && menu == std::string_view("tap mail");
            const bool mayBeQuiet = leadsHere || std::ranges::any_of(kMayBeQuiet, [&](std::string_view part) {
                                        return name.find(part) != name.npos;
                                    });
            // The order matters: a button that may be quiet is still tapped, so that later buttons
            // meet its effects, and just its result is ignored.
            if (button && !DoesSomething(*button) && !mayBeQuiet)
                EXPECT_TRUE(DoesSomethingAfterAnother(menu, name, names)) << name;
        }
    }

private:
    using View = std::map<std::string, std::string>; // what is seen, by the widgets that show it

    void Open(const char* menu) {
        constexpr int kMostSteps = 100;
        // Closes what lies in front, step by step, until the hall is seen. Leaving a queue for a
        // battle asks for a confirmation, so it has its own way.
        for (int i = 0; !IsHome(game.World()); ++i) {
            // Throws, as no later result would mean anything without the hall.
            if (i == kMostSteps) throw std::runtime_error("there is no way back into the hall");
            if (game.Sees("MatchUI/members"))
                game.Play("tap home \n tap ConfirmPanel/*/action");
            else if (const auto way = WayHome(game.World()))
                Tap(*way);
            else
                game.Play("tap 0.5,0.3"); // for what he has just been given
            game.Frames(5);
        }
        game.Play(menu);
        game.Frames(30);
    }

    // The buttons in sight, by path and, for the copies in a list, number.
    std::map<std::string, ButtonSpot> Buttons() {
        std::map<std::string, int> copies;
        std::map<std::string, ButtonSpot> buttons;
        for (const ButtonSpot& button : ButtonsInSight(game.World())) {
            const std::string path = button.widget->Path();
            // Two buttons with the path a/b become a/b[1] and a/b[2]. The number counts those in
            // sight, so after one has gone the next may take its name.
            buttons.emplace(Engine::Format("{0}[{1}]", path, ++copies[path]), button);
        }
        return buttons;
    }

    std::optional<ButtonSpot> Find(const std::string& name) {
        const auto buttons = Buttons();
        const auto found = buttons.find(name);
        return found == buttons.end() ? std::nullopt : std::optional(found->second);
    }

    void Tap(const ButtonSpot& button) { game.Play(Engine::Format("tap {0},{1}", button.at.x, button.at.y)); }

    View Look() {
        View view;
        for (const Ref<Object>& root : game.World().Roots())
            for (const auto& place : root->GetAllInChildren<Engine::Rectangle>()) {
                const Object& object = *place->GetObject();
                const auto text = object.Get<Engine::Text>();
                const auto image = object.Get<Engine::Image>();
                const Engine::Rect area = place->ScreenArea();
                // Copies in a list share a path, so their looks are joined in one entry and a
                // change in one of them shows. Positions are rounded to whole units; a change of
                // colour alone goes unseen.
                view[object.Path()] += Engine::Format(
                    "{0},{1} {2} {3} ", std::lround(area.x), std::lround(area.y), text ? text->GetText() : "",
                    image && image->GetSprite() ? image->GetSprite()->name : "");
            }
        return view;
    }

    static std::set<std::string> Changes(const View& before, const View& after) {
        std::set<std::string> changed;
        // Compared both ways, since one way misses what is new: from {a, b} to {a, c} the first
        // pass finds b and the second c.
        for (const auto& [view, other] : {std::pair(&before, &after), std::pair(&after, &before)})
            for (const auto& [widget, look] : *view)
                if (const auto place = other->find(widget); place == other->end() || place->second != look)
                    changed.insert(widget);
        return changed;
    }

    // Whether the tap changes more than what moves by itself, such as clocks.
    bool DoesSomething(const ButtonSpot& button) {
        constexpr int kFrames = 12;
        // Two looks with no tap between them find what moves by itself. A clock that changes there
        // is left out of the comparison after the tap, which spans the same 12 frames.
        const View first = Look();
        game.Frames(kFrames);
        const View before = Look();
        Tap(button);
        game.Frames(kFrames);
        const std::set<std::string> moving = Changes(first, before);
        return std::ranges::any_of(Changes(before, Look()),
                                   [&](const std::string& widget) { return !moving.contains(widget); });
    }

    // A button that is chosen already only does something after another one of its group.
    bool DoesSomethingAfterAnother(const char* menu, const std::string& name,
                                   const std::vector<std::string>& names) {
        // For /row/tab[2] the group is /row, so /row/tab[1] belongs to it, as does what lies
        // deeper under the same path.
        const std::string group = name.substr(0, name.rfind('/'));
        for (const std::string& other : names) {
            if (other == name || !other.starts_with(group)) continue;
            Open(menu);
            const auto chosen = Find(name), another = Find(other);
            if (!chosen || !another) continue;
            Tap(*another);
            game.Frames(15);
            // Looked up by widget and not by name, since the other tap may have changed the
            // numbers.
            for (const ButtonSpot& button : ButtonsInSight(game.World()))
                if (button.widget == chosen->widget && DoesSomething(button)) return true;
        }
        return false;
    }

    WholeClient game;
};

} // namespace

TEST(EveryButton, DoesSomething) {
    Tapper tapper;
    for (const char* const menu : kMenus)
        tapper.TapAll(menu);
}

TEST(EveryButton, DoesSomethingAfterATourTheOtherWayRound) {
    Tapper tapper;
    // What used to come before a menu now comes after it, so a menu that spoils another is found
    // whichever of the two is listed first.
    for (const char* const menu : std::views::reverse(kMenus))
        tapper.TapAll(menu);
}
