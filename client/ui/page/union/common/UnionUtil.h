// The labels of a union's policy, joining limit and class. A value outside its table has no label and no picture.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>

class ImageWrapper;

struct UnionUtil final {
    static constexpr std::array<std::string_view, 5> POLICY_LIST{"指定しない", "まったり", "ほどほど", "がっつり",
                                                                 "本気モード"};
    static constexpr std::array<std::string_view, 3> JOINING_LIMIT_LIST{"指定しない", "自動で承認", "手動で承認"};
    static constexpr std::array<std::string_view, 4> CLASS_LIST{"B", "A", "S", "SS"}; // from class 1 on

    [[nodiscard]] static int getPolicyNum(std::string_view label);       // -1 for what is no policy
    [[nodiscard]] static int getJoiningLimitNum(std::string_view label); // 0 for what is no limit
    [[nodiscard]] static std::string getPolicyStr(int policy);
    [[nodiscard]] static std::string getJoiningLimitStr(int joiningLimit);
    [[nodiscard]] static std::string getUnionClassStr(int unionClass);
    [[nodiscard]] static std::shared_ptr<ImageWrapper> getClassImage(int unionClass);

    // Somebody else's words for a place of one line: without line breaks, and cut where no honest name reaches.
    [[nodiscard]] static std::string oneLine(std::string_view text, int limit = 24);

    UnionUtil() = delete;
};
