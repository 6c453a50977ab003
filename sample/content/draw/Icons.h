// Small pictures that are understood without words. Each is drawn in a square of 100 and keeps an even outline at any
// size.
#pragma once

#include "sample/content/draw/Things.h"

namespace sample {

using Icon = void (*)(Canvas& canvas, double px); // px: how many of the hundred make one pixel

void draw(Canvas& canvas, Icon icon, const Rect& place);

namespace icons {

// Where to go.
void tower(Canvas&, double px);
void helmet(Canvas&, double px);
void purse(Canvas&, double px);
void callBell(Canvas&, double px);
void friends(Canvas&, double px);
void banner(Canvas&, double px);
void cog(Canvas&, double px);
void paperLantern(Canvas&, double px);
void crackedBell(Canvas&, double px);
void letter(Canvas&, double px);
void gift(Canvas&, double px);
void checklist(Canvas&, double px);

// The elements.
void fire(Canvas&, double px);
void tree(Canvas&, double px);
void water(Canvas&, double px);
void light(Canvas&, double px);
void dark(Canvas&, double px);

// What one has and finds.
void coin(Canvas&, double px);
void orb(Canvas&, double px);
void chest(Canvas&, double px);
void medal(Canvas&, double px);
void linkedRings(Canvas&, double px);
void soul(Canvas&, double px);
void rareSoul(Canvas&, double px);
void grain(Canvas&, double px);
void star(Canvas&, double px);
void crown(Canvas&, double px);
void padlock(Canvas&, double px);

// What happens in a battle.
void sword(Canvas&, double px);
void swords(Canvas&, double px);
void shield(Canvas&, double px);
void boot(Canvas&, double px);
void soup(Canvas&, double px);
void eye(Canvas&, double px);
void heart(Canvas&, double px);
void mushroom(Canvas&, double px);
void hush(Canvas&, double px);
void stone(Canvas&, double px);
void bubble(Canvas&, double px);
void horn(Canvas&, double px);
void prayer(Canvas&, double px);
void speaker(Canvas&, double px);

} // namespace icons

} // namespace sample
