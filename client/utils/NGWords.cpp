#include "client/utils/NGWords.h"

#include "client/filesystem/packagedLines.h"

NGWords::NGWords() : ngWords(packagedLines("ngWords.txt")) {}
