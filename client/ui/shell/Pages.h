// Every page of the game by name: which footer tab it lights and what it does to the union's chat bar. What opens or
// tests for a page asks here, so that it needs to include none.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string_view>

class PageBase;

class Pages final {
public:
    enum class ChatBar { Keep, Start, Stop }; // for exactly this page, not for those derived from it

    struct Kind {
        std::string_view name;
        std::string_view base = ""; // the page that it derives from
        int footerTab = -1;         // -1: none; that of the base counts as well
        ChatBar chatBar = ChatBar::Keep;
    };

    [[nodiscard]] static const Kind& kind(std::string_view name); // throws for a name that is none
    [[nodiscard]] static bool isA(std::string_view name, std::string_view base);
    [[nodiscard]] static int footerTab(std::string_view name); // also through its bases

    struct Entry { // of the page stack
        std::string_view name;
        std::function<std::shared_ptr<PageBase>()> make; // each time from the same parameters
    };
    [[nodiscard]] static Entry entry(std::string_view name);              // throws for a page without an OpensByName
    static void add(std::string_view name, std::function<Entry()> entry); // see OpensByName
    static void replace(std::string_view name, std::function<Entry()> entry); // for tests

    Pages() = delete;
};
