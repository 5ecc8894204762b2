#pragma once

#include "foundation/addons/message_queue.h"

#include <atomic>

// An add-on is a program of its own that shows controls on the windows of another, the host. They share named
// memory (shared_memory.h): tables of controls, and a queue of messages each way. The names begin with what
// the host has chosen for its session (MainVar::mainAddonPrefix).

// --- The add-on

// By its program's name it learns the host's session. While one is known, a message goes to the host at least
// every five minutes, so that the host knows a living add-on from a dead one.
void UI_AddonIsWorking(const QString &program);

bool UI_InitMessageQueue();
void UI_DestroyMessageQueue();

std::optional<TControlMsg> UI_GetMessage();
int UI_MessageCount();
// Waits while the queue is full. False when no queue is open: the message is dropped.
bool UI_SendMessage(const TControlMsg &message);

void endAddonSession(); // when the library is unloaded

// Whether a second of silence is the one after which the host must hear of the add-on.
class Silence {
public:
    bool addSecond();
    void end() { seconds = 0; }

private:
    std::atomic<int> seconds = 0;
};

// --- The host

// Eight characters. Blocks that an earlier session of that name has left are removed.
void beginHostSession(const QString &session);
void admitAddon(const QString &program); // before it is started
