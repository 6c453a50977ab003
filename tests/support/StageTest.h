// A fresh stage for each test, moved by hand.
#pragma once

#include "stage/Stage.h"
#include "stage/base/Retired.h"
#include "stage/testing/Hand.h"

#include <gtest/gtest.h>

#include <memory>

class StageTest : public testing::Test {
protected:
    explicit StageTest(stage::Settings settings = unseen()) : stage_(std::move(settings)), hand_(stage_) {
        stage::setErrorHandler([this](const stage::UncaughtError& error) { errors_.push_back(error.message); });
        stage_.start([] { return stage::make<stage::Container>(); }, [] {});
        stage_.turn();
        root_ = stage_.root();
    }
    ~StageTest() override { stage::setErrorHandler(nullptr); }
    void TearDown() override { EXPECT_EQ(errors_, expectedErrors_); }

    [[nodiscard]] static stage::Settings unseen() {
        stage::Settings settings;
        settings.display = stage::Settings::Display::None;
        settings.byHand = true;
        settings.randomSeed = 1;
        return settings;
    }
    [[nodiscard]] static stage::Settings seen(int width = 1136, int height = 640) {
        stage::Settings settings = unseen();
        settings.display = stage::Settings::Display::Window;
        settings.width = width;
        settings.height = height;
        return settings;
    }

    stage::Stage stage_;
    stage::testing::Hand hand_;
    std::shared_ptr<stage::Container> root_;
    std::vector<std::string> errors_, expectedErrors_;
};
