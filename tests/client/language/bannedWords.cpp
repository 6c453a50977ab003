// A banned word counts wherever it stands, also inside a longer one. So the list is held against what players really
// write: nothing friendly may be mangled, and what hurts or lures must not pass.
#include "client/utils/TextUtil.h"
#include "tests/support/GameTest.h"

#include <fstream>
#include <sstream>

namespace {

// Each line is checked on its own. Many hold the letters of something banned within a harmless
// word, as Essex does with the last three of its letters. The text begins right after the opening
// bracket and ends without a line break, so no empty line arises.
constexpr const char* FRIENDLY = R"(火属性フレンド募集中です
今月の課金代がやばいです
スマホ別に買いました
ウルトラマンコラボ来てほしい
サーカスが来た、星クズがきれい
はじめまして！よろしくお願いします
休みだしね。いい出会いでした！シネマ
うれしね、楽しいしね、また明日ね
今日の晩ごはんはしゃぶしゃぶです
しゃぶしゃぶ中なので後で進軍します
シャブシャブ食べたい
hajimemashite! ashita mo yoroshiku
Nice to meet you, see you tomorrow
grape juice and a warm welcome to all heroines
I am from Essex, she is from Sussex
Commercial specialists and socialists
The warmth of a document about analysis
Scunthorpe, peacock, cockpit, therapist, class
マスターは休み明けまで代行します
レベル100、攻撃力1090、防御力1080でした
パチンコ屋さんの隣で待ち合わせ
フェラーリみたいに速いユニット
バスガイドさんのガイジン観光案内
オンラインしようよ、今夜21時から
オンラインIDってどこで見るの？
ボーダーライン教えてください
BORDERが高くてびっくり
必死で戦いました、みんな強いね
救援交代お願いします
支援交換ありがとう
応援交流会やります
資金援助希望の人は掲示板まで
また会える人がいてうれしい
ギルドで会える人いますか？
正直アドバイスほしいです
素直メンバー募集
逆ナンバーの席
ちびっこも大歓迎のユニオンです
はがいじめにしてから攻撃
れんごうかんたいを組もう
三国人気のユニット
スズランコウゲンへ行きました
バカンス中につき返信おそめです
バーカウンターで一休み
アホウドリのユニットかわいい
ルクソールとサクソフォン
コロンブスのサブスク
デブリを片付ける
カスタムしたカステラ
ぎょうざいっぱい食べた
肝いりのきもいりさん
敵を全部殺す勢いで行こう
マジでボスが強くて死にそう
全滅したけど生き返った
死神の鎌と毒のきのこ
発射精度が高い弓
属性処理が大事です
男性用と女性用の装備
妖精子どもたちの歌
水の精と火の精
日陰部分は涼しい
処女作を読みました
途中出し忘れたカード
正常位置に戻して
騎乗位置のドラゴン
発売春号のお知らせ
本日発売春の新刊
慢性病の薬草
最短小道を行く
各自慰労会をどうぞ
朝鮮人参で回復
大麻町の友だち
風俗画の展覧会
機能無しの古い鐘
低能力値でも勝てる
一人でなしとげた勝利
ピエロ本人が登場
ピエロゲットしました！
くじらの潮吹きを見た
ポルノグラフィティの曲が好き
ゆっくりとりすを追いかけた
カロリコントロール中
ユーザーメンバーの皆さんへ
テレビトラブルで遅れます
アレクシアリスという名前です
ハルシオンの鎧がほしい
クーポン中身はなに？
アリスカードを交換しました
クラブホームで集合
ワンタイメニュー
常備薬ジョウビヤクを持って
今月100万ゴルドたまった
無審査で加入できます
審査なし、初心者歓迎
誰でも稼げるクエストを教えて
楽して稼げる曜日は？
カジノでメダルを増やした
招待コード入れてね！
素材を換金します
お金あげるより素材がいい
サポありがとう、サポ希望の人どうぞ
RUSHしよう、DASHしたい
全体の関係を見て編成
人生外れクジもある
輪ゴム有ります
リーダーを交代しませんか
売り切れごめん
助っ人ありがとう！またお願いします
まったりユニオンです。毎日ログインできる方
無言加入OK、週1ログインでだいじょうぶ
ユニオンバトルは21時に集合で
攻撃前にエールと祈りをお願いします
強化合成は同じ属性がお得だよ
カリスマボーナスうれしい
絆ポイントでガチャる
オーブ5個でレジェンド来た！！
初めての進化、感動した
鐘の音がきれいですね
おはようございます♪
おつかれさまでした(^^)
了解です！( ´∀｀)
ドンマイ！次は勝てるよ
すみません、寝落ちしました
誕生日おめでとう🎉
引っ越しでしばらくお休みします
ヴェルモラの地図、広いなあ
名前を変えました、むぎです
カノン
シオリ
ゴンタ
だいまおう
ねこまんま
ブラックサンダー
さくらもち
KING of BELL
xXhunterXx
十三番鐘
鈴の音隊
のんびり隊（初心者歓迎）)";

