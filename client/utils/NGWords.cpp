/*
 * Fills the list from a packaged file, whose empty lines are left out.
 */
#include "client/utils/NGWords.h"

#include "client/utils/packagedLines.h"

NGWords::NGWords() : ngWords(packagedLines("ngWords.txt")) {}
