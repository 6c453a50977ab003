// Where the game goes on once the server has told all that it knows of the player: first the packs that are still to be
// fetched, then what the player gets on coming back, then home.
#pragma once

namespace stage {
class Value;
}

void routeAfterAppData(const stage::Value& answer);
void routeAfterDownload();
