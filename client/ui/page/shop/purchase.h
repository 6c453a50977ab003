// What the player sees of a purchase. Its outcome may come when the shop has long gone, so nothing here holds a view.
#pragma once

struct MChargeModelData;

void offerOrbs(const MChargeModelData& pack); // asks, and leads to the store
void finishPurchases();                       // those that an earlier attempt or run has left
