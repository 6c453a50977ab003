// The pages of evolution and contract: the choice of a base, the two tabs, and the choice of one beast.
#pragma once

#include "client/ui/page/growth/recipes.h"
#include "client/ui/units/list/UnitListPageBase.h"

class UnitEvolutionAndContractBaseSelectPage final : public UnitListPageBase {
public:
    static constexpr std::string_view NAME = "UnitEvolutionAndContractBaseSelectPage";

private:
    void createContents() override;
};

class UnitEvolutionAndContractPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "UnitEvolutionAndContractPage";
    struct Parameter {
        TUserUnitModelData base;
        bool contractContentsFirstDisplayFlag = false;
        std::vector<ContractSlot> slots; // as the player has changed them; none: they fill themselves
    };
    explicit UnitEvolutionAndContractPage(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) {}

private:
    enum Tab { EVOLUTION, CONTRACT };

    void createContents() override;
    [[nodiscard]] std::optional<MUnitModelData> resultOf(Tab tab) const; // none without a recipe
    [[nodiscard]] std::shared_ptr<UIContainerBase> makeTab(Tab tab);
    void showTab(Tab tab);

    const std::shared_ptr<Parameter> _parameter;
    std::optional<MEvolutionCostModelData> _evolution;
    std::optional<MContractCostModelData> _contract;
    std::shared_ptr<SpriteWrapper> _tabHolder;
    std::shared_ptr<UIContainerBase> _tabs[2]; // each built when it is first shown
};

class UnitContractMaterialSelectPage final : public UnitListPageBase {
public:
    static constexpr std::string_view NAME = "UnitContractMaterialSelectPage";
    struct Parameter {
        TUserUnitModelData base;
        std::vector<ContractSlot> slots;
        std::size_t slotIndex = 0;
    };
    explicit UnitContractMaterialSelectPage(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) {}

private:
    void createContents() override;
    void choose(const TUserUnitModelData& unit) const;

    const std::shared_ptr<Parameter> _parameter;
};
