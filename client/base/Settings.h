// What a build or a player may change. The defaults stand here; a JSON file with members of the same names changes
// them, and variables such as VANTOR_API_PRODUCTION win over both. Some are secrets, so nothing ever prints them.
#pragma once

#include "stage/base/fields.h"

#include <string>

struct Settings {
    // Base addresses for each environment. Those of the contents are followed by "1/" for iOS and "2/" for Android.
    std::string environment = "production";
    std::string apiProduction = "http://127.0.0.1:8640/api/";
    std::string apiStaging = "http://staging.vantor.example/api/";
    std::string apiPlanner = "http://planner.vantor.example/api/";
    std::string apiDevelop = "http://develop.vantor.example/api/";
    std::string contentsProduction = "http://127.0.0.1:8640/contents/";
    std::string contentsStaging = "http://contents.staging.vantor.example/";
    std::string contentsPlanner = "http://contents.planner.vantor.example/";
    std::string contentsDevelop = "http://contents.develop.vantor.example/";

    std::string storeIos = "https://store.vantor.example/ios";
    std::string storeAndroid = "https://store.vantor.example/android";
    std::string purchaseStore; // where orbs are bought, ending in "/"; empty: nowhere
    std::string redirectPage = "https://contents.vantor.example/redirect.html"; // leads from a link back into the game
    std::string sharePage = "https://share.vantor.example";
    std::string supportMailAddress = "support@vantor.example";

    // Shared with the game server.
    std::string basicUser = "vantor_dev_user";
    std::string basicPassword = "Qw3Lk9vTzaBc";
    std::string answerVector = "9081726354453627";
    std::string answerKey = "1000003 7919 2654435 7368787 104729"; // five numbers from which it is made
    std::string pushSender = "000000000000";

    std::string storePassword;                              // empty: a secret of this device
    std::string cacheFolder, storageFolder, packagedFolder; // empty: the platform's own
    std::string propertiesFile;                             // what the device says of itself; empty: a packaged one
    std::string platform = "Linux"; // how the system describes itself; without this word the game takes it for iOS

    [[nodiscard]] static Settings& instance();
    // A missing file changes nothing; a damaged one throws.
    void load(const std::string& file);
};
FIELDS(Settings, environment, apiProduction, apiStaging, apiPlanner, apiDevelop, contentsProduction, contentsStaging,
       contentsPlanner, contentsDevelop, storeIos, storeAndroid, purchaseStore, redirectPage, sharePage,
       supportMailAddress, basicUser, basicPassword, answerVector, answerKey, pushSender, storePassword, cacheFolder,
       storageFolder, packagedFolder, propertiesFile, platform)
