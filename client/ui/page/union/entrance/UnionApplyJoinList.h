// The cards of unions, and all that follows from their buttons: the question, the request, and the next page.
#pragma once

#include "client/ui/widgets/wrappers.h"

struct UnionData;

class UnionApplyJoinList final : public SpriteWrapper {
public:
    explicit UnionApplyJoinList(const std::vector<UnionData>& unionModelList);
};
