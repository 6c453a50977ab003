#include "client/ui/page/myPage/HomeParty.h"

#include "client/base/ViewPort.h"
#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/units/UnitFigure.h"

#include <algorithm>

namespace {

constexpr stage::Rect ROOM{132, 96, 564, 446}; // between the buttons, from below the title to the foremost feet
constexpr double LARGEST_SCALE = 1.7;
constexpr std::size_t FROM_THE_LEFT[] = {3, 1, 0, 2}; // the deck's positions: the leader stands in the middle
constexpr double ROW_DEPTH = 22;                      // from one figure's feet to those of the next behind it
constexpr double LEADER_ADVANCE = 30; // the leader stands in front of those who are taller by less than this
constexpr double MOST_OVERLAP = 0.45; // of the narrower of two figures
constexpr double OUT_OF_STEP = 0.45;  // seconds from row to row, or all would breathe and blink as one

using Boxes = std::vector<stage::Rect>;

stage::Rect joined(const Boxes& boxes) {
    stage::Rect all = boxes.front();
    for (const stage::Rect& box : boxes) all = all.joined(box);
    return all;
}

struct Member {
    std::shared_ptr<UnitFigure> figure;
    bool isLeader = false;
    int row = 0; // 0 is the foremost

    [[nodiscard]] Boxes parts() const { return figure->parts(); }
    [[nodiscard]] stage::Rect body() const { return joined(parts()); }
    [[nodiscard]] stage::Rect head() const {
        const Boxes boxes = figure->parts("head"); // a rider has two
        return boxes.empty() ? body() : joined(boxes);
    }
};

// The tall ones stand at the back.
void chooseRows(std::vector<Member>& members) {
    std::vector<Member*> rows;
    for (Member& member : members) rows.push_back(&member);
    std::ranges::stable_sort(rows, {},
                             [](const Member* it) { return -it->body().y - (it->isLeader ? LEADER_ADVANCE : 0); });
    int row = 0;
    for (Member* member : rows) {
        member->row = row++;
        member->figure->setY(-ROW_DEPTH * member->row);
        member->figure->parent()->addChildAt(member->figure, 0);
    }
}

// How far `right` has to move to the right, so that the one in front covers neither the other's head nor most of it.
double wayToClear(const Member& left, const Member& right) {
    const stage::Rect leftBody = left.body(), rightBody = right.body();
    double way = leftBody.right() - rightBody.x - MOST_OVERLAP * std::min(leftBody.width, rightBody.width);
    const bool isLeftInFront = left.row < right.row;
    const stage::Rect head = (isLeftInFront ? right : left).head();
    for (const stage::Rect& part : (isLeftInFront ? left : right).parts())
        if (part.y < head.bottom() && head.y < part.bottom())
            way = std::max(way, isLeftInFront ? part.right() - head.x : head.right() - part.x);
    return way;
}

// Side by side, as close as they can stand. Answers the box round all of them.
stage::Rect lineUp(const std::vector<Member>& members) {
    stage::Rect all = members.front().body();
    for (std::size_t i = 1; i < members.size(); ++i) {
        double way = wayToClear(members[0], members[i]);
        for (std::size_t before = 1; before < i; ++before) way = std::max(way, wayToClear(members[before], members[i]));
        members[i].figure->setX(way);
        all = all.joined(members[i].body());
    }
    return all;
}

} // namespace

HomeParty::HomeParty() : _assetManager(stage::make<SkeletalAssetManager>()) {
    auto deck = TUserDeckModel::primary();
    if (!deck) deck = TUserDeckModel::findone();
    if (!deck) return;
    for (const int id : deck->positions()) {
        const auto unit = TUserUnitModel::findone({{"user_unit_id", id}});
        _members.push_back(unit ? unit->mst_unit_id : 0);
    }
}

HomeParty::~HomeParty() = default;

void HomeParty::load(std::function<void()> loaded) {
    for (const int member : _members)
        if (const auto unit = MUnitModel::findone({{"mst_unit_id", member}}))
            UnitFigure::enqueue(*_assetManager, *unit);
    _assetManager->loadQueue([this, loaded = std::move(loaded)](double progress) {
        if (progress < 1) return;
        enter();
        loaded();
    });
}

// Units are from 80 to 290 points wide, so no fixed places suit every party: it closes ranks, and is then shown as
// large as the room allows.
void HomeParty::enter() {
    const auto group = addChild(stage::make<SpriteWrapper>());
    std::vector<Member> members;
    for (const std::size_t place : FROM_THE_LEFT) {
        if (place >= _members.size()) continue;
        const auto unit = MUnitModel::findone({{"mst_unit_id", _members[place]}});
        if (!unit) continue;
        const auto figure = group->addChild(stage::make<UnitFigure>(*_assetManager, *unit));
        const Member member{figure, place == 0};
        if (figure->armature() && !member.parts().empty()) members.push_back(member);
    }
    if (members.empty()) return;
    chooseRows(members);
    const stage::Rect all = lineUp(members);
    const double scale = std::min({LARGEST_SCALE, ROOM.width / all.width, ROOM.height / all.height});
    const double middle = ViewPort::instance().horizontalPadding() + ROOM.x + ROOM.width / 2;
    for (const Member& member : members) member.figure->armature()->advance(OUT_OF_STEP * member.row);
    group->setScale(scale);
    group->setPosition(middle - (all.x + all.width / 2) * scale, ROOM.bottom() - all.bottom() * scale);
}

void HomeParty::dispose() {
    _assetManager->dispose();
    SpriteWrapper::dispose();
}
