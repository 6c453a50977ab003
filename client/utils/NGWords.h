// The words that players may not show each other: a packaged list, one a line, matched in its order.
#pragma once

#include "client/base/Run.h"

#include <string>
#include <vector>

class NGWords final : public Singleton<NGWords> {
public:
    std::vector<std::string> ngWords;

private:
    friend Singleton;
    NGWords(); // NOLINT(modernize-use-equals-delete): the friend calls it
};
