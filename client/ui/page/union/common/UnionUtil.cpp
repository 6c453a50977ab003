/*
 * Translates between the numbers that a union carries and their labels, by position in the tables
 * of the header. Policies and limits count from 0, classes from 1. It also makes free text fit a
 * single line.
 */
#include "client/ui/page/union/common/UnionUtil.h"

#include "client/ui/widgets/panels.h"
#include "client/utils/TextUtil.h"

#include <algorithm>
#include <span>

namespace {

using Labels = std::span<const std::string_view>;

int indexOf(Labels labels, std::string_view label, int otherwise) {
    const auto found = std::ranges::find(labels, label);
    return found == labels.end() ? otherwise : static_cast<int>(found - labels.begin());
}

// The index is 64 bits wide so that a class less 1 cannot overflow, even for the smallest int.
std::string labelAt(Labels labels, std::int64_t index) {
    return index >= 0 && index < std::ssize(labels) ? std::string(labels[static_cast<std::size_t>(index)]) : "";
}

} // namespace

int UnionUtil::getPolicyNum(std::string_view label) {
    return indexOf(POLICY_LIST, label, -1);
}

// 0 is also the index of 指定しない, so an unknown label reads as that.
int UnionUtil::getJoiningLimitNum(std::string_view label) {
    return indexOf(JOINING_LIMIT_LIST, label, 0);
}

std::string UnionUtil::getPolicyStr(int policy) {
    return labelAt(POLICY_LIST, policy);
}

std::string UnionUtil::getJoiningLimitStr(int joiningLimit) {
    return labelAt(JOINING_LIMIT_LIST, joiningLimit);
}

std::string UnionUtil::getUnionClassStr(int unionClass) {
    return labelAt(CLASS_LIST, std::int64_t{unionClass} - 1);
}

std::shared_ptr<ImageWrapper> UnionUtil::getClassImage(int unionClass) {
    // In the order of CLASS_LIST: class 1 takes the first icon, class 4 the last.
    constexpr std::array<std::string_view, 4> ICONS{"union_class_icon_b", "union_class_icon_a", "union_class_icon_s",
                                                    "union_class_icon_ss"};
    return commonImage(labelAt(ICONS, std::int64_t{unionClass} - 1));
}

std::string UnionUtil::oneLine(std::string_view text, int limit) {
    // Cutting comes first, so line breaks count towards the limit.
    std::string line = TextUtil::getLimitedLengthText(text, limit);
    for (const char* lineBreak : {"\n", "\r", "\u2028", "\u2029"}) line = TextUtil::xReplace(line, lineBreak, " ");
    return line;
}
