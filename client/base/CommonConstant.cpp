/*
 * Answers questions about the build from the run's Settings and ApplicationConfig, read anew on
 * each call, so a changed setting counts from the next call on.
 */
#include "client/base/CommonConstant.h"

#include "client/base/ApplicationConfig.h"
#include "client/base/Settings.h"

std::string CommonConstant::supportMailAddress() {
    return Settings::instance().supportMailAddress;
}

bool CommonConstant::isAndroid() {
    // Looks for the word anywhere, in this spelling: "Linux; Android" passes, "linux" does not.
    return Settings::instance().platform.find("Linux") != std::string::npos;
}

std::string_view CommonConstant::environment() {
    // A view into the settings' own string: do not keep it beyond a change of that string or the
    // end of the run.
    return Settings::instance().environment;
}

std::string CommonConstant::apiURL() {
    const Settings& settings = Settings::instance();
    if (settings.environment == EnvironmentKey::PRODUCTION) return settings.apiProduction;
    if (settings.environment == EnvironmentKey::STAGING) return settings.apiStaging;
    if (settings.environment == EnvironmentKey::PLANNER) return settings.apiPlanner;
    // Also taken for an unknown name: "prod" leads here, not to production.
    return settings.apiDevelop;
}

std::string CommonConstant::contentsURL() {
    const ApplicationConfig& config = ApplicationConfig::instance();
    return isAndroid() ? config.contentsURLAndroid : config.contentsURLIOs;
}

std::string CommonConstant::storeURL() {
    const ApplicationConfig& config = ApplicationConfig::instance();
    return isAndroid() ? config.storeURLAndroid : config.storeURLIOs;
}
