#include "foundation/addons/message_queue.h"

#include "foundation/addons/packed_record.h"

#include <cstring>

namespace {

constexpr PackedText Form{0, 35}, Name{36, 35}, SParam{84, 255};
constexpr PackedInt Msg{72}, WParam{76}, LParam{80};

} // namespace

std::unique_ptr<MessageQueue> MessageQueue::over(std::optional<SharedMemory> block) {
    return block ? std::unique_ptr<MessageQueue>(new MessageQueue(std::move(*block))) : nullptr;
}

std::unique_ptr<MessageQueue> MessageQueue::open(const QString &name) {
    return over(SharedMemory::open(name, MAXCONTROLMSG * messageSize));
}

std::unique_ptr<MessageQueue> MessageQueue::openOrCreate(const QString &name) {
    return over(SharedMemory::openOrCreate(name, MAXCONTROLMSG * messageSize));
}

std::optional<TControlMsg> MessageQueue::take() {
    const std::lock_guard guard(threads);
    const SharedMemory::Lock lock(block);
    const PackedRecord first(slot(1));
    if (first[Msg] <= 0)
        return std::nullopt;
    const TControlMsg message{first[Form],   first[Name],   first[Msg],
                              first[WParam], first[LParam], first[SParam]};
    std::memmove(slot(1), slot(2), (MAXCONTROLMSG - 1) * messageSize);
    PackedRecord(slot(MAXCONTROLMSG)).set(Msg, 0);
    return message;
}

int MessageQueue::freeSlot() const {
    int number = 1;
    while (number <= MAXCONTROLMSG && PackedRecord(slot(number))[Msg] != 0)
        ++number;
    return number;
}

int MessageQueue::count() const {
    const std::lock_guard guard(threads);
    const SharedMemory::Lock lock(block);
    return PackedRecord(slot(1))[Msg] > 0 ? freeSlot() - 1 : 0;
}

bool MessageQueue::put(const TControlMsg &message) {
    const std::lock_guard guard(threads);
    const SharedMemory::Lock lock(block);
    const int number = freeSlot();
    if (number > MAXCONTROLMSG)
        return false;
    const PackedRecord free(slot(number));
    free.set(Form, message.Form);
    free.set(Name, message.Name);
    free.set(WParam, message.WParam);
    free.set(LParam, message.LParam);
    free.set(SParam, message.SParam);
    free.set(Msg, message.Msg);
    return true;
}
