// A short visit that the game plays by itself, where nobody sits before a screen.
#pragma once

#include <string>

namespace stage {
class Stage;
}

void visit(stage::Stage& stage, const std::string& pictures);
