/*
 * Describes the device by what AndroidCapabilities holds on Android; elsewhere both functions
 * return the same platform name from the stage's settings.
 */
#include "client/server/deviceData.h"

#include "client/androidextension/AndroidCapabilities.h"
#include "client/constants/CommonConstant.h"
#include "stage/Stage.h"

std::string deviceInfo() {
    return CommonConstant::isAndroid() ? AndroidCapabilities::instance().product_device
                                       : stage::Stage::instance().settings().platform;
}

std::string osVersion() {
    return CommonConstant::isAndroid() ? AndroidCapabilities::instance().build_version_release
                                       : stage::Stage::instance().settings().platform;
}
