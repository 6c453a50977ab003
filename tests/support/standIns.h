// White pictures in place of the drawn ones, with the names and sizes of sample/content/catalogue.json: a test finds
// every picture that the game has, and buttons are touched where they are in the game.
#pragma once

#include "stage/base/Bytes.h"

#include <map>
#include <string>

// What makes up a picture file of the catalogue, by path: the file, and for an atlas its description. Throws when the
// catalogue does not know it.
[[nodiscard]] const std::map<std::string, stage::Bytes>& standIns(const std::string& file);
