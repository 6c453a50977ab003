/*
 * Either starts work at once or, while a Lockstep exists, queues it by kind until letBegin
 * releases the oldest.
 */
#include "stage/loop/Lockstep.h"

#include <stdexcept>
#include <utility>

namespace stage {
namespace {

constexpr std::chrono::microseconds A_LOOK{500};

Lockstep* current = nullptr;

} // namespace

Lockstep::Lockstep() {
    if (current) throw std::logic_error("there is a lockstep already");
    current = this;
}

Lockstep::~Lockstep() {
    current = nullptr;
}

bool Lockstep::letBegin(Kind kind) {
    if (!current || current->waiting(kind).empty()) return false;
    const std::function<void()> start = std::move(current->waiting(kind).front());
    // Out of the queue before it runs, as it may queue more itself.
    current->waiting(kind).pop_front();
    start();
    return true;
}

void Lockstep::begin(Kind kind, std::function<void()> start) {
    if (current) {
        current->waiting(kind).push_back(std::move(start));
    } else {
        start();
    }
}

// What is freed here may ask for more.
void Lockstep::dropWaiting() {
    while (current && !(current->_works.empty() && current->_transfers.empty())) {
        // The queue is emptied first and its old content freed afterwards, so a new request lands
        // in a sound queue and the loop takes it too.
        std::exchange(current->_works, {}).clear();
        std::exchange(current->_transfers, {}).clear();
    }
}

std::chrono::steady_clock::time_point Lockstep::now() {
    // Four looks make 2 ms, whatever the machine does.
    return current ? current->_now += A_LOOK : std::chrono::steady_clock::now();
}

} // namespace stage
