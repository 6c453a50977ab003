// What a player gets on coming back, from the answer that told of it until the page that shows it.
#pragma once

#include "client/base/Run.h"

#include <string>

namespace stage {
class Value;
}

// For logging in on consecutive days.
class LoginBonusData final : public Singleton<LoginBonusData> {
public:
    void parseData(const stage::Value& data); // none: today's was given before

    int loginDays = 0;
    std::string displayString;
    int loginBonusFriendPoint = 0; // part of the friend points in the same answer
    bool isReceived = true;        // false: still to be shown

private:
    friend Singleton;
    LoginBonusData() = default;
};

// The friend points of a unit that others took along.
class AccompanyBonusData final : public Singleton<AccompanyBonusData> {
public:
    int friendPoint = 0;
    bool isReceived = true;

private:
    friend Singleton;
    AccompanyBonusData() = default;
};
