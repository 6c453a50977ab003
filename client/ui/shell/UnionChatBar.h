// The bar of the union's message board, which stays on screen over many pages. The board defines these two, beside
// UnionChatPanel.
#pragma once

class UnionChatBar final {
public:
    static void start();
    static void stop();
    UnionChatBar() = delete;
};
