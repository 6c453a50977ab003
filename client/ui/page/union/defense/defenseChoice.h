// Choosing a unit for the defense, twice: a member one of the own to dispatch, the master one of all those for the
// party. A list, then the comparison; when the server has agreed, both pages close.
#pragma once

#include "client/server/data/UnionDefenseDeckData.h"
#include "client/ui/units/UnitComparisonPageBase.h"
#include "client/ui/units/list/UnitListPageBase.h"

// Picks the unit to dispatch in place of the one that was tapped. The constructor copies that unit
// out of the parameter, so the page does not depend on the parameter object afterwards.
class UnionDefenseUnitSelectPage final : public UnitListPageBase {
public:
    static constexpr std::string_view NAME = "UnionDefenseUnitSelectPage";
    struct Parameter {
        UnionDefenseDeckData::Unit before;
    };
    explicit UnionDefenseUnitSelectPage(const std::shared_ptr<const Parameter>& parameter)
        : _before(parameter->before) {}

private:
    void createContents() override;

    const UnionDefenseDeckData::Unit _before;
};

// Fetches all the dispatched units, and takes no touches until they are there.
class UnionPoolPageBase : public UnitListPageBase {
protected:
    // Keeps the bare pointer and copies no text, so the key has to outlive the page. The two
    // derived pages pass string literals, which do.
    explicit UnionPoolPageBase(const char* titleKey) : _titleKey(titleKey) {}
    // The derived page decides which list the fetched units go into. Being pure virtual, it must
    // not be called from this class's constructor, when the derived part does not exist yet.
    [[nodiscard]] virtual std::shared_ptr<UnitScrollView> listOf(std::vector<TUserUnitModelData> units) const = 0;

private:
    void createContents() override;
    void creationCompleteHandler() override;
    void stepSortType() override;

    const char* _titleKey;
};

class UnionDefenseUnitListPage final : public UnionPoolPageBase {
public:
    static constexpr std::string_view NAME = "UnionDefenseUnitListPage";
    UnionDefenseUnitListPage() : UnionPoolPageBase("派兵一覧") {}

private:
    [[nodiscard]] std::shared_ptr<UnitScrollView> listOf(std::vector<TUserUnitModelData> units) const override;
};

class UnionDefenseDeckUnitSelectPage final : public UnionPoolPageBase {
public:
    static constexpr std::string_view NAME = "UnionDefenseDeckUnitSelectPage";
    struct Parameter {
        // Counts from 1, as UnionDefenseDeckEditPanel hands it over: the leftmost place is 1, and
        // that is the leader's.
        int position = 1;
        // Has no value when the place was empty: the edit panel turns a unit without a usable id
        // into nullopt before it opens this page.
        UnionDefenseDeckData::Unit before;
    };
    explicit UnionDefenseDeckUnitSelectPage(const std::shared_ptr<const Parameter>& parameter)
        : UnionPoolPageBase("ユニット選択"), _parameter(*parameter) {}

private:
    [[nodiscard]] std::shared_ptr<UnitScrollView> listOf(std::vector<TUserUnitModelData> units) const override;

    const Parameter _parameter;
};

class UnionDefenseConfirmPageBase : public UnitComparisonPageBase {
protected:
    // The comparison needs a unit on both sides, so an empty place is stood for by a
    // default-constructed one. Code further on therefore cannot tell "empty" from the optional any
    // more, just from the unit's fields.
    UnionDefenseConfirmPageBase(const UnionDefenseDeckData::Unit& before, TUserUnitModelData after)
        : UnitComparisonPageBase(before.value_or(TUserUnitModelData()), std::move(after)) {}
    void createContents() override;
};

class UnionDefenseUnitSelectConfirmPage final : public UnionDefenseConfirmPageBase {
public:
    static constexpr std::string_view NAME = "UnionDefenseUnitSelectConfirmPage";
    struct Parameter {
        UnionDefenseDeckData::Unit before;
        TUserUnitModelData after;
    };
    explicit UnionDefenseUnitSelectConfirmPage(const std::shared_ptr<const Parameter>& parameter)
        : UnionDefenseConfirmPageBase(parameter->before, parameter->after) {}

private:
    void decide() override;
};

class UnionDefenseDeckEditConfirmPage final : public UnionDefenseConfirmPageBase {
public:
    static constexpr std::string_view NAME = "UnionDefenseDeckEditConfirmPage";
    struct Parameter {
        int position = 1;
        UnionDefenseDeckData::Unit before;
        TUserUnitModelData after;
    };
    explicit UnionDefenseDeckEditConfirmPage(const std::shared_ptr<const Parameter>& parameter)
        : UnionDefenseConfirmPageBase(parameter->before, parameter->after), _position(parameter->position) {}

private:
    void decide() override;

    // The place in the party that the new unit is meant for, handed through from the selection.
    // The dispatch confirmation above carries no such number, just the two units.
    const int _position;
};