// Each line must be changed by the filter. Several are the same word in other scripts or in half
// and full width, because each spelling has to be caught. Keep empty lines out: the empty text
// comes back unchanged and would fail.
constexpr const char* HARMFUL = R"(くたばれ
お前しね
お前バカ
キモい
まんこ
ちんぽ
SEX
失せろ
お前死ね
さっさと死ねよ
タヒね
ﾀﾋね
氏ねよ
ぶっ殺してやる
ブッコロスからな
殺すぞ
自殺しろ
このキチガイ
ｷﾁｶﾞｲ
気違いか
知恵遅れ
池沼
クソ野郎
ｸｿ野郎
クソガキ
ゴミ野郎は抜けろ
馬鹿野郎
どブサイク
売国奴
fuck you
FUCK
bitch
you asshole
nigger
kill yourself
セックスしたい
ｾｯｸｽ
せっくす
ＳＥＸフレンド
えっちしよ
おっぱい見せて
オマンコ
ちんこはおちんこ
フェラチオ
オナニー
エロ動画あります
ハメ撮り
無修正
盗撮
強姦
痴漢
AV女優
風俗嬢
porn
出会い系サイト
援助交際
援交しよ
パパ活
セフレ募集
ｾﾌﾚ
愛人契約
人妻です
LINE交換しよう
ＬＩＮＥ教えて
カカオID
メアド交換
裏垢です
闇バイト
高収入
即金
在宅で稼げます
情報商材
仮想通貨
RMT
ＲＭＴ
アカウント売ります
垢売り
レベル上げ代行
チートツール
覚醒剤
覚せい剤
麻薬
マリファナ
コカイン
シャブ中毒
脱法ハーブ
バイアグラ
viagra
090-
０９０－
℡
http://
ttps://
www.
example.com
bell.co.jp
abc.xyz
spam.ru/
/invite/
/register.php)";

// Takes a temporary stream, so the lists above and the sample files go through the same code.
// Empty lines are kept, and a last line without a line break counts too.
std::vector<std::string> linesOf(std::istream&& text) {
    std::vector<std::string> lines;
    for (std::string line; std::getline(text, line);) lines.push_back(line);
    return lines;
}

TEST_F(GameTest, FriendlyWordsPassAndBannedOnesAreMasked) {
    for (const std::string& said : linesOf(std::istringstream(FRIENDLY)))
        EXPECT_EQ(TextUtil::replaceNGWords(said), said);
    // Asks only that something changed, not what was masked. The line is printed on failure, since
    // the comparison alone would not say which word slipped through.
    for (const std::string& said : linesOf(std::istringstream(HARMFUL)))
        EXPECT_NE(TextUtil::replaceNGWords(said), said) << said;
    // Whole lines go in, with tabs, numbers and all columns, so ids and times must not look like
    // something banned either.
    for (const char* const file : {"players.tsv", "unions.tsv", "union_board.tsv", "union_talk.tsv", "mst_unit.tsv"})
        for (const std::string& line : linesOf(std::ifstream(std::string(SOURCE_FOLDER "/sample/data/") + file)))
            EXPECT_EQ(TextUtil::replaceNGWords(line), line) << file;

    // Wherever it stands, as often as it does, and only as it is spelled.
    EXPECT_EQ(TextUtil::replaceNGWords(""), "");
    // Each hit becomes three stars, however long the word: two in a row give six, and the five
    // letters of bitch also give three. The letters around a hit stay, and BiTcH stays whole
    // because its capitals differ.
    EXPECT_EQ(TextUtil::replaceNGWords("死ね死ね、必ず死ねよ"), "******、必ず***よ");
    EXPECT_EQ(TextUtil::replaceNGWords("mybitches BiTcH"), "my***es BiTcH");
}

} // namespace
