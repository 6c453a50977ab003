// What the device says of itself in its properties file: lines such as "ro.build.version.release=13".
#pragma once

#include "client/base/Run.h"
#include "stage/base/fields.h"

#include <string>

// Each is named after its property.
struct DeviceProperties {
    std::string build_id, build_display_id, build_version_incremental, build_version_sdk, build_version_codename,
        build_version_release, build_date, build_date_utc, build_type, build_user, build_host, build_tags,
        build_description, build_fingerprint, product_model, product_brand, product_name, product_device, product_board,
        product_cpu_abi, product_cpu_abi2, product_manufacturer, product_locale_language, product_locale_region;
};
FIELDS(DeviceProperties, build_id, build_display_id, build_version_incremental, build_version_sdk,
       build_version_codename, build_version_release, build_date, build_date_utc, build_type, build_user, build_host,
       build_tags, build_description, build_fingerprint, product_model, product_brand, product_name, product_device,
       product_board, product_cpu_abi, product_cpu_abi2, product_manufacturer, product_locale_language,
       product_locale_region)

class AndroidCapabilities final : public Singleton<AndroidCapabilities>, public DeviceProperties {
public:
    [[nodiscard]] bool isSuccess() const { return _isSuccess; } // whether the last reading found anything
    void reload();

private:
    friend Singleton;
    AndroidCapabilities() { reload(); }
    bool _isSuccess = false;
};
