#include "sample/server/Endpoint.h"

// Declares the function of endpoints/<name>.cpp and calls it, so that a feature is one line here and none in a header.
#define FEATURE(name)                                                                                                  \
    extern Feature name##Feature();                                                                                    \
    all.push_back(name##Feature())

namespace sample {

// Sorted by name. They are seeded and catch up in this order.
std::vector<Feature> allFeatures() {
    std::vector<Feature> all;
    FEATURE(account);
    FEATURE(appData);
    FEATURE(codes);
    FEATURE(friends);
    FEATURE(growth);
    FEATURE(profile);
    FEATURE(quests);
    FEATURE(rewards);
    FEATURE(shop);
    FEATURE(tutorial);
    FEATURE(unionBoard);
    FEATURE(unionDefense);
    FEATURE(unionLife);
    FEATURE(unionWar);
    FEATURE(unions);
    FEATURE(units);
    return all;
}

} // namespace sample
