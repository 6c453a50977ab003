/*
 * Takes both texts from the same two places: on Android from the device's capabilities, and
 * elsewhere from the platform setting, where both functions return the same text.
 */
#include "client/server/core/deviceData.h"

#include "client/base/CommonConstant.h"
#include "client/native/androidextension/AndroidCapabilities.h"
#include "stage/Stage.h"

std::string deviceInfo() {
    return CommonConstant::isAndroid() ? AndroidCapabilities::instance().product_device
                                       : stage::Stage::instance().settings().platform;
}

std::string osVersion() {
    return CommonConstant::isAndroid() ? AndroidCapabilities::instance().build_version_release
                                       : stage::Stage::instance().settings().platform;
}
