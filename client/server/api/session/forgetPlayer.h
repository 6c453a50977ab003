// An account leaves this device: it was taken over on another one, or somebody else begins here. All that was known of
// its player goes, from the tables, from the interrupted quest to the notes already read, and from the memory of this
// run. Only the settings of the game stay, and the receipts that the account has paid for (client/payment).
#pragma once

void forgetPlayer();
