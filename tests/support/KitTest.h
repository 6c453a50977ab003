// The game at its title, with things of the kit put in front of it.
#pragma once

#include "client/ui/shell/MainGpuSprite.h"
#include "tests/support/GameTest.h"

class KitTest : public GameTest {
protected:
    KitTest() { start(); }

    template <class Thing> std::shared_ptr<Thing> put(std::shared_ptr<Thing> thing) {
        return MainGpuSprite::instance()->addChildAtByPriority(std::move(thing), DisplayPriorityKey::VERY_HIGH);
    }
};
