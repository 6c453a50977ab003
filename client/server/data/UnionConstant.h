// The numbers in which client and server speak of unions.
#pragma once

struct UnionConstant final {
    // Both also have the value 0, "not specified", in a search or a wish.
    static constexpr int POLICY_MATTARI = 1, POLICY_HODOHODO = 2, POLICY_GATTURI = 3, POLICY_HONKIMODE = 4;
    static constexpr int JOINING_LIMIT_AUTO = 1, JOINING_LIMIT_MANUAL = 2;

    static constexpr int CLASS_B = 1, CLASS_A = 2, CLASS_S = 3, CLASS_SS = 4;
    static constexpr int MAX_MEMBERS = 20;

    static constexpr int REQUESTED_OFF = 0, REQUESTED_ON = 1; // the player has applied to the union
    static constexpr int REPLY_OK = 1, REPLY_NG = 2;          // the master's answer to an application
    static constexpr int DELETED_OFF = 0, DELETED_ON = 1;     // the member is about to be expelled
    static constexpr int INVITED_OFF = 0, INVITED_ON = 1;

    static constexpr int CP_USE_BATTLE = 30, CP_USE_YELL = 25, CP_USE_PRAY = 15;

    UnionConstant() = delete;
};
