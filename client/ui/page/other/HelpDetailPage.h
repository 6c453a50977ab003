// The entries of one category of the help, and the text of the one that is chosen.
#pragma once

#include "client/ui/page/other/sideMenu.h"
#include "client/ui/shell/viewBases.h"

class VerticalScrollView;
struct MHelpModelData;

class HelpDetailPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "HelpDetailPage";
    struct Parameter {
        std::string head;
    };
    explicit HelpDetailPage(const std::shared_ptr<Parameter>& parameter) : _helpHead(parameter->head) {}

protected:
    void createContents() override;

private:
    void addBoard();
    void show(const MHelpModelData& entry);

    std::string _helpHead;
    SideMenu _menu;
    std::shared_ptr<TitledBoard> _board;
    std::shared_ptr<HTMLTextField> _detailViewBody;
    std::shared_ptr<VerticalScrollView> _detailBodyScrollView, _menuScrollView;
};
