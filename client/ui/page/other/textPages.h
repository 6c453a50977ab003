// Pages that are only read: a text on a board, and "OK".
#pragma once

#include "client/ui/shell/viewBases.h"

class TextPage : public PageBase {
protected:
    void showText(std::string_view titleKey, std::string_view text);
};

// Its text is a file in the folder of the language.
class LegalTextPage : public TextPage {
protected:
    explicit LegalTextPage(std::string_view name) : _pageName(name) {}

    void loadAssets() override;
    void createContents() override;

private:
    std::string_view _pageName;
};

struct TermsOfServicePage final : LegalTextPage {
    static constexpr std::string_view NAME = "TermsOfServicePage";
    TermsOfServicePage() : LegalTextPage(NAME) {}
};

struct PrivacyPolicyPage final : LegalTextPage {
    static constexpr std::string_view NAME = "PrivacyPolicyPage";
    PrivacyPolicyPage() : LegalTextPage(NAME) {}
};

// Under the Payment Services Act
struct ActOnSettlementSignagePage final : LegalTextPage {
    static constexpr std::string_view NAME = "ActOnSettlementSignagePage";
    ActOnSettlementSignagePage() : LegalTextPage(NAME) {}
};

// Under the Act on Specified Commercial Transactions
struct ActOnSCTSignagePage final : LegalTextPage {
    static constexpr std::string_view NAME = "ActOnSCTSignagePage";
    ActOnSCTSignagePage() : LegalTextPage(NAME) {}
};

// How many of the player's orbs were bought, and how many given.
class PurchaseInformationPage final : public TextPage {
public:
    static constexpr std::string_view NAME = "PurchaseInformationPage";

protected:
    void createContents() override;
};
