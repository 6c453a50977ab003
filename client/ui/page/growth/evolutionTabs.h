// The tab of the evolution and contract page, with its two kinds of price: items, or beasts. It shows the base, the
// price and the unit to come, and leads from its button through the show back to the choice of a base.
#pragma once

#include "client/server/core/APIBase.h"
#include "client/ui/page/growth/recipes.h"
#include "client/ui/shell/viewBases.h"
#include "client/ui/widgets/panels.h"

using UnitEvolutionMaterialSlot9ScaleImage = CommonPanel<Scale9Image, "materialSlot_9pts", 10, 10, 30, 30>;

class UnitRecipeContentsBase : public UIContainerBase {
public:
    struct Parameter {
        TUserUnitModelData base;
        MUnitModelData master, after;   // of the base, and of the unit that it becomes
        Callback touchOtherTabCallback; // none: there is no other tab
    };

protected:
    struct Kind {
        int tab;
        const char *afterCaption, *startLabel, *question;
        double arrowToTabs;
        bool showsLockButton; // in the details of the base
    };
    UnitRecipeContentsBase(const Kind& kind, Parameter parameter, const Recipe& recipe, int gold);

    virtual bool addMaterials() = 0; // answers whether the player has them all
    virtual bool request(APIBase::Callback done, Callback refused) = 0;
    virtual void playShow(Callback ended) = 0;

    template <class Child> std::shared_ptr<Child> place(std::shared_ptr<Child> child, stage::Point point) {
        child->setPosition(point.x, point.y);
        return addChild(std::move(child));
    }

    const Parameter _parameter;
    const int _gold;

private:
    void createContents() override;
    bool addGold();
    void addTabs();
    void addArrows();
    void addUnits();
    void execute();
    void present(int newUserUnitId);
    [[nodiscard]] Callback whileHere(Callback call);

    const Kind& _kind;
    const TUserUnitModelData _preview;
};

class UnitEvolutionInformationContents final : public UnitRecipeContentsBase {
public:
    UnitEvolutionInformationContents(Parameter parameter, const MEvolutionCostModelData& recipe);

private:
    bool addMaterials() override;
    bool request(APIBase::Callback done, Callback refused) override;
    void playShow(Callback ended) override;

    static constexpr Kind KIND{
        .tab = 0,
        .afterCaption = "進化後",
        .startLabel = "進化開始",
        .question = "進化します。よろしいですか？",
        .arrowToTabs = 556,
        .showsLockButton = false,
    };

    const MEvolutionCostModelData _recipe;
    const std::vector<RequiredItem> _items;
};

class UnitContractInformationContents final : public UnitRecipeContentsBase {
public:
    // Without slots it fills them by itself.
    UnitContractInformationContents(Parameter parameter, const MContractCostModelData& recipe,
                                    const std::vector<ContractSlot>& slots);

private:
    bool addMaterials() override;
    bool request(APIBase::Callback done, Callback refused) override;
    void playShow(Callback ended) override;

    static constexpr Kind KIND{
        .tab = 1,
        .afterCaption = "幻獣契約後",
        .startLabel = "契約",
        .question = "幻獣契約します。よろしいですか？",
        .arrowToTabs = 732,
        .showsLockButton = true,
    };

    const MContractCostModelData _recipe;
    const std::vector<ContractSlot> _slots;
};

class UnitEvolutionAndContractConfirmPopupDialog final : public PopupDialogBase {
public:
    struct Parameter {
        TUserUnitModelData before, after;
        std::string question;
        Callback yesCallback; // when all dialogs have gone
    };
    explicit UnitEvolutionAndContractConfirmPopupDialog(std::shared_ptr<Parameter> parameter)
        : _parameter(std::move(parameter)) {}

private:
    void createContents() override;

    const std::shared_ptr<Parameter> _parameter;
};
