// What help, settings and campaigns are made of: entries on the right, of which one is chosen, and a board on the left
// that shows it.
#pragma once

#include "client/ui/widgets/buttons.h"

class SideMenu final {
public:
    static constexpr double DELAY = 0.04; // from one entry's slide to the next
    static constexpr std::size_t NONE = -1;

    enum class Size { Small, Large };
    using Entry = std::shared_ptr<ToggleTextFieldMountedButton>;

    // The owner places it. A tap chooses it, then calls.
    Entry add(const std::string& label, Size size, std::function<void()> chosen);
    void choose(std::size_t index); // that one is lit, and takes no taps
    [[nodiscard]] const std::vector<Entry>& entries() const { return _entries; }

private:
    std::vector<Entry> _entries;
};

// A board with a title over a line.
class TitledBoard : public SpriteWrapper {
public:
    TitledBoard(double width, double height, const std::string& title = "");

    void setTitle(const std::string& text) { _title->setText(text); }

private:
    std::shared_ptr<TextFieldWrapper> _title;
};

// For the texts on such a board.
[[nodiscard]] TextFormat boardText(stage::Rect place, double size = TextFieldUtil::TEXT_SIZE_M,
                                   stage::HAlign hAlign = stage::HAlign::Center);
