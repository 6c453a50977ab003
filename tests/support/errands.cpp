/*
 * Keeps ways through the game as strings of steps parted by spaces, and sends the roamer along one
 * of them. The choice falls in two stages: first whether the errand concerns a union at all, then
 * which string of the chosen table. Whether the player is a member is looked up at every call, so
 * an errand that joins or leaves a union changes the table for the next.
 */
#include "tests/support/errands.h"

#include "client/server/data/UnionStatusData.h"
#include "tests/support/Roamer.h"

namespace {

// Every way starts with an icon of the home page, so the roamer should be at home when it sets
// out. A step with = in front carries text for a field. The friend search names icon_friend a
// second time to go on from the search to the applications.
constexpr const char* ANYWHERE[] = {
    "icon_quest QuestListSymbolButton QuestListDialogItem accompany- 進軍する",
    "icon_event EventQuestMenuItem QuestListDialogItem accompany- 進軍する",
    "icon_present",
    "icon_mission",
    "icon_unit 編成 UnitIcon UnitIcon これにする",
    "icon_unit 強化合成 UnitIcon これにする はい slot-1 UnitIcon UnitIcon OK 合成開始 はい",
    "icon_unit 進化合成 UnitIcon 進化合成 start-recipe はい",
    "icon_unit 進化合成 UnitIcon 幻獣契約 start-recipe はい",
    "icon_unit 売却 UnitIcon UnitIcon 売却 はい",
    "icon_unit ユニット一覧 UnitIcon",
    "icon_unit 進化アイテム",
    "icon_shop オーブ購入 OrbMenuListItem 購入開始 購入する",
    "icon_shop AP回復 はい",
    "icon_shop ユニットBOX拡張 はい",
    "icon_gacha gacha_icon draw- はい",
    "icon_gacha gacha_icon_nomal draw- はい",
    "icon_gacha exchanger medal-tab- offer- はい",
    "icon_friend フレンド検索 =300815657 検索する 申請する OK icon_friend フレンド申請 CommonButtonS はい",
    "icon_friend フレンドリスト",
    "icon_friend フレンド申請",
    "icon_other プレイヤー情報 変更 =ミナ OK",
    "icon_other 設定 アカウント登録 開始 =mina@kane.example =suzuran1 登録",
    "icon_other 設定 プッシュ通知 開始前",
    "icon_other キャンペーン キャンペーンコード =SUZURAN 送信",
    "icon_other キャンペーン おさそいの鐘 =300799819 送信",
    "icon_other CommonMenuPanelButton CommonMenuPanelButton",
};
// For a status below STATUS_MEMBER.
constexpr const char* WITHOUT_A_UNION[] = {
    "icon_union ユニオン結成 =鐘つき =よろしく。 結成する OK",
    "icon_union ユニオン検索 =鈴の音隊 検索する 詳細 加入する はい",
    "icon_union ユニオン検索 検索する 詳細 申請する はい",
    "icon_union 勧誘依頼 この条件で設定する OK",
    "icon_union 勧誘ユニオン一覧 詳細 加入する はい",
};
// For STATUS_MEMBER and whatever lies above it. Some ways name the same button twice, to come back
// to a list after a first answer there.
constexpr const char* IN_A_UNION[] = {
    "icon_union union-card-1 CommonButtonS",
    "icon_union union-card-2 accompany- 選択 選択 進軍する",
    "icon_union 掲示板 chatInput =こんにちは 送信 delete- はい",
    "icon_union 掲示板 助っ人 受け取る OK",
    "icon_union ユニオン防衛パーティ 変更 UnitIcon これにする",
    "icon_union ユニオン防衛パーティ 編成 defense- UnitIcon これにする",
    "icon_union ユニオン防衛パーティ 派兵一覧",
    "icon_union ユニオンメンバー勧誘 表示 勧誘- はい OK",
    "icon_union ユニオン加入希望者 CommonButtonS はい OK",
    "icon_union ユニオンメンバー 除名- はい OK ユニオンメンバー 取消 はい",
    "icon_union ユニオンステータス 設定 OK OK",
    "icon_union ユニオンステータス マスター交代 交代- はい",
    "icon_union UnionMenuPanelButton CommonButtonS はい OK UnionMenuPanelButton CommonButtonS はい",
};

} // namespace

void runErrand(Roamer& roamer) {
    const bool isMember = UnionStatusData::instance().status() >= UnionStatusData::STATUS_MEMBER;
    // A member gets a union errand about every second time, others about every sixth: of 60
    // errands without a union, some 10 come from WITHOUT_A_UNION and 50 from ANYWHERE.
    roamer.follow(!roamer.oneIn(isMember ? 2 : 6) ? roamer.anyOf(ANYWHERE)
                  : isMember                      ? roamer.anyOf(IN_A_UNION)
                                                  : roamer.anyOf(WITHOUT_A_UNION));
}
