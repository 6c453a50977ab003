// The ways from the home page to what stray touches seldom find.
#pragma once

class Roamer;

// Any of them. One that is closed to this account ends early.
void runErrand(Roamer& roamer);
