// Tells where a test stood when it failed: its last touches and waits with their lines, its picture when it is drawn,
// and the display tree. For a fixture's TearDown.
#pragma once

#include "stage/testing/Hand.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <iostream>

inline void tellOfFailure(stage::testing::Hand& hand) {
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    std::string name = std::string("failed-") + test.test_suite_name() + "-" + test.name();
    std::ranges::replace(name, '/', '-'); // of tests with a parameter
    std::cout << hand.account(SOURCE_FOLDER "/build/pictures/" + name + ".png") << std::flush;
}
