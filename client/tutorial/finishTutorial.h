// Stands wherever a page of the tutorial will open: the server takes the tutorial as played, and the player goes on as
// at its end. Does nothing once the page has gone.
#pragma once

class PageBase;

void finishTutorial(const PageBase& page);
