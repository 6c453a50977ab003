// Answers the system: the game is hidden and shown, a link opens it, the back key is pressed. Uncaught errors end here,
// too, and lead back to the title.
#pragma once

void setApplication(); // once the stage stands
