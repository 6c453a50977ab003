/*
 * Labels a button with the customer ID; a tap ends its own event before the copy is tried, and the
 * notice appears only if the copy succeeds.
 */
#include "client/ui/page/friend/OwnIdButton.h"

#include "client/language/getString.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/notice.h"
#include "client/ui/widgets/commonButtons.h"
#include "stage/system/System.h"

OwnIdButton::OwnIdButton() {
    const std::string& id = UserStatusData::instance().userCustomerId();
    setTouchable(true);
    addChild(stage::make<CommonButtonS>(id, 180));
    // The handler owns a copy of the ID, as it runs long after the constructor.
    on<stage::Triggered>([id](stage::Triggered& event) {
        event.stop();
        if (stage::System::copy(id)) showNotice(getString("コピーしました"));
    });
}
