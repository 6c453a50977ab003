// What the two stacks ask of a view's class. Either mistake would else go unnoticed until somebody plays that far.
#pragma once

#include "stage/base/Retired.h"

#include <functional>
#include <memory>
#include <string_view>

template <class View>
concept KeepsParameter = requires(const std::shared_ptr<typename View::Parameter>& parameter) {
    View(parameter);
};

// Its constructor takes the shared parameters, or there are none.
template <class View>
concept TakesItsParameter = KeepsParameter<View> || std::is_empty_v<typename View::Parameter>;

// The language cannot be asked which class declares a static member, but the compiler spells it out in the name of
// this function: "… Page = Derived, NAME = &Base::NAME".
template <class Page, const std::string_view* NAME> constexpr bool declares() {
    const std::string_view text = __PRETTY_FUNCTION__;
    const auto className = [](std::string_view spelled) {
        spelled = spelled.substr(0, spelled.find('<'));
        return spelled.substr(spelled.find_last_of(":& ") + 1);
    };
    const std::size_t page = text.find("Page = "), name = text.find("NAME = ");
    return className(text.substr(page, text.find_first_of(",;", page) - page)) ==
           className(text.substr(name, text.rfind("::NAME") - name));
}

// A page that inherited its NAME would pass as its base.
template <class Page>
concept HasOwnName = declares<Page, &Page::NAME>();

// Makes the view anew at each call, from the very same parameters.
template <class Base, class View>
[[nodiscard]] std::function<std::shared_ptr<Base>()> makerOf([[maybe_unused]] typename View::Parameter parameter) {
    static_assert(TakesItsParameter<View>, "the view needs a constructor that takes std::shared_ptr<Parameter>");
    if constexpr (KeepsParameter<View>) {
        return [kept = std::make_shared<typename View::Parameter>(std::move(parameter))] {
            return stage::make<View>(kept);
        };
    } else {
        return [] { return stage::make<View>(); };
    }
}
