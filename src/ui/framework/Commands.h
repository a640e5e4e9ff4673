#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <utility>

#include "ui/framework/IController.h"

namespace Client::UI {

// A controller's commands by their texts:
//   static const Commands<BuyUIController> commands{{"buy", &BuyUIController::OnBuy}, {"close", ...}};
//   commands.Run(*this, command, args);
// A method takes nothing, the whole array, or the array's elements by their exact types.
template <class Controller>
class Commands {
public:
    class Action {
    public:
        template <class Base>
        Action(void (Base::*method)(Arguments&)) : run(method) {}
        template <class Base, class... Data>
        Action(void (Base::*method)(Data...))
            : run([method](Controller& controller, Arguments& args) {
                  Call(controller, method, args, std::index_sequence_for<Data...>());
              }) {}

        void operator()(Controller& controller, Arguments& args) const { run(controller, args); }

    private:
        template <class Base, class... Data, std::size_t... index>
        static void Call(Controller& controller, void (Base::*method)(Data...),
                         [[maybe_unused]] const Arguments& args, std::index_sequence<index...>) {
            (controller.*method)(args.at(index).template As<std::decay_t<Data>>()...);
        }

        std::function<void(Controller&, Arguments&)> run;
    };

    Commands(std::initializer_list<std::pair<const std::string, Action>> entries) : actions(entries) {}

    // False for a command that isn't there.
    bool Run(Controller& controller, const std::string& command, Arguments& args) const {
        const auto found = actions.find(command);
        if (found == actions.end()) return false;
        found->second(controller, args);
        return true;
    }

private:
    std::unordered_map<std::string, Action> actions;
};

} // namespace Client::UI
