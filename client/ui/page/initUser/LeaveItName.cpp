/*
 * Draws player names at random from a packaged list that is read once, on construction.
 */
#include "client/ui/page/initUser/LeaveItName.h"

#include "client/utils/packagedLines.h"
#include "stage/Stage.h"

LeaveItName::LeaveItName() : _leaveItNames(packagedLines("playerNames.txt")) {}

const std::string& LeaveItName::getLeaveItName() const {
    // With 4 names, a draw of 0.6 gives index 2. An empty list makes at() throw.
    const double count = static_cast<double>(_leaveItNames.size());
    return _leaveItNames.at(static_cast<std::size_t>(stage::Stage::instance().random() * count));
}
