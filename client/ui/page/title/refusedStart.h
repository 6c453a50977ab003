// The server does not open a session: the account is suspended, or it is not known any more.
#pragma once

namespace stage {
class Value;
}

void tellOfRefusedStart(const stage::Value& answer);
