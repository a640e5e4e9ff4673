/*
 * Splits the command line in two phases. Take removes the options it knows, with their values, and
 * leaves the other arguments in their order; Apply later hands the gate to the online services and
 * the steps to ButtonPresser. The channel is the exception: Take writes it straight to
 * GameConstants, so it holds even before Apply.
 */
#include "startup/StartOptions.h"

#include <charconv>
#include <cstring>
#include <sstream>
#include <stdexcept>

#include "program/GameConstants.h"
#include "session/service/OnlineManager.h"
#include "startup/ButtonPresser.h"
#include "startup/loading/LoadingController.h"

namespace Client {

const char* const StartOptions::kHelp = R"(  --gate HOST       ask this gate, for example 127.0.0.1:10100
  --channel N       how to sign in: 0 account, 1 name, 2 device
  --press A,B,C     press these buttons, each as soon as it can be seen
  --play FILE       play this script, - for the standard input; see src/engine/play/README.md
)";

StartOptions StartOptions::Take(std::vector<const char*>& arguments) {
    StartOptions options;
    for (std::size_t i = 0; i < arguments.size();) {
        const std::string name = arguments[i];
        if (name != "--gate" && name != "--channel" && name != "--press" && name != "--play" &&
            !Engine::SeedAndDate::IsOption(name)) {
            // The index moves only past foreign arguments. From "game --gate h x" the pair at 1 is
            // erased, and "x" is then looked at in the same place.
            ++i;
            continue;
        }
        if (i + 1 == arguments.size()) throw std::invalid_argument(name + " needs a value");
        // Copied before the erase, after which this index belongs to another argument.
        const std::string value = arguments[i + 1];
        arguments.erase(arguments.begin() + static_cast<std::ptrdiff_t>(i),
                        arguments.begin() + static_cast<std::ptrdiff_t>(i) + 2);
        if (name == "--gate") options.gate = value;
        if (name == "--play") options.play = value;
        if (Engine::SeedAndDate::IsOption(name)) options.seedAndDate.Take(name, value);
        if (name == "--press") {
            std::istringstream names(value);
            // "A,B" adds two names. A repeated --press adds to the list, while a repeated --gate
            // or --play replaces the earlier value.
            for (std::string button; std::getline(names, button, ',');)
                options.press.push_back(button);
        }
        if (name == "--channel") {
            // Exactly one digit is accepted, so "10" and an empty value are refused; "2" gives the
            // channel with the value 2.
            if (value.size() != 1 || value[0] < '0' || value[0] > '7')
                throw std::invalid_argument("'" + value + "' is no channel from 0 to 7");
            GameConstants::ChannelFlag = static_cast<ChannelTypeFlag>(value[0] - '0');
        }
    }
    return options;
}

void StartOptions::Apply() const {
    UI::Loading::LoadingController::SetFirstLanguage();
    if (!gate.empty()) {
        if (const auto server = OnlineManager::GetLegendServer(GameConstants::Channel))
            server->ResourceAddress = gate;
        OnlineManager::DefaultResourceAddress = gate;
        GameConstants::TestAccounts = gate;
    }
    // Both feed the same player, the buttons before the script.
    if (!press.empty()) ButtonPresser::Begin(press);
    if (!play.empty()) ButtonPresser::Play(play);
}

} // namespace Client
