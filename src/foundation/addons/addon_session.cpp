#include "foundation/addons/addon_session.h"

#include "foundation/main_var.h"
#include "foundation/trace.h"
#include "platform/system/code_page_1250.h"

#include <condition_variable>
#include <thread>

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;
using MainVar::mainAddonPrefix;

namespace {

constexpr int identifierLength = 8;
constexpr int isAlive = 99; // the message that only says so

QString sessionBlock(const QString &program) { return u"Addon_%1_working"_s.arg(program); }

class AddonSession {
public:
    ~AddonSession() { end(); }

    void begin(const QString &program) {
        end();
        mainAddonPrefix.clear();
        addonName = program;
        const auto block = SharedMemory::open(sessionBlock(program), identifierLength);
        if (!block)
            return;
        mainAddonPrefix =
            fromCodePage1250({reinterpret_cast<const char *>(block->data()), identifierLength}) + u'_';
        silence.end();
        watch = std::jthread([this](std::stop_token ending) { tellThatItLives(ending); });
    }

    void end() {
        watch.request_stop();
        if (watch.joinable())
            watch.join();
    }

    bool openQueues() {
        const std::lock_guard guard(queues);
        incoming = MessageQueue::openOrCreate(mainAddonPrefix + addonName + u"ControlMessage"_s);
        outgoing = MessageQueue::openOrCreate(mainAddonPrefix + u"OutControlMessage"_s);
        return incoming && outgoing;
    }
    void closeQueues() {
        const std::lock_guard guard(queues);
        incoming.reset();
        outgoing.reset();
    }

    std::optional<TControlMsg> take() {
        silence.end();
        const auto queue = opened(incoming);
        return queue ? queue->take() : std::nullopt;
    }
    int count() {
        const auto queue = opened(incoming);
        return queue ? queue->count() : 0;
    }
    bool send(const TControlMsg &message, const std::stop_token &ending = {}) {
        WriteDebugLine(u"SendMessage(%1)"_s.arg(message.Msg));
        silence.end();
        while (const auto queue = opened(outgoing)) {
            if (queue->put(message))
                return true;
            if (ending.stop_requested())
                return false;
            std::this_thread::sleep_for(5ms);
        }
        return false;
    }

private:
    // Another thread may close the queues while this one uses them.
    std::shared_ptr<MessageQueue> opened(const std::shared_ptr<MessageQueue> &queue) {
        const std::lock_guard guard(queues);
        return queue;
    }

    void tellThatItLives(const std::stop_token &ending) {
        std::mutex nothing;
        std::unique_lock lock(nothing);
        std::condition_variable_any second;
        while (!ending.stop_requested()) {
            second.wait_for(lock, ending, 1s, [] { return false; });
            if (ending.stop_requested() || !silence.addSecond())
                continue;
            try {
                send({.Name = addonName, .Msg = isAlive}, ending);
            } catch (...) { // the trace can't be written; nobody waits for this message
            }
        }
    }

    std::mutex queues;
    std::shared_ptr<MessageQueue> incoming, outgoing;
    QString addonName;
    Silence silence;
    std::jthread watch;
};

AddonSession &session() {
    static AddonSession session;
    return session;
}

} // namespace

bool Silence::addSecond() {
    constexpr int longest = 300;
    if (++seconds <= longest)
        return false;
    seconds = 0;
    return true;
}

void UI_AddonIsWorking(const QString &program) {
    WriteDebugLine(u"AddonIsWorking"_s);
    session().begin(program);
}

bool UI_InitMessageQueue() { return session().openQueues(); }
void UI_DestroyMessageQueue() { session().closeQueues(); }
std::optional<TControlMsg> UI_GetMessage() { return session().take(); }
int UI_MessageCount() { return session().count(); }
bool UI_SendMessage(const TControlMsg &message) { return session().send(message); }
void endAddonSession() { session().end(); }

void beginHostSession(const QString &session) {
    mainAddonPrefix = session.left(identifierLength) + u'_';
    SharedMemory::removeAll(mainAddonPrefix);
}

void admitAddon(const QString &program) {
    if (const auto block = SharedMemory::openOrCreate(sessionBlock(program), identifierLength))
        std::ranges::copy(toCodePage1250(mainAddonPrefix).first(identifierLength), block->data());
}
