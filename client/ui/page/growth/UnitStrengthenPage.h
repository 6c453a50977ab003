// The base with what its materials would give it, the five slots, and the button that fuses them.
#pragma once

#include "client/ui/page/growth/strengthening.h"
#include "client/ui/shell/viewBases.h"

namespace stage {
class Value;
}

class UnitStrengthenPage : public PageBase {
public:
    static constexpr std::string_view NAME = "UnitStrengthenPage";
    static constexpr int BUTTON_WIDTH = 140;
    struct Parameter {
        TUserUnitModelData base;
        Materials materials;
    };
    explicit UnitStrengthenPage(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) {}

    // On the screen.
    [[nodiscard]] static stage::Point slotPlace(int index);
    [[nodiscard]] static stage::Point startButtonPlace(); // of "合成開始"

protected:
    void createContents() override;
    void touchTitleBarHandler() override;
    // Plays the fusion of base and materials for this answer. It sends and stores nothing, and leaves the page hidden:
    // `ended` opens the next one.
    void playFusion(const stage::Value& answer, Callback ended);

    const std::shared_ptr<Parameter> _parameter;

private:
    void addBase(const MUnitModelData& master, int gainExp);
    void addSlots();
    void addNumber(const std::string& label, const std::string& value, double left, int valueColor);
    void changeBase() const;
    void start();
    void afterDialogs(const Callback& call);
    void execute();

    int _cost = 0; // as it is shown
};
