// What happens between the empty root and the first page.
#pragma once

// Loads the texts, opens the first page and loads what all pages share; anew after an error has ended that.
void startUp();
