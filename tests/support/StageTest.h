// A fresh stage for each test, moved by hand.
#pragma once

#include "stage/Stage.h"
#include "stage/base/Retired.h"
#include "stage/testing/Hand.h"
#include "tests/support/failure.h"

#include <gtest/gtest.h>

#include <memory>

// Uncaught errors don't stop a test at once: they gather in `_errors`, and `TearDown` compares
// them with `_expectedErrors`. A test that provokes errors must list their messages there, in the
// order they come.
class StageTest : public testing::Test {
protected:
    explicit StageTest(stage::Settings settings = unseen()) : _stage(std::move(settings)), _hand(_stage) {
        // The handler holds `this`, so the destructor takes it out again before the members it
        // writes to are gone.
        stage::setErrorHandler([this](const stage::UncaughtError& error) { _errors.push_back(error.message); });
        _stage.start([] { return stage::make<stage::Container>(); }, [] {});
        _stage.turn();
        _root = _stage.root();
    }
    ~StageTest() override { stage::setErrorHandler(nullptr); }
    void TearDown() override {
        EXPECT_EQ(_errors, _expectedErrors);
        // Comes after the comparison, so that an unexpected error also counts as a failure to tell
        // of.
        if (HasFailure()) tellOfFailure(_hand);
    }

    [[nodiscard]] static stage::Settings unseen() {
        stage::Settings settings;
        settings.display = stage::Settings::Display::None;
        settings.byHand = true;
        settings.randomSeed = 1;
        return settings;
    }
    // Built on `unseen`, so a stage with a window is still moved by hand and keeps the same random
    // seed.
    [[nodiscard]] static stage::Settings seen(int width = 1136, int height = 640) {
        stage::Settings settings = unseen();
        settings.display = stage::Settings::Display::Window;
        settings.width = width;
        settings.height = height;
        return settings;
    }

    stage::Stage _stage;
    stage::testing::Hand _hand;
    std::shared_ptr<stage::Container> _root;
    std::vector<std::string> _errors, _expectedErrors;
};
