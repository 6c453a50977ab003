// Presents that the server has sent, newest first. A tap receives one, a button all of them.
#pragma once

#include "client/ui/shell/viewBases.h"

class CharacterBalloon;
class VerticalScrollView;
struct TUserPresentBoxModelData;
namespace stage {
class Value;
}

class PresentBoxPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "PresentBoxPage";

protected:
    void createContents() override;

private:
    using Presents = std::vector<TUserPresentBoxModelData>;
    [[nodiscard]] static Presents presents();

    void showPresents();
    void receive(const Presents& wanted);
    void received(const Presents& wanted, const stage::Value& answer);
    void tellThatNothingCame();

    std::shared_ptr<CharacterBalloon> _balloon;
    std::shared_ptr<VerticalScrollView> _list;
    std::shared_ptr<stage::DisplayObject> _receiveAllButton, _emptyText;
};
