// One question for all who meet the same trouble, such as a dead line: whoever comes while it stands joins in. It lives
// in its dialog's callback. Answered, or swept away by another dialog or page, all that have joined go on.
#pragma once

#include <functional>
#include <memory>
#include <vector>

class SharedQuestion final {
public:
    using Call = std::function<void()>;

    // `open` shows the dialog, unless it stands already. What it is handed lets all go on: the dialog's callback keeps
    // it for as long as the question stands, and calls it for "yes".
    void join(Call goOn, const std::function<void(Call answered)>& open);
    void leave(); // whoever joins next opens another one; this one stands for those who have joined

private:
    struct Asked {
        std::vector<Call> waiting;
        bool isAnswered = false;
        void goOn();
    };
    std::shared_ptr<Asked> _asked;
    std::weak_ptr<const void> _dialog;
};
