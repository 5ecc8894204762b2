#pragma once

#include "platform/system/shared_memory.h"

#include <memory>
#include <mutex>

// What a program tells another about a window or a record.
struct TControlMsg {
    QString Form, Name; // or a table and its field
    qint32 Msg = 0;     // only a positive one is taken
    qint32 WParam = 0, LParam = 0;
    QString SParam = {};
};

// Messages from one program to another, the oldest first. Both may write and read at the same moment.
class MessageQueue {
public:
    static constexpr int MAXCONTROLMSG = 512;
    static constexpr int messageSize = 340;

    static std::unique_ptr<MessageQueue> open(const QString &name); // none unless somebody has created it
    static std::unique_ptr<MessageQueue> openOrCreate(const QString &name);

    std::optional<TControlMsg> take();
    int count() const;
    bool put(const TControlMsg &message); // false while it is full

private:
    static std::unique_ptr<MessageQueue> over(std::optional<SharedMemory> block);
    explicit MessageQueue(SharedMemory &&block) : block(std::move(block)) {}

    quint8 *slot(int number) const { return block.data() + (number - 1) * messageSize; }
    int freeSlot() const; // the number of one behind the last message; MAXCONTROLMSG + 1 when it is full

    SharedMemory block;
    mutable std::mutex threads; // the lock of the block only parts programs
};
